// Screenshot samples of the reward screens.
#include "app/samples.h"
#include "game/app/main.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/rewards/daily/daily_reward_manager.h"
#include "game/rewards/daily/popup_daily_reward.h"
#include "game/rewards/daily/toast_daily_reward.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/reward_manager.h"
#include "game/rewards/ui/popup_reward.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/rewards/wheel/screen_fortune_wheel.h"
#include "game/shop/product_manager.h"

namespace game {

static Arguments gold_crate()
{
	return {RewardManager::create_rewards_random(TierType::Gold, RewardSource::Debug)};
}
static const Sample s_rewards{ScreenRewards::CLASS_NAME, &gold_crate};

static Arguments some_gems()
{
	return {std::make_shared<RewardCurrency>(CurrencyType::Premium, 25, RewardSource::Debug),
	        /*is_animated=*/true};
}
static const Sample s_reward{PopupReward::CLASS_NAME, &some_gems};

static Arguments third_day()
{
	Main::set_Session(std::max(Main::Session(), 2));
	PlayerManager::set_Level(DailyRewardManager::PlayerLevelRequirement());
	ProductManager::set_IsShopUnlocked(true);
	Saved<int32_t>{DailyRewardManager::SAVE_KEY_NUM_COLLECTED} = 2;
	return {};
}
static const Sample s_daily_reward{PopupDailyReward::CLASS_NAME, &third_day};
static const Sample s_toast_daily_reward{ToastDailyReward::CLASS_NAME, &third_day};

static Arguments three_spins()
{
	CurrencyManager::set_amount(CurrencyType::TokenFortuneWheel, 3, CurrencySource::Debug);
	return {};
}
static const Sample s_fortune_wheel{ScreenFortuneWheel::CLASS_NAME, &three_spins};

} // namespace game
