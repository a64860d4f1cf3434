// Remote variables: built-in values, remote ones, the testers' overrides, and what must not be shown.
#include "framework/services/ab_variables.h"

#include "framework/services/ab_test_adapter_base.h"
#include "framework/services/ab_test_manager.h"
#include "framework/services/ab_variable.h"
#include "framework/services/ab_variable_array.h"

#include <doctest/doctest.h>

using namespace hadrix;

TEST_CASE("Variables read like constants before anything else has started")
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
