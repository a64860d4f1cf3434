/*
 * Loads the adapter list on first use and answers lookups by id and by login state from it.
 */
#include "framework/social/social_adapter_config.h"

#include "engine/content/templates.h"

namespace hadrix {

SocialAdapterConfig& SocialAdapterConfig::Instance()
{
	// Built once, on the first call; without an authored record an empty one takes its place.
	static const auto s_instance = [] {
		const auto authored = engine::load_record<SocialAdapterConfig>("data/SocialAccountAdapterConfig");
		return authored ? authored : std::make_shared<SocialAdapterConfig>();
	}();
	return *s_instance;
}

SocialAdapterBase* SocialAdapterConfig::get_social_adapter(std::string_view service_id)
{
	// The first match wins, so a repeated id hides the later adapter.
	for (const auto& adapter : Instance().m_adapters)
		if (adapter->AdapterID() == service_id) return adapter.get();
	return nullptr;
}

SocialAdapterConfig::List SocialAdapterConfig::get_logged_in_social_services()
{
	List adapters = Adapters();
	// Filters a copy, which leaves the shared list whole and the sign-in order intact.
	std::erase_if(adapters, [](const auto& adapter) { return !adapter->IsLoggedIn(); });
	return adapters;
}

SocialAdapterConfig::List SocialAdapterConfig::get_logged_out_social_services()
{
	List adapters = Adapters();
	std::erase_if(adapters, [](const auto& adapter) { return adapter->IsLoggedIn(); });
	return adapters;
}

} // namespace hadrix
