// How quests enter and leave their slots.
#include "game/economy/ui/popup_profit_boost.h"
#include "game/hud/alerts/alert_manager.h"
#include "game/hud/screens/screen_map.h"
#include "game/quests/ui/widget_quest_display.h"
#include "game/rewards/reward_bundle.h"
#include "game/ui/managers/ui_template_manager.h"
#include "tests/game/events/festival_fixture.h"
#include "tests/game/quests/quest_fixture.h"

using namespace quest_test;

namespace {

std::string step(const std::string& category_name, const std::string& id, const std::string& type,
                 const std::string& more = {})
{
	return quest(id,
	             "quest_category='" + category_name + "' quest_type='" + type + "' value='5' xp='1' " + more);
}

void finish(int32_t slot)
{
	const Ptr<Quest> done = QuestManager::get_quest_active(slot);
	done->skip(CompletionType::Debug);
	REQUIRE(done->Rewards()->claim());
	run_for(0.5);
}

} // namespace

TEST_CASE("quests: progress survives a restart, and a claim pays once and empties the slot for an hour")
{
	const std::string treats = category(
	    "Standard", step("Standard", "treats", "AcquireCurrency", "currency_type='Treat' weight='1'"));
	GameFolder folder;
	folder.play([&] {
		start_with(treats, "1|99|x");
		CHECK(slots() == "treats - -");
		CHECK(QuestManager::get_player_level_requirement(2) == INT32_MAX);
		add(CurrencyType::Treat, 3);
		CHECK(SaveSystem::get_double("Quest::00000000Progress") == 3);
	});
	double xp = 0;
	folder.play([&] { // The game closes in the frame of the claim.
		start_with(treats, "1|99|x");
		const Ptr<Quest> loaded = QuestManager::get_quest_active(0);
		CHECK(loaded->Progress() == 3);
		add(CurrencyType::Treat, 3);
		xp = CurrencyManager::get_amount(CurrencyType::XP);
		CHECK(loaded->Rewards()->claim());
		CHECK_FALSE(loaded->Rewards()->claim());
		CHECK(CurrencyManager::get_amount(CurrencyType::XP) == xp + 1);
	});
	folder.play([&] {
		start_with(treats, "1|99|x");
		CHECK(slots() == "- - -");
		CHECK(QuestManager::get_seconds_remaining_refresh() == doctest::Approx(3600).epsilon(0.02));
		CHECK_FALSE(QuestManager::accelerate_quest_refresh(1));
		CHECK(QuestManager::accelerate_quest_refresh(0));
		Player::step(3);
		CHECK(slots() == "treats - -");
		CHECK_FALSE(QuestManager::accelerate_quest_refresh(0));
	});
	folder.play([] { // The quest's definition no longer exists.
		start_with({});
		CHECK(slots() == "- - -");
		CHECK_FALSE(SaveSystem::has_key("Quest::00000000UniqueID", SaveKeyType::String));
	});
}

TEST_CASE("quests: slots are filled in the order of the categories, and chains skip unavailable quests")
{
	GameFolder().play([] {
		start_with(category("Standard", step("Standard", "any", "ShowScreenShop", "weight='1'")) +
		               category("Story", step("Story", "s3", "AnimalEvolve", "sort_order='3'") +
		                                     step("Story", "s0", "AnimalRename", "sort_order='0'") +
		                                     step("Story", "s1", "LuckyEvent", "sort_order='1'") +
		                                     step("Story", "s2", "Incent", "sort_order='2'") +
		                                     step("Story", "s4", "MergeCandy", "sort_order='4'")) +
		               category("Egg", step("Egg", "egg", "AcquireAnimal", "weight='1'")) +
		               category("EggStory",
		                        step("EggStory", "e0", "ProductShop") + step("EggStory", "e1", "Product")) +
		               category("Festival", step("Festival", "never", "AcquireReward")),
		           "20|20|20");
		CHECK(slots() == "- - -");
		shop::reach_level(20);
		PlayerManager::on_player_level_changed_event(19, 20);
		run_for(0.3);
		CHECK(slots() == "e0 s0 s2");
		CHECK(QuestManager::CurrentIndexStory() == 2);
		CHECK(QuestManager::get_linear_index(QuestManager::get_quest_active(2)) == 2);

		finish(0); // The last quest of a chain is never offered, and egg quests ignore a slot's waiting time.
		CHECK(slots() == "egg s0 s2");
		field<int32_t>(*QuestManager::Data(), "story_cooldown_index") = 4;
		finish(1);
		CHECK(slots() == "egg s3 s2");
		finish(1);
		CHECK(QuestManager::IsStoryComplete());
		CHECK(slots() == "egg - s2");
		engine::Date::set_utc_now(engine::Date::utc_now().add_seconds(3601));
		run_for(1);
		Main::on_main_unpause_event();
		run_for(0.3);
		CHECK(slots() == "egg any s2");
	});
}

