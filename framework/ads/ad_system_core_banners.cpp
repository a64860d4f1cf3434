// Banners. They raise no events; the game only says whether it wants one.
#include "framework/ads/ad_system_config.h"
#include "framework/ads/ad_system_core.h"
#include "framework/runtime/lifecycle/coroutine_manager.h"
#include "framework/services/metrics/metrics_keys.h"

namespace hadrix {

using Keys = MetricsKeysAdSystem;

static constexpr double BANNER_RETRY_SECONDS = 10;

// The alias depends on the mediation, not on the provider, so it is still known after all
// providers have failed. reset_banner_priority_cycle() relies on that to start the same placement
// again. Without a placement the result is empty.
std::string AdSystemCore::CurrentBanner() const
{
	return m_banner.mediation ? m_banner.mediation->PlacementAlias() : "";
}

bool AdSystemCore::enable_banner(Text alias, AdSystemBannerPosition position, const AdRequestData& data)
{
	if (!m_curr_profile) return false;
	m_banner.mediation = m_curr_profile->get_mediation(alias, ServiceType::Banner);
	if (!m_banner.mediation) return false;
	const AdMediation::Provider provider = m_banner.mediation->get_first_provider();
	m_curr_position = position;
	if (!provider) return false;
	split_additional_data(m_banner, data);
	IBanner* const adapter = get_sdk_as<IBanner>(provider->m_provider);
	if (!adapter) return false;

	// The first provider is already the one in use, so its adapter only moves on to its next
	// banner and is not enabled a second time. After a fallback to a later provider the comparison
	// fails, and the first one is enabled again.
	if (provider == m_banner.provider && adapter == m_banner_interface)
		adapter->next();
	else {
		// Both members must be set before the call below, because enable_current_banner_adapter()
		// reads them, and so does the failure listener if the adapter reports back during the
		// call.
		m_banner.provider = provider;
		m_banner_interface = adapter;
		if (!enable_current_banner_adapter()) return try_next_banner();
	}
	resolve_banner_visibility();
	m_banner_enabled = true;
	return true;
}

bool AdSystemCore::enable_current_banner_adapter()
{
	const AdMediation::Provider provider = m_banner.provider; // the adapter may fail inside the call
	return m_banner_interface->enable(AdSystemConfig::Instance().BannerCycleRefreshFrequency(),
	                                  m_curr_position, provider->m_params);
}

// Goes on from the provider that was asked last. With providers A, B and C and a failed A, it asks
// B, then C if B refuses. After C the provider becomes null, which reload_banner_routine() takes
// as the sign to wait again. The mediation is tested on each pass because it may be cleared while
// an adapter is being enabled.
bool AdSystemCore::try_next_banner()
{
	while (m_banner.mediation) {
		m_banner.provider = m_banner.mediation->get_next_provider();
		if (!m_banner.provider) return false;
		IBanner* const adapter = get_sdk_as<IBanner>(m_banner.provider->m_provider);
		if (!adapter) return false;
		m_banner_interface = adapter;
		if (!enable_current_banner_adapter()) continue;
		resolve_banner_visibility();
		return true;
	}
	return false;
}

// Forgets the placement even when all its providers have failed. Otherwise the next change of connectivity
// would enable the banner again.
void AdSystemCore::disable_banner()
{
	m_banner_enabled = false;
	if (m_banner.provider && m_banner_interface) m_banner_interface->disable();
	// Clearing the provider also matters for a restart: if it stayed, enable_banner() would find
	// the same provider and adapter and call next() instead of enabling the banner anew.
	m_banner.provider = nullptr;
	m_banner.mediation = nullptr;
	m_banner_interface = nullptr;
}

void AdSystemCore::next_banner()
{
	if (m_banner_interface) m_banner_interface->next();
}

void AdSystemCore::reset_banner_priority_cycle()
{
	if (!m_banner.mediation) return;
	// Must be read first, since disable_banner() drops the mediation that holds the alias.
	const std::string alias = CurrentBanner();
	const bool was_shown = m_banner_shown;
	disable_banner();
	enable_banner(alias, m_curr_position, std::nullopt);
	m_banner_shown = was_shown;
	resolve_banner_visibility();
}

// Runs on a lost connection as well as on a new one. Without a placement the reset returns at
// once.
void AdSystemCore::on_connected_event_listener(bool) { reset_banner_priority_cycle(); }

// ---- Visibility

void AdSystemCore::show_banner()
{
	m_banner_shown = true;
	resolve_banner_visibility();
}

void AdSystemCore::hide_banner()
{
	m_banner_shown = false;
	resolve_banner_visibility();
}

// Changes the internal flag and leaves the game's wish alone. A banner that was shown before a
// full-screen ad therefore comes back by itself, while one that the game hid in the meantime stays
// hidden.
void AdSystemCore::show_banner_internal()
{
	m_banner_shown_internal = true;
	resolve_banner_visibility();
}

void AdSystemCore::hide_banner_internal()
{
	m_banner_shown_internal = false;
	resolve_banner_visibility();
}

// Passes the combined state on to the current adapter. It is also called after an adapter has been
// enabled, so a new one takes over the visibility of the one before it.
void AdSystemCore::resolve_banner_visibility()
{
	if (!m_banner_interface) return;
	if (BannerVisible())
		m_banner_interface->show();
	else
		m_banner_interface->hide();
}

// ---- What the adapters report

void AdSystemCore::banner_failed_to_load_listener(Text text)
{
	track_metrics(m_banner, text, Keys::EVENT_BANNER_FAILED_TO_LOAD, MetricsLevel::Normal);
	m_banner_has_loaded = false;
	// A failure can arrive after disable_banner(). It is still counted, but must not start another
	// provider.
	if (!m_banner.mediation) return;
	if (m_banner_interface) m_banner_interface->disable();
	// While a retry is pending no second one is started, since that one will restart the whole
	// cycle anyway.
	if (try_next_banner() || m_fail_reload_pending) return;
	CoroutineManager::Instance().start_coroutine(this, "reload_banner_routine", reload_banner_routine());
}

// An adapter may fail inside the restart, when the host would refuse a second routine. This one then waits
// again.
engine::Routine AdSystemCore::reload_banner_routine()
{
	do {
		m_fail_reload_pending = true;
		co_await engine::after(BANNER_RETRY_SECONDS);
		m_fail_reload_pending = false;
		// The game may have disabled the banner during the wait, or an ad may have loaded, so both
		// flags are read again here.
		if (m_banner_enabled && !m_banner_has_loaded) reset_banner_priority_cycle();
	} while (m_banner_enabled && !m_banner_has_loaded && !m_banner.provider);
}

void AdSystemCore::banner_loaded_listener(Text text)
{
	m_banner_has_loaded = true;
	resolve_banner_visibility();
	// Counts as displayed if the game wants the banner, even while a full-screen ad covers it. A
	// banner that loads while hidden by the game is not counted here.
	if (m_banner_shown) track_metrics(m_banner, text, Keys::EVENT_BANNER_DISPLAYED, MetricsLevel::Vital);
}

void AdSystemCore::banner_clicked_listener(Text text)
{
	track_metrics(m_banner, text, Keys::EVENT_BANNER_PRESSED, MetricsLevel::Vital);
}

} // namespace hadrix
