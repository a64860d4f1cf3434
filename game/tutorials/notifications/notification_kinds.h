// The eight reminders. content/data/LocalNotificationsManager.xml gives each its message and priority.
#pragma once

#include "game/tutorials/notifications/notification_base.h"

namespace game {

// A kind for which exactly one NotificationType is valid.
template<NotificationType TYPE> class NotificationOfType : public NotificationBase {
public:
	std::vector<int32_t> valid_notification_types() const override { return {int32_t(TYPE)}; }
};

// When boxes will have filled the board's empty sockets.
class NotificationBoardFull : public NotificationOfType<NotificationType::BoardFull> {
	RECORD(NotificationBoardFull, NotificationBase)
	bool IsSchedulable() const override;
	engine::Date DateToFireWithoutDelay() const override;
};

// At the next turn of the game's day.
class NotificationDailyReward : public NotificationOfType<NotificationType::DailyReward> {
	RECORD(NotificationDailyReward, NotificationBase)
	bool IsSchedulable() const override;
	engine::Date DateToFireWithoutDelay() const override;
};

// When the next egg is ready.
class NotificationEggReadyToHatch : public NotificationOfType<NotificationType::EggReadyToHatch> {
	RECORD(NotificationEggReadyToHatch, NotificationBase)
	bool IsSchedulable() const override;
	engine::Date DateToFireWithoutDelay() const override;
};

// When the animals stop earning for an absent player.
class NotificationOfflineSecondsCap : public NotificationOfType<NotificationType::OfflineSecondsCap> {
	RECORD(NotificationOfflineSecondsCap, NotificationBase)
	bool IsSchedulable() const override;
	engine::Date DateToFireWithoutDelay() const override;
};

// After three days away.
class NotificationPlayerLapsed : public NotificationOfType<NotificationType::PlayerLapsed> {
	RECORD(NotificationPlayerLapsed, NotificationBase)
	static constexpr engine::TimeSpan INTERVAL{3 * engine::TimeSpan::PER_DAY};
	bool IsSchedulable() const override;
	engine::Date DateToFireWithoutDelay() const override;
};

// When the shop's next free crate is ready.
class NotificationProductRewardFree : public NotificationOfType<NotificationType::ProductRewardFree> {
	RECORD(NotificationProductRewardFree, NotificationBase)
	bool IsSchedulable() const override;
	engine::Date DateToFireWithoutDelay() const override;
};

// Two hours before the next quest expires.
class NotificationQuestExpiring : public NotificationOfType<NotificationType::QuestExpiring> {
	RECORD(NotificationQuestExpiring, NotificationBase)
	bool IsSchedulable() const override;
	engine::Date DateToFireWithoutDelay() const override;
};

// When the next resting quest slot gets a new quest.
class NotificationQuestRefresh : public NotificationOfType<NotificationType::QuestRefresh> {
	RECORD(NotificationQuestRefresh, NotificationBase)
	bool IsSchedulable() const override;
	engine::Date DateToFireWithoutDelay() const override;
};

} // namespace game
