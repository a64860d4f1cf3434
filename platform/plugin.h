// How the program reaches what the phone and outside services provide.
#pragma once

#include <memory>

namespace platform {

// Base of each such interface: class NativeLogger : public Plugin<NativeLogger>. Its static make_desktop()
// makes what plays the part on a desktop.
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
	static void set_instance(std::unique_ptr<T> other) { held() = std::move(other); } // none: the desktop's

private:
	static std::unique_ptr<T>& held()
	{
		static auto& s_held =
		    *new std::unique_ptr<T>; // other threads may still use it while the program ends
		return s_held;
	}
};

} // namespace platform
