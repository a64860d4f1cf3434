// Turning the player's balance at the network into rewards.
#include "engine/core/loop.h"
#include "engine/system/preferences.h"
#include "engine/values/number_text.h"
#include "framework/ads/ad_system_core.h"
#include "framework/ads/adapters/tapjoy_adapter.h"
#include "framework/runtime/lifecycle/coroutine_manager.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "framework/services/metrics/metrics_keys.h"
#include "platform/tapjoy/tapjoy_client.h"

#include <algorithm>
#include <limits>
#include <utility>

namespace hadrix {

using engine::Preferences;
using engine::ValueMap;
using platform::TapjoyClient;
using Keys = MetricsKeysTapjoy;

static constexpr const char* HEARTBEAT_ROUTINE = "tap_points_heartbeat_routine";

double TapjoyAdapter::now() { return engine::Loop::current().time().unscaled_now; }

static int32_t capped_sum(int32_t a, int32_t b)
{
	return int32_t(std::min<int64_t>(int64_t(a) + b, std::numeric_limits<int32_t>::max()));
}

// ---- The lifetime counters

void TapjoyAdapter::load_lifetime_total()
{
	if (m_lifetime_tapjoy_points_save_key.empty()) {
		UserIDs::remove_OnAdvertiserIDObtained(this);
		UserIDs::add_OnAdvertiserIDObtained([this](Text id) { on_advertiser_id_obtained_listener(id); },
		                                    this);
		return;
	}
	m_lifetime_tapjoy_points =
	    std::max(0, Preferences::get_int(m_lifetime_tapjoy_points_save_key, m_lifetime_tapjoy_points));
	// Stored again, because it may include points that were granted before the advertiser id was known.
	set_LifeTimeTapjoyPointsAwarded(
	    std::max(0, Preferences::get_int(m_lifetime_tapjoy_points_awarded_save_key,
	                                     m_lifetime_tapjoy_points_awarded)));
	// A spend that the previous run left unanswered counts as overdue.
	if (const int32_t amount = Preferences::get_int(m_pending_spend_save_key); amount > 0)
		m_pending_spend = Spend{amount, now() - 2 * SPEND_POINT_TIMEOUT};
}

void TapjoyAdapter::on_advertiser_id_obtained_listener(Text advertiser_id)
{
	refresh_additional_data();
	m_lifetime_tapjoy_points_save_key = LIFETIME_TAPJOY_POINTS_SAVE_KEY + ("::" + advertiser_id);
	m_lifetime_tapjoy_points_awarded_save_key =
	    LIFETIME_TAPJOY_POINTS_AWARDED_SAVE_KEY + ("::" + advertiser_id);
	m_pending_spend_save_key = PENDING_SPEND_SAVE_KEY + ("::" + advertiser_id);
	load_lifetime_total();
}

void TapjoyAdapter::set_LifeTimeTapjoyPoints(int32_t points)
{
	m_lifetime_tapjoy_points = points;
	if (!m_lifetime_tapjoy_points_save_key.empty())
		Preferences::set_int(m_lifetime_tapjoy_points_save_key, points);
}

void TapjoyAdapter::set_LifeTimeTapjoyPointsAwarded(int32_t points)
{
	m_lifetime_tapjoy_points_awarded = points;
	if (!m_lifetime_tapjoy_points_awarded_save_key.empty())
		Preferences::set_int(m_lifetime_tapjoy_points_awarded_save_key, points);
}

int32_t TapjoyAdapter::get_points_awarded(Text advertiser_id)
{
	return std::max(0,
	                Preferences::get_int(LIFETIME_TAPJOY_POINTS_AWARDED_SAVE_KEY + ("::" + advertiser_id)));
}

// ---- The heartbeat

void TapjoyAdapter::start()
{
	m_start_called = true;
	if (!IsConnected() || s_has_started) return;
	s_has_started = true;
	m_heartbeat_index = m_get_tap_points_heartbeat_seconds.size() - 1;
	TapjoyClient& client = TapjoyClient::instance();
	client.on_earned_event.add<&TapjoyAdapter::on_earned_listener>(this);
	client.on_balance_event.add<&TapjoyAdapter::on_balance_listener>(this);
	client.on_balance_failed_event.add<&TapjoyAdapter::on_balance_failed_listener>(this);
	client.on_spend_failed_event.add<&TapjoyAdapter::on_spend_failed_listener>(this);
	client.on_spent_event.add<&TapjoyAdapter::on_spent_listener>(this);
	m_balance_requested.reset(); // the answer to a request from before these listeners was lost
	CoroutineManager::Instance().start_coroutine(this, HEARTBEAT_ROUTINE, tap_points_heartbeat_routine());
}

void TapjoyAdapter::stop_points()
{
	TapjoyClient& client = TapjoyClient::instance();
	client.on_earned_event.remove<&TapjoyAdapter::on_earned_listener>(this);
	client.on_balance_event.remove<&TapjoyAdapter::on_balance_listener>(this);
	client.on_balance_failed_event.remove<&TapjoyAdapter::on_balance_failed_listener>(this);
	client.on_spend_failed_event.remove<&TapjoyAdapter::on_spend_failed_listener>(this);
	client.on_spent_event.remove<&TapjoyAdapter::on_spent_listener>(this);
	CoroutineManager::Instance().stop_coroutine(this, HEARTBEAT_ROUTINE);
}

engine::Routine TapjoyAdapter::tap_points_heartbeat_routine()
{
	while (true) {
		if (std::exchange(m_spending_points, false)) co_await engine::after(SPEND_POINT_TIMEOUT);
		request_balance();
		const float seconds = take_heartbeat_wait(m_get_tap_points_heartbeat_seconds, m_heartbeat_index);
		m_heartbeat_elapsed += seconds;
		co_await engine::after(seconds);
	}
}

void TapjoyAdapter::request_balance()
{
	if (m_balance_requested && now() - *m_balance_requested < BALANCE_TIMEOUT) return;
	m_balance_requested = now();
	TapjoyClient::instance().request_balance();
}

// ---- Spending and granting

// A second answer is that of a request whose time had run out. Its balance may be from before a spend, and
// would be granted twice.
void TapjoyAdapter::on_balance_listener(Text currency, int32_t balance)
{
	if (!std::exchange(m_balance_requested, std::nullopt) || !m_client_side_rewarding_enabled) return;
	if (m_pending_spend) {
		if (now() - m_pending_spend->time_sent < SPEND_POINT_TIMEOUT) return;
		// The reply is overdue. If the balance still holds the amount, the spend never happened. Otherwise
		// only the reply was lost, and this balance stands in for it.
		if (balance < m_pending_spend->amount) return on_spent_listener(currency, balance);
		take_back_pending_spend();
	}
	const int32_t points = get_spendable_points(balance);
	if (points == 0) return;
	set_LifeTimeTapjoyPoints(capped_sum(m_lifetime_tapjoy_points, points));
	m_spending_points = true;
	set_pending_spend(Spend{points, now()});
	Preferences::flush(); // or a crash before the points are saved would lose them
	TapjoyClient::instance().spend(points);
}

void TapjoyAdapter::on_balance_failed_listener(Text) { m_balance_requested.reset(); }

// The lifetime value starts at 0: any other start would be granted as extra points.
int32_t TapjoyAdapter::get_spendable_points(int32_t balance)
{
	if (!Preferences::has(m_lifetime_tapjoy_points_save_key))
		set_LifeTimeTapjoyPoints(m_lifetime_tapjoy_points);
	if (balance == 0) return 0;
	if (balance < m_lifetime_tapjoy_points) track(Keys::EVENT_LIFTIME_POINTS_INVALID);
	return std::max(balance, 0);
}

void TapjoyAdapter::on_spent_listener(Text, int32_t balance)
{
	set_pending_spend(std::nullopt);
	if (m_lifetime_tapjoy_points < 1) track(Keys::EVENT_OVERDRAW_SPEND, double(m_heartbeat_elapsed));
	if (balance != 0) track(Keys::EVENT_PARTIAL_SPEND, balance);
	if (m_lifetime_tapjoy_points <= balance) return track(Keys::EVENT_ZERO_SPEND);
	const int32_t points = m_lifetime_tapjoy_points - balance;
	set_LifeTimeTapjoyPoints(balance);
	grant_points(points);
}

// The failure may be that of an earlier spend whose time has run out. The next balance tells what happened to
// the pending one.
void TapjoyAdapter::on_spend_failed_listener(Text)
{
	if (m_pending_spend) m_pending_spend->time_sent = now() - SPEND_POINT_TIMEOUT;
	ValueMap details = current_details();
	details.set(AdSystemCore::JSON_KEY_REWARD_FAILED_MESSAGE, "Tapjoy failed to spend points");
	raise(OfferwallRewardFailedEvent, details);
}

// Stored with the lifetime value, which already includes the amount.
void TapjoyAdapter::set_pending_spend(std::optional<Spend> spend)
{
	m_pending_spend = spend;
	if (!m_pending_spend_save_key.empty())
		Preferences::set_int(m_pending_spend_save_key, spend ? spend->amount : 0);
}

// The balance still holds the amount, so the next spend adds it to the lifetime value again.
void TapjoyAdapter::take_back_pending_spend()
{
	if (!m_pending_spend) return;
	set_LifeTimeTapjoyPoints(std::max(0, m_lifetime_tapjoy_points - m_pending_spend->amount));
	set_pending_spend(std::nullopt);
}

void TapjoyAdapter::grant_points(int32_t points)
{
	set_LifeTimeTapjoyPointsAwarded(capped_sum(m_lifetime_tapjoy_points_awarded, points));
	Preferences::flush(); // or a crash after the game has saved them would grant them again
	raise(OfferwallRewardGrantedEvent, reward_details(points));
	track(Keys::EVENT_TIME_TO_REWARD, double(m_heartbeat_elapsed));
}

void TapjoyAdapter::on_earned_listener(Text, int32_t amount)
{
	if (!m_client_side_rewarding_enabled) raise(TrackOfferwallRewardEarnedEvent, reward_details(amount));
}

ValueMap TapjoyAdapter::reward_details(int32_t points) const
{
	const ValueMap sale{{"TapjoySaleMultiplier", TapjoyClient::instance().currency_multiplier()}};
	ValueMap details = current_details();
	details.set(AdSystemCore::JSON_KEY_REWARD_AMOUNT, engine::number_text(points));
	details.set(AdSystemCore::JSON_KEY_ADDITIONAL_DATA, MiniJsonExtensions::to_json(sale).value_or(""));
	return details;
}

} // namespace hadrix
