/*
 * Switches test mode and tracks the objects made for tests. Adding and removing are both ignored
 * while the mode is off, so tracked objects must be removed before it ends.
 */
#include "framework/runtime/lifecycle/unit_test_mode.h"

#include <algorithm>

namespace hadrix {

void UnitTestManager::set_unit_testing_active(bool is_active)
{
	const bool is_starting = is_active && !s_is_active;
	s_is_active = is_active;
	// Raised after the flag is set, so listeners already see test mode. Setting true again raises
	// nothing.
	if (is_starting) on_unit_test_start_event();
}

void SingletonUnitTestMode::add_test_instance_object(const void* object)
{
	if (!UnitTestManager::IsUnitTestingActive() || !object) return;
	// Singleton registers its test instance on each access, so repeats are normal and are dropped
	// here.
	if (std::ranges::find(s_objects, object) == s_objects.end()) s_objects.push_back(object);
}

void SingletonUnitTestMode::remove_test_instance_object(const void* object)
{
	if (!UnitTestManager::IsUnitTestingActive()) return;
	const auto at = std::ranges::find(s_objects, object);
	if (at != s_objects.end()) s_objects.erase(at);
}

} // namespace hadrix
