// Screenshot samples of the popups around videos and the offerwall.
#include "app/samples.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/ads/ui/popup_offerwall.h"
#include "game/ads/ui/popup_video_event_state.h"
#include "game/ads/ui/popup_video_incent.h"
#include "game/ads/video_event_manager.h"
#include "game/app/main.h"
#include "game/rewards/reward_kinds.h"

namespace game {

// Puts the offerwall and video popups into the state they are pictured in. The two reward samples
// differ only in the currency they pass to a shared builder, while the offerwall and event samples
// first change a manager or the variables that the game reads.
static Arguments waiting_points()
{
	IncentivizeManager::add_points(IncentType::Tapjoy, 25);
	PopupOfferwall::clear_pending();
	return {IncentType::Tapjoy};
}
static const Sample s_offerwall{PopupOfferwall::CLASS_NAME, &waiting_points};

static Arguments video_reward(CurrencyType type)
{
	return {std::make_shared<RewardCurrency>(type, 5, RewardSource::VideoEvent)};
}
static const Sample s_incent{PopupVideoIncent::CLASS_NAME,
                             [] { return video_reward(CurrencyType::Premium); }};
static const Sample s_vip{PopupVideoVIP::CLASS_NAME, [] { return video_reward(CurrencyType::VIP); }};

static Arguments running_event()
{
	hadrix::ABVariables::VIDEO_EVENT_TYPE->var_value_changed_listener("FortuneWheel");
	// Adding -3600 seconds puts the date one hour before Main::Date(), so the event's active date
	// has already passed when the popup is shown.
	hadrix::ABVariables::VIDEO_EVENT_DATE_ACTIVE->var_value_changed_listener(
	    Main::Date().add_seconds(-3600).text());
	return {};
}
static const Sample s_event{PopupVideoEventState::CLASS_NAME, &running_event};

} // namespace game
