// Device services: storage folders, disk space, network type, volume and native dialogs.
#pragma once

#include "engine/core/function.h"
#include "engine/values/enum.h"
#include "engine/values/math.h"

#include <cstdint>
#include <map>
#include <string>

namespace hadrix {

class DeviceUtilities {
public:
	CLASS_ENUM(NetworkType, Mobile = 0, NonMobile = 1, Invalid = 2)
	struct ScreenSafeAreaBounds {
		float Top = 0;
		float Bottom = 0;
		float Left = 0;
		float Right = 0;
		std::string text() const;
	};

	static std::string get_external_storage_path();
	static std::string get_internal_storage_path();
	static void copy_internal_files_to_external_storage(const std::string& src_dir_name,
	                                                    const std::string& dest_dir_name);
	static int64_t get_available_space(const std::string& path); // bytes
	static int64_t get_total_space(const std::string& path);
	static bool is_enough_space_available(const std::string& path, int64_t bytes_required);
	static NetworkType get_current_network_type(); // Invalid if the type is unknown
	static void simulate_back_button_press();
	static float get_media_volume_percentage();
	static std::string get_preference_store_and_metadata();
	static std::map<std::string, std::string> get_preference_keys_to_types_map();
	static ScreenSafeAreaBounds ScreenSafeArea() { return {}; } // desktop screens have no cutouts
	static engine::Vec2 transform_engine_to_device_coordinates(engine::Vec2 point); // flips the y axis

	// Shows a native dialog. An empty button_negative gives a single button. The callback runs in a later
	// frame.
	static void show_native_dialog(const std::string& title, const std::string& message,
	                               const std::string& button_positive, const std::string& button_negative,
	                               bool should_negative_be_bold, std::function<void()> callback_positive,
	                               std::function<void()> callback_negative);
	static void set_native_dialog_callbacks(int32_t request_id, std::function<void()> callback_positive,
	                                        std::function<void()> callback_negative);
	// Runs the request's callback, at most once per request id.
	static void invoke_native_dialog_callback(int32_t request_id, bool positive);

private:
	struct GenericDialogCallback {
		std::function<void()> CallbackPositive;
		std::function<void()> CallbackNegative;
	};
	static inline int32_t s_generic_dialog_request_id = 0;
	static inline std::map<int32_t, GenericDialogCallback> s_generic_dialog_request_mapping;
};

} // namespace hadrix
