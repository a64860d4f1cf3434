/*
 * Passes requests for device services to the platform plugin and converts some of its answers to
 * the framework's types. Native dialogs take a longer path. show_native_dialog() stores both
 * callbacks under a request id and gives that id to the plugin; the answer comes back with the id
 * through NativeUtilitiesCallbackManager, and invoke_native_dialog_callback() takes the entry out
 * and runs the matching callback.
 */
#include "framework/runtime/device/device_utilities.h"

#include "engine/render/view.h"
#include "engine/values/format.h"
#include "framework/runtime/device/native_utilities_callback_manager.h"
#include "framework/runtime/text/mini_json_extensions.h"
#include "platform/device_utilities/device_utilities.h"

#include <exception>

namespace hadrix {

static platform::DeviceUtilities& plugin() { return platform::DeviceUtilities::instance(); }

std::string DeviceUtilities::ScreenSafeAreaBounds::text() const
{
	return engine::format("Top: {0} Bottom: {1} Left: {2} Right: {3}", Top, Bottom, Left, Right);
}

std::string DeviceUtilities::get_external_storage_path() { return plugin().get_external_storage_path(); }
std::string DeviceUtilities::get_internal_storage_path() { return plugin().get_internal_storage_path(); }

void DeviceUtilities::copy_internal_files_to_external_storage(const std::string& src_dir_name,
                                                              const std::string& dest_dir_name)
{
	plugin().copy_internal_files_to_external_storage(src_dir_name, dest_dir_name);
}

int64_t DeviceUtilities::get_available_space(const std::string& path)
{
	return plugin().get_available_space_in_bytes(path);
}

int64_t DeviceUtilities::get_total_space(const std::string& path)
{
	return plugin().get_total_space_in_bytes(path);
}

bool DeviceUtilities::is_enough_space_available(const std::string& path, int64_t bytes_required)
{
	return plugin().is_enough_space_available(path, bytes_required);
}

DeviceUtilities::NetworkType DeviceUtilities::get_current_network_type()
{
	// A std::exception from the plugin or the parsing is reported as Invalid, so callers need no
	// handler of their own for it.
	try {
		return engine::parse_enum(plugin().get_current_network_type(), NetworkType::Invalid);
	} catch (const std::exception&) {
		return NetworkType::Invalid;
	}
}

void DeviceUtilities::simulate_back_button_press() { plugin().simulate_back_button(); }
float DeviceUtilities::get_media_volume_percentage() { return plugin().get_media_volume_percentage(); }

std::string DeviceUtilities::get_preference_store_and_metadata()
{
	return plugin().get_preference_store_and_metadata();
}

std::map<std::string, std::string> DeviceUtilities::get_preference_keys_to_types_map()
{
	std::map<std::string, std::string> types;
	const auto store = MiniJsonExtensions::dictionary_from_json(get_preference_store_and_metadata());
	// Text that does not give a dictionary leads to an empty map, the same result as an empty
	// store.
	if (!store) return types;
	// Keys whose metadata has no type text are left out of the result.
	for (const auto& [key, metadata] : *store)
		if (std::string type = metadata["type"].get_or(std::string()); !type.empty())
			types[key] = std::move(type);
	return types;
}

engine::Vec2 DeviceUtilities::transform_engine_to_device_coordinates(engine::Vec2 point)
{
	// In a window 1080 high, y = 100 becomes 980. Applying the function twice gives the first
	// point back, so it also converts device coordinates to engine ones.
	return {point.x, engine::View::main().window().y - point.y};
}

void DeviceUtilities::show_native_dialog(const std::string& title, const std::string& message,
                                         const std::string& button_positive,
                                         const std::string& button_negative, bool should_negative_be_bold,
                                         std::function<void()> callback_positive,
                                         std::function<void()> callback_negative)
{
	NativeUtilitiesCallbackManager::Instance(); // make sure that the receiver of the result exists
	// The callbacks are stored before the dialog is requested, so that an answer finds them
	// however soon it comes.
	set_native_dialog_callbacks(s_generic_dialog_request_id, std::move(callback_positive),
	                            std::move(callback_negative));
	plugin().show_generic_dialog_activity(s_generic_dialog_request_id, title, message, button_positive,
	                                      button_negative, should_negative_be_bold);
	// The next dialog gets a new id, so dialogs that are open together keep separate callbacks.
	++s_generic_dialog_request_id;
}

void DeviceUtilities::set_native_dialog_callbacks(int32_t request_id, std::function<void()> callback_positive,
                                                  std::function<void()> callback_negative)
{
	// If the id is still waiting for an answer, its old callbacks are replaced.
	s_generic_dialog_request_mapping[request_id] = {std::move(callback_positive),
	                                                std::move(callback_negative)};
}

void DeviceUtilities::invoke_native_dialog_callback(int32_t request_id, bool positive)
{
	// The entry leaves the map before its callback runs. A second answer for the same id then
	// finds nothing, and the callback may itself show a dialog and so change the map. The
	// extracted node keeps the function alive during the call.
	const auto entry = s_generic_dialog_request_mapping.extract(request_id);
	if (!entry) return;
	const auto& callback = positive ? entry.mapped().CallbackPositive : entry.mapped().CallbackNegative;
	// An empty callback is allowed; the request is used up all the same.
	if (callback) callback();
}

} // namespace hadrix
