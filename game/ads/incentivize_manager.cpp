#include "game/ads/incentivize_manager.h"

#include "framework/accounts/user_ids.h"
#include "framework/ads/ad_system.h"
#include "framework/ads/adapters/tapjoy_adapter.h"
#include "framework/services/session/network_state_manager.h"
#include "framework/services/variables/ab_variables.h"
#include "game/ads/ui/popup_offerwall.h"
#include "game/app/main.h"
#include "game/economy/player/lock_texts.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/rules/source_rules.h"
#include "game/shop/product_manager.h"
#include "game/text/list_texts.h"
#include "game/ui/managers/ui_manager.h"

#include <algorithm>
#include <utility>

namespace game {

using hadrix::ABVariables;
using hadrix::AdSystem;
using hadrix::UserIDs;

static constexpr const char* POINTS_SEPARATOR = ":";
static constexpr const char* PROVIDER_IRON_SOURCE = "IronSource";

void IncentivizeManager::setup()
{
	listen<&on_video_displayed_listener>(AdSystem::OnIncentVideoDisplayedEvent);
	listen<&on_video_reward_granted_listener>(AdSystem::OnIncentVideoRewardGrantedEvent);
	listen<&on_video_failed_listener>(AdSystem::OnIncentVideoFailedEvent);
	listen<&on_video_failed_listener>(AdSystem::OnIncentVideoRewardFailedEvent);
	listen<&on_video_failed_listener>(AdSystem::OnIncentVideoDismissedEvent);
	listen<&on_offerwall_displayed_listener>(AdSystem::OnOfferwallDisplayedEvent);
	listen<&on_offerwall_failed_listener>(AdSystem::OnOfferwallFailedEvent);
	listen<&on_offerwall_reward_granted_listener>(AdSystem::OnOfferwallRewardGrantedEvent);
	wait_for_free_candy();
	start_coroutine(lost_points_routine(), s_coroutine_lost_points);
}

// ---- Availability

bool IncentivizeManager::is_available(IncentType type)
{
	std::string message;
	return is_available(type, message);
}

bool IncentivizeManager::is_available(IncentType type, std::string& message)
{
	message.clear();
	if (type == IncentType::Invalid) return false;
	if (!hadrix::NetworkStateManager::isConnected()) {
		message = engine::Texts::get("ERROR_NO_INTERNET");
		return false;
	}
	if (!EnumHelper::is_offerwall(type) && !EnumHelper::is_iron_source(type)) return true;

	const int32_t level = ABVariables::OFFERWALL_PLAYER_LEVEL_REQUIREMENT.Value();
	if (PlayerManager::Level() < level) {
		message = StringHelper::get_error_locked(level);
		return false;
	}
	const bool is_restricted =
	    ABVariables::OFFERWALL_IAP_RESTRICTION.Value() && ProductManager::HasPurchasedProductIAP();
	// An empty wall still counts while points wait to be collected through it.
	const bool is_empty = !has_points(type) && !hadrix::TapjoyAdapter::HasOffers();
	if (is_restricted || is_empty) {
		message = engine::Texts::get("ERROR_OFFERWALL_UNAVAILABLE");
		return false;
	}
	return true;
}

// ---- Videos

void IncentivizeManager::show_incent_video(IncentType type)
{
	s_video_requested = type;
	s_is_video_displayed = false;
	AdSystem::show_incent_video(PLACEMENT_VIDEO);
}

void IncentivizeManager::on_video_displayed_listener()
{
	s_is_video_displayed = true;
	if (s_video_requested != IncentType::Invalid) on_incent_displayed_event(s_video_requested);
}

// The request is cleared before its result is raised, because a listener may make the next one.
void IncentivizeManager::on_video_reward_granted_listener(const hadrix::RewardInfo& reward)
{
	if (reward.m_reward_amount < 1) return on_video_failed_listener();
	const IncentType type = std::exchange(s_video_requested, IncentType::Invalid);
	if (type == IncentType::Invalid) return;
	s_num_videos += 1;
	s_time_video = Main::CurrentTime();
	if (type == IncentType::VideoCandyFree) start_free_candy_cooldown();
	on_incent_complete_event(type, reward.m_reward_amount);
	Main::accelerate_auto_save();
}

void IncentivizeManager::on_video_failed_listener()
{
	const IncentType type = std::exchange(s_video_requested, IncentType::Invalid);
	if (type != IncentType::Invalid) on_incent_failed_event(type);
}

// ---- The offerwall

void IncentivizeManager::show_offerwall(IncentType type)
{
	s_video_requested = IncentType::Invalid; // one that never answered has lost its requester by now
	s_offerwall_requested = type;
	AdSystem::show_offerwall(PLACEMENT_OFFERWALL);
}

void IncentivizeManager::on_offerwall_displayed_listener()
{
	const IncentType type = std::exchange(s_offerwall_requested, IncentType::Invalid);
	if (type == IncentType::Invalid) return;
	s_offerwall_shown = EnumHelper::is_tapjoy(type) ? type : IncentType::Tapjoy;
	on_incent_displayed_event(type);
}

void IncentivizeManager::on_offerwall_failed_listener()
{
	const IncentType type = std::exchange(s_offerwall_requested, IncentType::Invalid);
	if (type == IncentType::Invalid || is_video_awaited()) return; // too late: another request has begun
	// After its time-out, UIManager has already told the player.
	if (UIManager::IsIncentPending() && !EnumHelper::is_tutorial(type))
		PopupOfferwall::set_pending(type, PopupOfferwall::State::Failed);
	on_incent_failed_event(type);
}

bool IncentivizeManager::is_video_awaited()
{
	return s_video_requested != IncentType::Invalid || EnumHelper::is_video(UIManager::PendingIncentType());
}

// The points of the present advertiser id that this save has received; see lost_points_routine().
static Saved<int32_t> points_received()
{
	return Saved<int32_t>("IncentivizeManager::PointsReceived::" + *UserIDs::AdvertiserID(), 0, {.min = 0});
}

static int32_t get_points_awarded()
{
	return hadrix::TapjoyAdapter::get_points_awarded(*UserIDs::AdvertiserID());
}

// The points are added after the complete event: its listener queues the popup that says "pending", and the
// points-changed event replaces that popup. While a video is awaited the complete event is held back, because
// some requesters of a video pay for a complete event of any type.
void IncentivizeManager::on_offerwall_reward_granted_listener(const hadrix::RewardInfo& reward)
{
	const int32_t points = reward.m_reward_amount;
	if (points < 1) return;
	if (reward.m_provider_name == PROVIDER_IRON_SOURCE) return receive_points(IncentType::IronSource, points);
	if (UserIDs::IsAdvertiserIDObtained()) {
		Saved<int32_t> received = points_received();
		if (!received.is_stored()) received = get_points_awarded() - points;
		received += points;
	}
	receive_points(s_offerwall_shown, points);
}

void IncentivizeManager::receive_points(IncentType type, int32_t points)
{
	s_time_offerwall = Main::CurrentTime();
	if (is_video_awaited()) {
		s_held_rewards.emplace_back(type, points);
		start_coroutine(held_rewards_routine(), s_coroutine_held_rewards);
	} else {
		on_incent_complete_event(type, points);
	}
	add_points(type, points);
}

// Grants what earlier launches were paid but could not save. A save without a count, which is new or from an
// older version, starts with the present total. So does one that has counted more, because the total was
// lost.
engine::Routine IncentivizeManager::lost_points_routine()
{
	while (!Main::IsGamePlayable() || !UserIDs::IsAdvertiserIDObtained()) co_await engine::next_frame;
	Saved<int32_t> received = points_received();
	const int32_t awarded = get_points_awarded();
	const int32_t lost = received.is_stored() ? awarded - received : 0;
	received = awarded;
	if (lost > 0) receive_points(IncentType::Tapjoy, lost);
}

engine::Routine IncentivizeManager::held_rewards_routine()
{
	while (is_video_awaited() || UIManager::IsIncentPending()) co_await engine::next_frame;
	for (const auto& [type, points] : std::exchange(s_held_rewards, {})) {
		on_incent_complete_event(type, points);
		on_points_changed_event(type);
	}
}

// ---- Points

std::vector<Saved<std::string>*> IncentivizeManager::get_point_lists(IncentType type)
{
	if (type == IncentType::Offerwall) return {&s_points_tapjoy, &s_points_iron_source};
	if (EnumHelper::is_tapjoy(type)) return {&s_points_tapjoy};
	if (EnumHelper::is_iron_source(type)) return {&s_points_iron_source};
	return {};
}

double IncentivizeManager::get_points(IncentType type)
{
	double sum = 0;
	for (const Saved<std::string>* const list : get_point_lists(type))
		for (const int32_t points : StringHelper::parse_ints(list->get(), POINTS_SEPARATOR))
			sum += std::max(0, points);
	return sum;
}

void IncentivizeManager::add_points(IncentType type, int32_t points)
{
	const std::vector<Saved<std::string>*> lists = get_point_lists(type);
	if (points < 1 || lists.size() != 1) return;
	Saved<std::string>& list = *lists.front();
	list = list.get() + (list.get().empty() ? "" : POINTS_SEPARATOR) + std::to_string(points);
	Main::accelerate_auto_save();
	on_points_changed_event(type);
}

double IncentivizeManager::collect_points(IncentType type)
{
	const double points = get_points(type);
	if (points <= 0) return 0;
	for (Saved<std::string>* const list : get_point_lists(type)) *list = std::string();
	CurrencyManager::add_amount(CurrencyType::Premium, points, CurrencySource::TapjoyPopup);
	Main::accelerate_auto_save();
	on_points_changed_event(type);
	return points;
}

// ---- Tags

bool IncentivizeManager::add_user_tags(const std::vector<std::string>& tags)
{
	s_user_tags.insert(tags.begin(), tags.end());
	return true;
}

bool IncentivizeManager::remove_user_tags(const std::vector<std::string>& tags)
{
	for (const std::string& tag : tags) s_user_tags.erase(tag);
	return true;
}

} // namespace game
