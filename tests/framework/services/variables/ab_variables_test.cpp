// Remote variables: built-in values, remote values, overrides by testers, and the secret one.
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/system/disk_queue.h"
#include "framework/runtime/device/app_info.h"
#include "framework/runtime/device/qa_toolkit.h"
#include "framework/services/variables/ab_test_adapter_base.h"
#include "framework/services/variables/ab_test_manager.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variable_array.h"
#include "framework/services/variables/ab_variables.h"
#include "tests/engine/system/scratch.h"
#include "tests/framework/services/analytics.h"

#include <doctest/doctest.h>

using namespace hadrix;
using engine::Value;
using engine::ValueMap;

namespace {

struct FakeAdapter : ABTestAdapterBase {
	ValueMap defaults, values;
	void init(const ValueMap& all, const std::string&) override { defaults = all; }
	void set_user_id(const std::string&) override {}
	void set_variable_download_network_timeout(int32_t, int32_t) override {}
	void request_new_values_from_server() override {}
	ValueMap get_current_variable_values() override { return values; }
};

int s_changes = 0;
void count_change() { ++s_changes; }

} // namespace

TEST_CASE("Remote variables have their built-in values before anything else has started")
{
	const float cooldown = ABVariables::CANDY_SPAWN_COOLDOWN_MIN;
	CHECK(cooldown == 22);
	CHECK(ABVariables::TIME_CHEAT_DAYS.Value() == 0.9f);
	CHECK(ABVariables::NOTIFICATIONS_LOCAL_ACTIVE);
	CHECK(ABVariables::CROSS_PROMO_CAMPAIGN_WATERFALL.Value() == std::vector<std::string>{"uninitialized"});
	CHECK(ABVariables::all().size() == 260);
	CHECK(ABVariables::get_int("Feedback.SenderPort") == 587);
	CHECK(ABVariables::get_int("Feedback.SenderHost", 25) == 25);
	CHECK(ABVariables::get_int("No.Such.Key") == 0);
}

TEST_CASE("A remote value that cannot be converted is reported once, and the default is used")
{
	const DataFolder scratch;
	Analytics analytics;
	ABVariables::initialize();
	ABVariableArrayInt levels("Test.Levels", {7, 8});

	const struct {
		const char* key;
		Value remote;
		const char* expected;
		bool is_reported = false;
	} cases[] = {
	    {"Eggs.PlayerLevelRequirement", 2.5, "2"},
	    {"Eggs.PlayerLevelRequirement", 3.5, "4"},
	    {"Eggs.PlayerLevelRequirement", " -12 ", "-12"},
	    {"Eggs.PlayerLevelRequirement", "abc", "2", true},
	    {"Eggs.PlayerLevelRequirement", 3e9, "2", true},
	    {"Tutorials.Cooldown", "2,048.5", "2048.5"},
	    {"Tutorials.Cooldown", Value(), "30", true},
	    {"System.IsUpdateAvailable", " TRUE ", "True"},
	    {"System.IsUpdateAvailable", 0.0, "False"},
	    {"System.IsUpdateAvailable", engine::ValueList{true}, "False", true},
	    {"Animals.InitialNames", true, "True"},
	    {"Animals.InitialNames", Value(), ""},
	    {"Test.Levels", " 1, 2", "[1, 2]"},
	    {"Test.Levels", "", "[]"},
	    {"Test.Levels", "1,2,x", "[7, 8]", true},
	    {"Test.Levels", "1,,2", "[7, 8]", true},
	    {"CrossPromo.CrossPromoCampaignWaterfall", "a, b", "[a,  b]"},
	    {"CrossPromo.CrossPromoCampaignWaterfall", "", "[uninitialized]"},
	};
	for (const auto& each : cases) {
		CAPTURE(each.key);
		CAPTURE(each.remote.text());
		analytics.calls.clear();
		ABVariableBase* const variable = ABVariables::get_variable(each.key);
		REQUIRE(variable);
		variable->var_value_changed_listener(each.remote);
		CHECK(variable->debug_get_current_value_as_string() == each.expected);
		CHECK(variable->debug_get_current_value_as_string() == each.expected);
		const auto reports = analytics.events();
		REQUIRE(reports.size() == each.is_reported);
		if (each.is_reported) CHECK(reports[0] == "Hadrix:ABTest:InvalidVariable " + std::string(each.key));
	}
}

