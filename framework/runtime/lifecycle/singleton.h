// Singleton base for the framework's services: created on first use and never destroyed.
#pragma once

#include "framework/runtime/lifecycle/unit_test_mode.h"

#include <memory>
#include <utility>

namespace hadrix {

// Base of services that are not components: class Metrics : public Singleton<Metrics>. In unit test mode,
// Instance() returns a separate test instance and never creates the live one.
template<class T> class Singleton {
public:
	Singleton(const Singleton&) = delete;
	Singleton& operator=(const Singleton&) = delete;

	static T& Instance()
	{
		if (!UnitTestManager::IsUnitTestingActive()) return instance(s_instance);
		T& test_instance = instance(s_unit_test_instance);
		SingletonUnitTestMode::add_test_instance_object(&test_instance);
		return test_instance;
	}

protected:
	Singleton() = default;

private:
	// The slot is filled while the constructor still runs: what that calls may ask for the instance.
	static T& instance(T*& slot)
	{
		if (slot) return *slot;
		slot = std::allocator<T>().allocate(1);
		try {
			return *new (slot) T;
		} catch (...) {
			std::allocator<T>().deallocate(std::exchange(slot, nullptr), 1);
			throw;
		}
	}
	static inline T* s_instance = nullptr;
	static inline T* s_unit_test_instance = nullptr;
};

} // namespace hadrix
