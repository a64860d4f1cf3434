#include "engine/core/loop.h"
#include "engine/system/files.h"
#include "engine/ui/touch/button.h"
#include "framework/device/notifications/local_notification_scheduler.h"
#include "framework/device/notifications/local_notifications_manager.h"
#include "game/board/board_manager.h"
#include "game/economy/profit/profit_boost_manager.h"
#include "game/economy/profit/profit_manager.h"
#include "game/enums/ui_source.h"
#include "game/quests/quest.h"
#include "game/tutorials/notifications/notification_kinds.h"
#include "game/tutorials/notifications/notification_manager.h"
#include "game/tutorials/notifications/popup_notification_reward_currency_premium.h"
#include "game/tutorials/notifications/popup_notifications_enabled.h"
#include "game/tutorials/notifications/popup_notifications_reminder.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_template_manager.h"
#include "platform/local_notifications/desktop_local_notifications.h"
#include "platform/recorder.h"
#include "tests/game/quests/quest_fixture.h"
#include "tests/support/metrics_tap.h"
#include "tests/support/touch.h"

#include <algorithm>
#include <set>

using namespace game;
using engine::Date;
using engine::Loop;
using platform::DesktopLocalNotifications;
using Names = std::vector<std::string>;

static Names s_processed;

static void note_processed()
{
	NotificationManager::on_game_notifications_processed_event
	    .add<+[](const hadrix::LocalNotificationList& list) {
		    for (const auto& record : list) s_processed.push_back(record.Identifier);
	    }>();
}

// Pauses the application and returns the texts that the plugin was given.
static Names pause_game()
{
	const platform::Recorder recorder;
	Loop::current().pause(true);
	Names texts;
	for (const platform::Call& call : recorder.of("schedule_local_notifications"))
		for (const engine::Value& text : *call.arguments[0].get_if<engine::ValueList>())
			texts.push_back(text.text());
	return texts;
}

static Names resume_after(double days)
{
	Date::set_utc_now(Date::utc_now().add_days(days));
	Loop::current().pause(false);
	return std::exchange(s_processed, {});
}

static double seconds_until(const NotificationBase& kind)
{
	return (kind.DateToFire().to_utc() - Main::Date()).total_seconds();
}

static std::string file_of(const GameFolder& folder)
{
	return folder.path() + "/" + DesktopLocalNotifications::FILE_NAME;
}

TEST_CASE("notifications: a pause schedules reminders; a resume handles those due once and cancels the rest")
{
	GameFolder folder;
	folder.play([&] {
		Date::set_utc_now(Date(2027, 3, 5, 12, 3, 0).to_utc());
		run_to_habitat();
		note_processed();
		const Names texts = pause_game();
		const std::string lapsed =
		    R"({"fire_date":")" + Main::Date().add_days(3).to_local().text("2027-03-08 12:3:ss") +
		    R"(", "custom_data":{}, "identifier_name":"PlayerLapsed_00", )"
		    R"("ticker_text":"Your animals miss you. Drop by and say hello!", )"
		    R"("alert_title":"Tallowick", "alert_body":"Your animals miss you. Drop by and say hello!", )"
		    R"("icon_name":"quib", "channel_id":"Game", "channel_title":"Game"})";
		CHECK(std::ranges::count(texts, lapsed) == 1);
		CHECK(engine::read_file(file_of(folder))->find("custom_data") == std::string::npos);

		const Names delivered = resume_after(3.01);
		CHECK(delivered.size() == texts.size() - 2); // all but the two later PlayerLapsed
		CHECK(delivered.back() == "PlayerLapsed_00");
		CHECK(hadrix::LocalNotificationScheduler::retrieve_fired_notifications_info().num_fired_today == 1);

		Main::set_NotificationsOn(false);
		CHECK(pause_game().empty());
		CHECK(resume_after(30).empty());
	});
}

