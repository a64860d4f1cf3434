/*
 * Receives the button presses of native dialogs, with the request id as text, and passes them to
 * DeviceUtilities, which holds the callbacks.
 */
#include "framework/runtime/device/native_utilities_callback_manager.h"

#include "engine/values/number_text.h"
#include "framework/runtime/device/device_utilities.h"
#include "framework/runtime/scene/persistent_object.h"

namespace hadrix {

NativeUtilitiesCallbackManager& NativeUtilitiesCallbackManager::Instance()
{
	return persistent_component(s_instance, std::string(CLASS_NAME));
}

static void answer(const std::string& request_id, bool positive)
{
	// An id that does not parse as a number is dropped, and no callback runs.
	if (const auto id = engine::parse_int(request_id))
		DeviceUtilities::invoke_native_dialog_callback(*id, positive);
}

void NativeUtilitiesCallbackManager::on_dialog_positive_button(const std::string& request_id)
{
	answer(request_id, /*positive=*/true);
}

void NativeUtilitiesCallbackManager::on_dialog_negative_button(const std::string& request_id)
{
	answer(request_id, /*positive=*/false);
}

} // namespace hadrix
