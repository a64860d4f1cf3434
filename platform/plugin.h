// How the program reaches what the phone and outside services provide.
#pragma once

#include <memory>

namespace platform {

// Base of each plugin interface: class NativeLogger : public Plugin<NativeLogger>. The interface's static
// make_desktop() creates the desktop implementation.
template<class T> class Plugin {
public:
	Plugin() = default;
	Plugin(const Plugin&) = delete;
	Plugin& operator=(const Plugin&) = delete;
	virtual ~Plugin() = default;

	static T& instance()
	{
		if (!held()) held() = T::make_desktop();
		return *held();
	}
	// Replaces the implementation; null restores the desktop one.
	static void set_instance(std::unique_ptr<T> other) { held() = std::move(other); }

private:
	static std::unique_ptr<T>& held()
	{
		static auto& s_held =
		    *new std::unique_ptr<T>; // other threads may still use it while the program ends
		return s_held;
	}
};

} // namespace platform
