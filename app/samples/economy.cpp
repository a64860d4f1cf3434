// Screenshot samples of the screens and popups of income and levels.
#include "app/samples.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/profit/profit_info.h"
#include "game/economy/profit/profit_manager.h"
#include "game/economy/ui/popup_currency_premium_refund.h"
#include "game/economy/ui/popup_profit_boost.h"
#include "game/economy/ui/popup_welcome_back.h"
#include "game/economy/ui/screen_player_level_up.h"
#include "game/economy/ui/screen_vip.h"
#include "game/economy/ui/toast_profit_boost.h"
#include "game/economy/ui/toast_vip_status.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

// Brings levels, income and VIP to the point where their screens have something to show. All but
// the refund popup return empty arguments and work through the state of the managers alone. The
// boost and VIP functions each serve two samples, one of them a toast.
static Arguments level_up()
{
	CurrencyManager::add_amount(CurrencyType::XP, PlayerManager::get_xp_requirement(7),
	                            CurrencySource::DailyReward);
	PlayerManager::update_level();
	// Asked for after update_level(), so the amount counts from the level just reached. No second
	// update follows, which leaves a level-up due for the screen.
	CurrencyManager::add_amount(CurrencyType::XP, PlayerManager::get_xp_needed(),
	                            CurrencySource::DailyReward);
	return {};
}
static const Sample s_level_up{ScreenPlayerLevelUp::CLASS_NAME, &level_up};

// Records a first tick after five hours, without the popups that a real return would queue.
static Arguments welcome_back()
{
	PlayerManager::set_Level(5);
	ProfitInfo& info = *ProfitManager::get_profit_info(LineageManager::ActiveLineageType());
	// The listener must be gone before process_first_tick() runs, or the tick would already have
	// reached PopupManager. It is not attached again here.
	PopupManager::stop_listening<&PopupManager::on_profit_info_tick_listener>(
	    ProfitInfo::on_profit_info_tick_event);
	info.pause();
	info.unpause();
	// 5.2 * 3600 is 18,720 seconds, or 5 hours and 12 minutes away.
	info.process_first_tick(/*profit=*/184'500, /*time_delta=*/5.2 * 3600);
	return {};
}
static const Sample s_welcome_back{PopupWelcomeBack::CLASS_NAME, &welcome_back};

static Arguments profit_boost()
{
	ProfitBoostManager::activate_boost(LineageManager::ActiveLineageType(), ProfitBoostSource::Video);
	return {};
}
static const Sample s_profit_boost{PopupProfitBoost::CLASS_NAME, &profit_boost};
static const Sample s_toast_profit_boost{ToastProfitBoost::CLASS_NAME, &profit_boost};

static Arguments vip()
{
	// Both calls add to the balance instead of setting it, so a second VIP sample in the same game
	// starts from the first one's 7000 and 100.
	CurrencyManager::add_amount(CurrencyType::VIP, 7000, CurrencySource::VIP);
	CurrencyManager::add_amount(CurrencyType::VIPTime, 100, CurrencySource::VIP);
	return {};
}
static const Sample s_vip{ScreenVIP::CLASS_NAME, &vip};
static const Sample s_toast_vip{ToastVIPStatus::CLASS_NAME, &vip};

static const Sample s_refund{PopupCurrencyPremiumRefund::CLASS_NAME, [] { return Arguments{40}; }};

} // namespace game