TEST_CASE("Only the first download of remote values is applied, and overrides by testers take precedence")
{
	const DataFolder scratch;
	setenv("TALLOWICK_QA", scratch.path.c_str(), true);
	const std::string file = scratch.path + "/ABVariableOverrides/" + AppInfo::PACKAGE_IDENTIFIER + ".txt";
	REQUIRE(
	    engine::replace_file(scratch.path + "/QAToolkit.settings", R"({"VariableOverridesEnabled": true})"));
	REQUIRE(engine::replace_file(file, "\xEF\xBB\xBF"
	                                   R"({"Eggs.PlayerLevelRequirement": 5, "Quests.StoryIndex": "five",
	                                       "Animals.InitialNames": 3, "Debug.TestSuite": "true", "Egg.PlayerLevel": 5,
	                                       "CrossPromo.CrossPromoCampaignWaterfall": "x,y"})"));
	QAToolkit::Instance().initialize();
	REQUIRE(ABVariables::EGG_PLAYER_LEVEL_REQUIREMENT == 2); // read before the overrides are loaded

	const auto adapter = std::make_shared<FakeAdapter>();
	adapter->values = {{"Eggs.PlayerLevelRequirement", 9}, {"Quests.StoryIndex", 4}, {"No.Such.Key", 1}};
	static std::vector<std::string> s_reports;
	engine::on_log_event().add<+[](const std::string& text, const std::string&, engine::LogKind) {
		s_reports.push_back(text);
	}>();
	ABTestManager::Instance().initialize("player", adapter);
	CHECK(s_reports == std::vector<std::string>{"Not overridden: Quests.StoryIndex",
	                                            "Not overridden: Debug.TestSuite",
	                                            "Not overridden: Egg.PlayerLevel"});
	ABTestManager::on_variables_updated_event.add<&count_change>();
	CHECK(ABVariables::EGG_PLAYER_LEVEL_REQUIREMENT == 5);
	CHECK(ABVariables::ANIMAL_INITIAL_NAMES.Value() == "3");
	CHECK_FALSE(ABVariables::DEBUG_IS_TEST_SUITE);
	CHECK(ABVariables::CROSS_PROMO_CAMPAIGN_WATERFALL.Value() == std::vector<std::string>{"x", "y"});

	adapter->OnNewValuesAvailableEvent();
	CHECK(s_changes == 1);
	CHECK(ABVariables::EGG_PLAYER_LEVEL_REQUIREMENT == 5);
	CHECK(ABVariables::EGG_PLAYER_LEVEL_REQUIREMENT->RawValue() == 9);
	CHECK(ABVariables::QUESTS_STORY_INDEX == 4);
	adapter->values.set("Quests.StoryIndex", 6);
	adapter->OnNewValuesAvailableEvent();
	CHECK(s_changes == 1);
	CHECK(ABVariables::QUESTS_STORY_INDEX == 4);

	CHECK(ABTestManager::get_variable_state_json(VariableValueType::OverridesOnly, true) == R"({
    "Animals.InitialNames~~string": "3",
    "Eggs.PlayerLevelRequirement~~int": 5,
    "CrossPromo.CrossPromoCampaignWaterfall~~string[]": "x,y"
})");
	for (const std::string& chunk :
	     ABTestManager::get_all_variables_as_json(50, VariableValueType::Local, false))
		CHECK(chunk.size() <= 50);
}

TEST_CASE("The mail server's password can be read but appears in no report")
{
	const DataFolder scratch;
	setenv("TALLOWICK_MAIL_PASSWORD", "open sesame", true);
	const auto adapter = std::make_shared<FakeAdapter>();
	ABTestManager::Instance().initialize("player", adapter);
	const auto& password = ABVariables::FEEDBACK_SENDER_PASSWORD;
	CHECK(password.Value() == "open sesame");
	CHECK(adapter->defaults.size() == 260);
	CHECK(adapter->defaults["Feedback.SenderPassword~~string"] == Value(""));

	StatusReport::send_system_status_request();
	engine::DiskQueue::finish();
	std::string shown = password->ToString() + password->debug_get_current_value_as_string();
	for (const std::string& path : StatusReport::AdditionalFiles())
		shown += engine::read_file(path).value_or("");
	CHECK(shown.find("Candies.Spawning.CooldownMin") != shown.npos);
	CHECK(shown.find("sesame") == shown.npos);
	const auto files = StatusReport::AdditionalFiles();
	StatusReport::clear();
	engine::DiskQueue::finish();
	for (const std::string& path : files) CHECK_FALSE(engine::file_exists(path));
}
