/*
 * Decides for each reminder whether it applies now and when it is due. IsSchedulable() checks the
 * game's state, and DateToFireWithoutDelay() turns a wait in seconds into a date through
 * date_in(). Nothing is kept between the two, so each call asks afresh.
 */
#include "game/tutorials/notifications/notification_kinds.h"

#include "framework/services/variables/ab_variables.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/candy_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/quests/quest.h"
#include "game/quests/quest_manager.h"
#include "game/rewards/daily/daily_reward_manager.h"
#include "game/shop/product_manager.h"

namespace game {

using engine::Date;

static constexpr double SECONDS_QUEST_WARNING = 7200;

bool NotificationBoardFull::IsSchedulable() const
{
	// Without an empty socket the board is full already, and there is nothing to wait for.
	return CandyManager::IsRandomCandyUnlocked() && BoardManager::has_empty_socket();
}

Date NotificationBoardFull::DateToFireWithoutDelay() const
{
	const float interval = hadrix::ABVariables::CANDY_SPAWN_OFFLINE_INTERVAL;
	// Four empty sockets at an interval of 60 seconds would give a date 240 seconds ahead.
	return date_in(float(BoardManager::get_num_empty_sockets()) * interval);
}

bool NotificationDailyReward::IsSchedulable() const { return DailyRewardManager::IsUnlocked(); }
Date NotificationDailyReward::DateToFireWithoutDelay() const { return date_in(Main::SecondsUntilMidnight()); }

bool NotificationEggReadyToHatch::IsSchedulable() const { return bool(EggManager::get_egg_next_to_hatch()); }

Date NotificationEggReadyToHatch::DateToFireWithoutDelay() const
{
	const Ptr<Egg> egg = EggManager::get_egg_next_to_hatch();
	// No egg may be left when this is called on its own, so null gives the default date.
	return egg ? date_in(egg->SecondsRemaining()) : Date();
}

bool NotificationOfflineSecondsCap::IsSchedulable() const { return ProfitManager::OfflineSecondsCap() > 0; }
Date NotificationOfflineSecondsCap::DateToFireWithoutDelay() const
{
	return date_in(ProfitManager::OfflineSecondsCap());
}

bool NotificationPlayerLapsed::IsSchedulable() const { return true; }
// Counted from the game clock at the call, so asking again later gives a later date.
Date NotificationPlayerLapsed::DateToFireWithoutDelay() const { return date_in(INTERVAL.total_seconds()); }

bool NotificationProductRewardFree::IsSchedulable() const
{
	return ProductManager::ProductRewardFreeSecondsRemaining() > 0;
}

Date NotificationProductRewardFree::DateToFireWithoutDelay() const
{
	return date_in(ProductManager::ProductRewardFreeSecondsRemaining());
}

bool NotificationQuestExpiring::IsSchedulable() const { return bool(QuestManager::get_quest_expiring()); }

Date NotificationQuestExpiring::DateToFireWithoutDelay() const
{
	const Ptr<Quest> quest = QuestManager::get_quest_expiring();
	// 10000 seconds left give 2800; 5000 left give -2200, which date_in() turns into the minimum
	// date.
	return quest ? date_in(quest->SecondsRemaining() - SECONDS_QUEST_WARNING) : Date();
}

bool NotificationQuestRefresh::IsSchedulable() const { return QuestManager::is_any_on_cooldown(); }
Date NotificationQuestRefresh::DateToFireWithoutDelay() const
{
	return date_in(QuestManager::get_seconds_remaining_refresh());
}

} // namespace game
