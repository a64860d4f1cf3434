// Start-up, the adapters and the profiles.
#include "framework/ads/ad_system_core.h"

#include "engine/content/resources.h"
#include "framework/ads/ad_system_config.h"
#include "framework/ads/ad_system_profile_parser_json.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/services/session/session_manager.h"

#include <algorithm>
#include <utility>

namespace hadrix {

static constexpr const char* PROFILE_FOLDER = "AdProfiles";

void AdSystemCore::on_wake()
{
	// This only collects the profile texts. None is parsed until request_profile() names it.
	add_profiles();
	init_sdks();
	NetworkStateManager::OnConnectedEvent.add<&AdSystemCore::on_connected_event_listener>(this);
	SessionManager::OnApplicationPauseEvent().add<&AdSystemCore::on_application_pause>(this);
	SessionManager::OnApplicationResumeEvent().add<&AdSystemCore::on_application_resume>(this);
	init_incent_video();
	init_offerwall();
	SessionManager::OnApplicationQuitEvent().add<&AdSystemCore::uninit_profile>(this);
}

// ---- Adapters

void AdSystemCore::init_sdks()
{
	AdWrapperBase::on_sdk_initialize_complete.add<&AdSystemCore::on_sdk_initialize_complete_listener>(this);
	const auto& adapters = AdSystemConfig::Instance().AdSDKs();
	// All identities are entered before the first initialize(), since an adapter may report
	// completion from inside that call. With two adapters, the first one finishing at once still
	// leaves the second pending, so completion is not announced early.
	for (const auto& adapter : adapters) m_pending_initialization_sdks.push_back(adapter->get_identity());

	for (const auto& adapter : adapters) {
		adapter->initialize();
		if (m_test_mode) adapter->enable_test_mode();
		// Of two adapters with the same identity, the later takes the earlier one's place in the
		// list, and find_sdk() returns the later. Both have been initialized and both have
		// listeners.
		const auto earlier =
		    std::ranges::find(m_ad_sdk_wrappers, adapter->get_identity(), &AdWrapperBase::get_identity);
		if (earlier != m_ad_sdk_wrappers.end())
			*earlier = adapter;
		else
			m_ad_sdk_wrappers.push_back(adapter);
		add_adapter_listeners(*adapter);
	}
}

void AdSystemCore::add_adapter_listeners(AdWrapperBase& adapter)
{
// Each AD_EVENT entry of the included list expands to one such test. An entry of type Banner casts
// to IBanner and, if the adapter implements it, connects the named event to the core's matching
// _listener method.
#define AD_EVENT(Type, name, Event)                             \
	if (auto* const service = dynamic_cast<I##Type*>(&adapter)) \
		service->Event.add<&AdSystemCore::name##_listener>(this);
#include "platform/ad_events.inc"

	// Tested one by one because a single adapter may implement several of the interfaces.
	if (dynamic_cast<IInterstitial*>(&adapter)) ImplementsInterstitials = true;
	if (dynamic_cast<IIncentVideo*>(&adapter)) ImplementsIncentVideos = true;
	if (dynamic_cast<IOfferwall*>(&adapter)) ImplementsOfferwalls = true;
	if (dynamic_cast<IBanner*>(&adapter)) ImplementsBanners = true;
}

void AdSystemCore::on_sdk_initialize_complete_listener(AdWrapperBase& adapter)
{
	const auto pending = std::ranges::find(m_pending_initialization_sdks, adapter.get_identity());
	// Removes a single entry, so an identity that was listed twice must report twice. An identity
	// that is not pending is ignored.
	if (pending != m_pending_initialization_sdks.end()) m_pending_initialization_sdks.erase(pending);
	if (!m_pending_initialization_sdks.empty()) return;
	// Detached before the event is raised, so that a further report cannot announce completion
	// again.
	AdWrapperBase::on_sdk_initialize_complete.remove<&AdSystemCore::on_sdk_initialize_complete_listener>(
	    this);
	on_initialization_complete_event();
}

AdWrapperBase* AdSystemCore::find_sdk(Text identity) const
{
	const auto found = std::ranges::find(m_ad_sdk_wrappers, identity, &AdWrapperBase::get_identity);
	return found == m_ad_sdk_wrappers.end() ? nullptr : found->get();
}

bool AdSystemCore::is_sdk_initialized(Text identity) const
{
	return find_sdk(identity) && std::ranges::count(m_pending_initialization_sdks, identity) == 0;
}

std::vector<std::string> AdSystemCore::AdapterNames() const
{
	std::vector<std::string> names;
	for (const auto& adapter : m_ad_sdk_wrappers) names.push_back(adapter->get_identity());
	return names;
}

// ---- Profiles

void AdSystemCore::add_profiles()
{
	for (engine::TextResource& profile : engine::load_texts(PROFILE_FOLDER))
		m_profiles[profile.name] = std::move(profile.text);
}

bool AdSystemCore::request_profile(Text name)
{
	const auto found = m_profiles.find(name);
	if (found == m_profiles.end()) return false;
	// Asking for the current profile also returns true, but load_profile() then changes nothing:
	// the placements keep their current priorities and the banner stays.
	load_profile(name, found->second);
	return true;
}

void AdSystemCore::load_profile(Text name, Text text)
{
	if (name == m_curr_profile_name) return;
	uninit_profile();
	m_curr_profile_name = name;
	m_curr_profile = AdSystemProfileParserJSON::parse(name, text);
}

void AdSystemCore::uninit_profile()
{
	// The banner is stopped while the profile that it was enabled from is still in place.
	disable_banner();
	m_curr_profile = nullptr;
}

} // namespace hadrix