TEST_CASE("notifications: reminders due while closed arrive at the start, without rewards from their file")
{
	GameFolder folder;
	shop::play(folder, [] { pause_game(); }); // quitting schedules the same set again
	std::string file = *engine::read_file(file_of(folder));
	file.insert(file.find('{') + 1, R"("custom_data":{"rewards":{"Premium":5000}},)");
	REQUIRE(engine::replace_file(file_of(folder), file));
	folder.play([] {
		Date::set_utc_now(Date::utc_now().add_days(30));
		note_processed();
		run_until([] { return Main::IsGamePlayable(); });
		CHECK(std::ranges::count(s_processed, "PlayerLapsed_02") == 1);
		CHECK(shop::gems() < 5000);
	});
}

TEST_CASE("notifications: a delivered reminder pays its valid rewards, even when reminders are off")
{
	shop::play([] {
		Main::set_NotificationsOn(false);
		note_processed();
		const double gems = shop::gems(), coins = shop::coins();
		pause_game();
		auto& plugin = dynamic_cast<DesktopLocalNotifications&>(platform::LocalNotifications::instance());
		plugin.deliver("unreadable");
		plugin.deliver(R"({"identifier_name":"Gift","was_pressed":"true",)"
		               R"("custom_data":{"rewards":{"Pebbles":3,"Soft":-4,"Treat":"many","Premium":5}}})");
		CHECK(resume_after(0) == Names{"Gift"});
		pause_game();
		CHECK(resume_after(0).empty());
		CHECK(shop::gems() == gems + 5);
		CHECK(shop::coins() == coins);
	});
}

TEST_CASE("notifications: each kind is authored once, and is scheduled only if it is due within a year")
{
	shop::play([] {
		std::set<int32_t> types;
		for (const auto& kind : hadrix::LocalNotificationsManager::Instance()->Notifications()) {
			CHECK(kind->valid_notification_types() == std::vector{kind->NotificationTypeValue()});
			CHECK_FALSE(kind->Body().starts_with("NOTIFICATION_"));
			types.insert(kind->NotificationTypeValue());
		}
		CHECK(types.size() == 8);

		shop::reach_level(5);
		CHECK(NotificationBoardFull().IsSchedulable());
		CHECK(seconds_until(NotificationBoardFull()) == 14400 * BoardManager::get_num_empty_sockets());
		CHECK_FALSE(NotificationDailyReward().IsSchedulable()); // not in the first session
		CHECK(seconds_until(NotificationDailyReward()) == doctest::Approx(Main::SecondsUntilMidnight()));
		hadrix::ABVariables::CANDY_SPAWN_OFFLINE_INTERVAL->var_value_changed_listener(4e7f);
		CHECK(NotificationBoardFull().DateToFire().is_none());
		CHECK_FALSE(NotificationQuestRefresh().IsSchedulable()); // No slot waits for a quest.
	});
}

TEST_CASE("notifications: reminders of eggs, quests and the offline cap are scheduled for the right time")
{
	GameFolder().play([] {
		using doctest::Approx;
		quest_test::start_with("");
		CHECK(NotificationOfflineSecondsCap().IsSchedulable());
		CHECK(seconds_until(NotificationOfflineSecondsCap()) == Approx(ProfitManager::OfflineSecondsCap()));

		CHECK_FALSE(NotificationEggReadyToHatch().IsSchedulable());
		const Ptr<Egg> egg = EggManager::create_egg(EggType::Basic_01_03, EggSource::UnitTest);
		REQUIRE(egg);
		CHECK(NotificationEggReadyToHatch().IsSchedulable());
		CHECK(seconds_until(NotificationEggReadyToHatch()) == Approx(egg->SecondsRemaining()));

		CHECK_FALSE(NotificationQuestExpiring().IsSchedulable());
		const Ptr<Quest> quest = quest_test::activate("quest_type='Incent' value='1'");
		quest->set_TimeExpires(Main::CurrentTime() + 5 * 3600);
		CHECK(NotificationQuestExpiring().IsSchedulable());
		CHECK(seconds_until(NotificationQuestExpiring()) == Approx(3 * 3600));
		quest->set_TimeExpires(Main::CurrentTime() + 7140);
		CHECK(NotificationQuestExpiring().DateToFire().is_none()); // less than two hours remain
		QuestManager::remove(quest);
		Player::step(4);
		CHECK(NotificationQuestRefresh().IsSchedulable());
		CHECK(seconds_until(NotificationQuestRefresh()) ==
		      Approx(QuestManager::SecondsCooldown()).epsilon(0.01));
	});
}

