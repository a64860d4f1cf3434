/*
 * Moves plugin callbacks to the main thread and raises their events there.
 */
#include "framework/ads/adapters/qv_iron_source_android_callback.h"

#include "framework/runtime/lifecycle/main_thread_dispatcher.h"

namespace hadrix {

void QVIronSourceAndroidCallback::raise_on_main(const AdDetailsEvent& event, const std::string& details_json)
{
	// The text is copied because the caller's string may be gone when this runs; the events are
	// static and outlive it.
	MainThreadDispatcher::call_on_main([&event, details_json] { event(details_json); });
}

} // namespace hadrix
