// Interstitials, and the last one before the game quits.
#include "engine/core/loop.h"
#include "framework/ads/ad_system_core.h"
#include "framework/runtime/device/platforms.h"
#include "framework/runtime/numbers/qv_date_time.h"
#include "framework/services/metrics/metrics_keys.h"
#include "framework/services/session/network_state_manager.h"

#include <utility>

namespace hadrix {

using engine::Loop;
using Keys = MetricsKeysAdSystem;

bool AdSystemCore::load_interstitial(Text alias, bool show_immediately, const AdRequestData& data)
{
	return load(m_interstitial, alias, show_immediately, data);
}

void AdSystemCore::interstitial_failed_to_load_listener(Text text)
{
	on_failed_to_load(m_interstitial, text);
}

void AdSystemCore::interstitial_loaded_listener(Text text)
{
	// The quit request was sent without show_immediately, so its ad is now cached and a second
	// request displays it. The exchange clears the flag first, so that a load reported by the
	// second request is not taken for the first. The game gets no loaded event in this case.
	if (std::exchange(QuitInterstitialLoadPending, false))
		load_interstitial(m_quit_game_interstitial_placement, /*show_immediately=*/true, std::nullopt);
	else
		raise(on_interstitial_loaded_event, text);
}

void AdSystemCore::interstitial_displayed_listener(Text text)
{
	track_metrics(m_interstitial, text, Keys::EVENT_INTERSTITIAL_DISPLAYED, MetricsLevel::Vital);
	// Tells quitting_timeout_routine() to stop counting, and keeps an ad that loads later from
	// being shown on top.
	if (QuitOnInterstitial) {
		QuitInterstitialDisplayed = true;
		QuitInterstitialLoadPending = false;
	}
	raise(on_interstitial_displayed_event, text);
}

void AdSystemCore::interstitial_clicked_listener(Text text)
{
	track_metrics(m_interstitial, text, Keys::EVENT_INTERSTITIAL_PRESSED, MetricsLevel::Vital);
}

// A player who returns long after asking to quit has followed the ad, and goes on playing.
void AdSystemCore::interstitial_dismissed_listener(Text text)
{
	if (Platforms::platform() == Platform::Android && QuitOnInterstitial) {
		// With a quit requested at 12:00:00, a dismissal at 12:00:15 quits and one at 12:00:25
		// cancels. Exactly 20 seconds still quits. The dismissal is passed on below in either
		// case.
		if (QVDateTime::Now() > QuitTime.add_seconds(MIN_TIME_SPAN_IN_SECONDS_TO_CANCEL_QUIT))
			on_user_avoided_quit_interstitial();
		else
			Loop::current().quit();
	}
	on_dismissed(m_interstitial, text);
}

// ---- Quitting

void AdSystemCore::set_QuitInterstitialPlacement(Text alias)
{
	m_quit_game_interstitial_placement = alias.empty() ? DEFAULT_QUIT_GAME_INTERSTITIAL_PLACEMENT : alias;
}

void AdSystemCore::quit_game()
{
	// Renewed even by a repeated call, which thereby restarts the 20-second span that the
	// dismissal is measured against.
	QuitTime = QVDateTime::Now();
	if (QuitOnInterstitial) return;
	if (!NetworkStateManager::isConnected()) return Loop::current().quit();

	QuitOnInterstitial = true;
	const bool is_cached = has_cached_interstitial(m_quit_game_interstitial_placement);
	// Set before the request, so that a load reported during the call is already recognised as the
	// quit interstitial.
	if (!is_cached) QuitInterstitialLoadPending = true;
	// A cached ad is shown at once; otherwise the loaded listener shows it. If no adapter takes
	// the request there is nothing to wait for, and the game quits now.
	if (load_interstitial(m_quit_game_interstitial_placement, /*show_immediately=*/is_cached, std::nullopt))
		start_routine(quitting_timeout_routine());
	else
		Loop::current().quit();
}

// Quits if no interstitial appears in time. Once one is displayed, its dismissal decides.
engine::Routine AdSystemCore::quitting_timeout_routine()
{
	// Allows one countdown at a time; a further routine ends here and leaves the running one in
	// charge.
	if (std::exchange(m_quitting_timer_running, true)) co_return;
	for (int32_t tick = 0; tick < SECONDS_TO_WAIT_FOR_QUIT_INTERSTITIAL; ++tick) {
		co_await engine::after(1);
		// Tested once a second, five times at most. An ad displayed after 2.4 seconds is noticed
		// at the third test. The displayed flag is then cleared, ready for the next attempt to
		// quit.
		if (!QuitOnInterstitial || QuitInterstitialDisplayed) {
			m_quitting_timer_running = false;
			QuitInterstitialDisplayed = false;
			co_return;
		}
	}
	m_quitting_timer_running = false;
	Loop::current().quit();
}

void AdSystemCore::on_user_avoided_quit_interstitial()
{
	// The flags are cleared before the event, so a handler already sees normal play, and later
	// dismissals no longer quit the game.
	QuitOnInterstitial = false;
	QuitInterstitialLoadPending = false;
	on_interstitial_quit_cancelled_event();
}

} // namespace hadrix