TEST_CASE("notifications: only a pressed reminder is reported to the metrics")
{
	static Names s_pressed;
	GameFolder().play([] {
		MetricsTap::install([](const hadrix::MetricEventData& event) {
			if (event.EventName == "Hadrix:Notifications:Local:Pressed")
				s_pressed.push_back(event.AdditionalData.find("Type")->text());
		});
		run_to_habitat();
		pause_game();
		auto& plugin = dynamic_cast<DesktopLocalNotifications&>(platform::LocalNotifications::instance());
		plugin.deliver(R"({"identifier_name":"DailyReward"})");
		plugin.deliver(R"({"identifier_name":"BoardFull","was_pressed":"true"})");
		resume_after(0);
		CHECK(s_pressed == Names{"BoardFull"});
	});
}

// ---- The popups

template<class Popup> static void tap(const char* action)
{
	run_for(0.5);
	REQUIRE(PopupManager::is_active<Popup>());
	tap(PopupManager::get<Popup>(), action);
}

static bool remind()
{
	PopupNotificationsReminder::IsPending() = true;
	return PopupNotificationsReminder::show_if_pending(UISource::DebugMenu);
}

TEST_CASE("notifications: the popup that offers to switch them on shows three times at most, and pays once")
{
	GameFolder().play([] {
		using Reminder = PopupNotificationsReminder;
		run_to_habitat();
		Main::set_NotificationsOn(false);
		UITemplateManager::register_dormant<Reminder>();
		UITemplateManager::register_dormant<PopupNotificationsEnabled>();
		UITemplateManager::register_dormant<PopupNotificationsDeclined>();
		CHECK_FALSE(remind()); // no boost runs
		ProfitBoostManager::activate_boost(LineageType::Earth, ProfitBoostSource::Video);
		Reminder::Cooldown = 1;
		CHECK_FALSE(remind());
		for (int i = 0; i < Reminder::SHOW_LIMIT; ++i) {
			REQUIRE(remind());
			tap<Reminder>("on_decline_click");
			tap<PopupNotificationsDeclined>("on_dismiss_click");
			run_for(0.5);
		}
		CHECK_FALSE(remind());
		CHECK_FALSE(Main::NotificationsOn());

		Reminder::TimesShown = 0;
		const double gems = shop::gems();
		REQUIRE(remind());
		tap<Reminder>("on_confirm_click");
		tap<PopupNotificationsEnabled>("on_claim_click");
		run_until([] { return !PopupManager::is_any_active(); }, 5);
		CHECK(Main::NotificationsOn());
		CHECK(shop::gems() == gems + 10);
		Main::set_NotificationsOn(false);
		CHECK_FALSE(remind());
	});
}

TEST_CASE("notifications: the pending gift is claimed once, also by the back key")
{
	GameFolder().play([] {
		using Gift = PopupNotificationRewardCurrencyPremium;
		run_to_habitat();
		Gift::IsPending() = true;
		// The popup is not registered yet.
		CHECK_FALSE(PendingPopups::show_first(PendingPopups::HomeScreen, UISource::DebugMenu));
		UITemplateManager::register_dormant<Gift>();
		for (const bool is_back_key : {true, false}) {
			const double gems = shop::gems();
			Gift::IsPending() = true;
			REQUIRE(PendingPopups::show_first(PendingPopups::HomeScreen, UISource::DebugMenu));
			run_for(0.5);
			is_back_key ? Player::tap(engine::Key::Escape) : tap<Gift>("on_claim_click");
			run_for(0.3);
			Player::tap(engine::Key::Escape);
			run_until([] { return !PopupManager::is_any_active(); }, 5);
			CHECK(shop::gems() == gems + 10);
		}
	});
}
