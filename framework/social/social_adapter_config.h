// The list of sign-in services that the program uses.
#pragma once

#include "framework/social/social_adapter_base.h"

#include <memory>
#include <string_view>
#include <vector>

namespace hadrix {

// Authored in content/data/SocialAccountAdapterConfig.xml.
class SocialAdapterConfig : public engine::Record {
	RECORD(SocialAdapterConfig, engine::Record)
	using List = std::vector<std::shared_ptr<SocialAdapterBase>>;

	static SocialAdapterConfig& Instance(); // has no adapters if the file is missing
	static List Adapters() { return Instance().m_adapters; }
	static SocialAdapterBase* get_social_adapter(std::string_view service_id); // null if there is none
	static List get_logged_in_social_services();
	static List get_logged_out_social_services();

	List m_adapters; // in the order in which they sign in

	FIELDS(m_adapters)
};

} // namespace hadrix