TEST_CASE("quests: a type is blocked for the next activations, which only a standard quest may ignore")
{
	GameFolder().play([] {
		start_with(category("Standard", step("Standard", "only", "Incent", "weight='1'")), "9|9|9");
		field<int32_t>(*QuestManager::Data(), "quest_type_cooldown") = 2;
		const Ptr<QuestDefinition> only = QuestManager::get_definition("only");
		CHECK_FALSE(QuestManager::is_available(only.get()));
		shop::reach_level(9);
		QuestManager::assign_quests(QuestSource::UnitTest);
		CHECK(slots() == "only - -");
		CHECK(SaveSystem::get_int("QuestManager::CooldownIncent") == 2);
		CHECK(QuestManager::get_cooldown(QuestType::EggHatch) == 1);
		for (const int32_t index : {1, 2}) QuestManager::set_time_refresh(index, Main::CurrentTime() + 60);
		remove_all();
		activate("quest_type='AnimalRename'");
		CHECK_FALSE(QuestManager::is_available(only.get()));
		activate("quest_type='AnimalEvolve'");
		CHECK(QuestManager::is_available(only.get()));
	});
}

TEST_CASE("quests: an expired quest leaves once, a frame after it was announced, unless it is complete")
{
	GameFolder().play([] {
		start_with({});
		const Ptr<Quest> missed = activate("quest_type='Incent' quest_category='Story' value='1'");
		const Ptr<Quest> done = activate("quest_type='Incent' value='0'");
		CHECK(missed->SecondsRemaining() == 31'536'000);
		missed->set_TimeExpires(Main::CurrentTime() + 2);
		missed->set_TimeExpires(Main::CurrentTime() + 50);
		done->set_TimeExpires(Main::CurrentTime() + 3);
		CHECK(QuestManager::get_quest_expiring() == missed);
		run_for(4);
		QuestManager::assign_quests(QuestSource::UnitTest);
		QuestManager::assign_quests(QuestSource::UnitTest);
		CHECK(QuestManager::is_active(missed));
		CHECK(QuestManager::CurrentIndexStory() == 1);
		Player::step(2);
		CHECK_FALSE(QuestManager::is_active(missed));
		CHECK(QuestManager::is_on_cooldown(0));
		CHECK(QuestManager::is_active(done));
	});
}

TEST_CASE("quests: a festival's quest is offered only in its festival, and expires with it")
{
	festival::play_initial([] {
		ABVariables::QUESTS_PLAYER_LEVEL_REQUIREMENT->var_value_changed_listener(std::string("1"));
		const std::string running = EnumHelper::get_string(FestivalManager::ActiveFestivalType());
		field<Categories>(*QuestManager::Data(), "definitions") = read_definitions<QuestManager, Categories>(
		    category("Festival", step("Festival", "other", "Incent") +
		                             step("Festival", "own", "Incent",
		                                  "weight='1' weight_festival='5' festival_type='" + running + "'")));
		QuestManager::setup();
		QuestManager::get_definition("own")->cache_weight();
		CHECK(QuestManager::get_definition("own")->Weight() == 5);
		CHECK(QuestManager::get_num_available(QuestCategory::Festival) == 1);
		QuestManager::activate_quest(QuestCategory::Festival, QuestSource::UnitTest);
		REQUIRE(slots() == "own - -");
		CHECK(QuestManager::get_seconds_remaining(0) == doctest::Approx(FestivalManager::SecondsRemaining()));
	});
}

TEST_CASE("quests: navigating to a quest opens its habitat and then its popup")
{
	GameFolder().play([] {
		start_with({});
		UITemplateManager::register_dormant<PopupProfitBoost>();
		habitat_test::stock(HabitatType::MountainPurple, 1);
		UIManager::navigate_to_quest(
		    activate("quest_type='ProfitBoostActivated' value='1' habitat_type='MountainPurple'"));
		run_until([] { return PopupManager::is_active<PopupProfitBoost>(); }, 10);
		CHECK(ScreenManager::instantiate<ScreenMap>()->HabitatTypeVisible() == HabitatType::MountainPurple);
	});
}

TEST_CASE("quests: navigating to a quest of a habitat that is still to come opens its popup")
{
	GameFolder().play([] {
		start_with({});
		UITemplateManager::register_dormant<PopupProfitBoost>();
		UIManager::navigate_to_quest(
		    activate("quest_type='ProfitBoostActivated' value='1' habitat_type='ComingSoon'"));
		run_until([] { return PopupManager::is_active<PopupProfitBoost>(); }, 10);
	});
}

TEST_CASE("quests: the shipped content has no quests, and no badge or notification mentions any")
{
	GameFolder().play([] {
		habitat_test::start_in_meadow(1);
		shop::reach_level(PlayerManager::MaxLevel());
		QuestManager::refresh();
		run_for(3);
		AlertManager::update_alerts();
		CHECK(slots() == "- - -");
		CHECK(QuestManager::get_num_empty(/*is_cooldown_relevant=*/false) == 0);
		CHECK_FALSE(QuestManager::is_any_on_cooldown()); // Notifications depend on this and the next check.
		CHECK_FALSE(QuestManager::get_quest_expiring());
		CHECK_FALSE(AlertManager::is_any_active(
		    {AlertType::QuestProgress, AlertType::QuestReward, AlertType::Achievements}));
		CHECK_FALSE(HUD::Top()->object().in_children<WidgetQuestDisplay>(/*with_inactive=*/false));
		CHECK(field<Categories>(*QuestManager::Data(), "definitions").empty());
		for (const SystemType type : PlayerManager::get_system_types(0, PlayerManager::MaxLevel()))
			CHECK_FALSE(EnumHelper::get_string(type).starts_with("Quest"));
	});
}
