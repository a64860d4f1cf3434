// While the framework's own unit tests run, its services hand out separate test instances.
#pragma once

#include "engine/core/event.h"
#include "engine/objects/living.h"

#include <vector>

namespace hadrix {

class UnitTestManager {
public:
	static bool IsUnitTestingActive() { return s_is_active; }
	// While true, the game refuses to save and sends no tournament calls. One flag serves both suites.
	static bool IsSuiteRunning() { return s_is_active; }
	static void set_unit_testing_active(bool is_active);    // for the test harness
	static inline engine::Event<> on_unit_test_start_event; // raised when the flag becomes true

private:
	static inline bool s_is_active = false;
};

// Tracks the objects created for tests, so that the test harness can remove them afterwards.
class SingletonUnitTestMode {
public:
	static void add_test_instance_object(const void* object);
	static void remove_test_instance_object(const void* object);
	static const std::vector<const void*>& test_instance_objects() { return s_objects; }

private:
	static inline std::vector<const void*> s_objects;
};

} // namespace hadrix
