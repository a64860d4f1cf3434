/*
 * Answers the game's device calls from the desktop's file system, preferences and input. Each
 * public method first passes its name and arguments to record() and then does its work, so a call
 * that fails later is still recorded. Both storage paths come from folder(), and the copy between
 * them resolves its two ends the same way.
 */
#include "engine/input/input.h"
#include "engine/system/cryptography.h"
#include "engine/system/files.h"
#include "engine/system/preferences.h"
#include "platform/device_utilities/device_utilities.h"
#include "platform/device_utilities/native_dialog.h"
#include "platform/recorder.h"

#include <filesystem>

namespace platform {

namespace {

constexpr const char* PLUGIN = "DeviceUtilities";

std::string json_text(std::string_view text)
{
	std::string json = "\"";
	for (const char& c : text) {
		// Where char is signed, the bytes of UTF-8 beyond ASCII are negative; without the cast
		// they would count as control characters.
		if (uint8_t(c) < ' ') {
			json += "\\u00" + engine::to_hex({&c, 1});
			continue;
		}
		if (c == '"' || c == '\\') json += '\\';
		json += c;
	}
	return json + '"';
}

// Internal and external storage are two folders next to this installation's settings.
class DesktopDeviceUtilities final : public DeviceUtilities {
public:
	std::string get_external_storage_path() override
	{
		record(PLUGIN, "get_external_storage_path");
		return folder("external");
	}
	std::string get_internal_storage_path() override
	{
		record(PLUGIN, "get_internal_storage_path");
		return folder("internal");
	}
	void copy_internal_files_to_external_storage(const std::string& src_dir_name,
	                                             const std::string& dest_dir_name) override
	{
		record(PLUGIN, "copy_internal_files_to_external_storage", {src_dir_name, dest_dir_name});
		using std::filesystem::copy_options;
		// No error_code is passed, so a failure such as a missing source folder throws
		// std::filesystem::filesystem_error. Other files already in the destination stay.
		std::filesystem::copy(
		    folder("internal") + "/" + src_dir_name, folder("external") + "/" + dest_dir_name,
		    copy_options::recursive | copy_options::overwrite_existing | copy_options::skip_symlinks);
	}
	int64_t get_available_space_in_bytes(const std::string& path) override
	{
		record(PLUGIN, "get_available_space_in_bytes", {path});
		return engine::free_space(path);
	}
	int64_t get_total_space_in_bytes(const std::string& path) override
	{
		record(PLUGIN, "get_total_space_in_bytes", {path});
		return engine::total_space(path);
	}
	bool is_enough_space_available(const std::string& path, int64_t bytes_required) override
	{
		record(PLUGIN, "is_enough_space_available", {path, bytes_required});
		// The bound is inclusive: exactly the required number of free bytes is enough.
		return engine::free_space(path) >= bytes_required;
	}
	std::string get_current_network_type() override
	{
		record(PLUGIN, "get_current_network_type");
		return "NonMobile";
	}
	void show_generic_dialog_activity(int32_t request_id, const std::string& title,
	                                  const std::string& message, const std::string& button_positive,
	                                  const std::string& button_negative,
	                                  bool should_negative_be_bold) override
	{
		record(PLUGIN, "show_generic_dialog_activity",
		       {request_id, title, message, button_positive, button_negative, should_negative_be_bold});
		show_native_dialog(
		    {request_id, title, message, button_positive, button_negative, should_negative_be_bold});
	}
	void simulate_back_button() override
	{
		record(PLUGIN, "simulate_back_button");
		// Press and release are sent as a pair, so that Escape is not left down.
		engine::Input::current().key(engine::Key::Escape, /*is_down=*/true);
		engine::Input::current().key(engine::Key::Escape, /*is_down=*/false);
	}
	std::string get_preference_store_and_metadata() override
	{
		record(PLUGIN, "get_preference_store_and_metadata");
		// Indexed by the preference's kind, so the order must match the values of that enum, and a
		// new kind needs an entry here.
		static constexpr const char* TYPES[] = {"int", "float", "string"};
		std::string json;
		// An empty string marks the first entry, which opens the object. An int "a" and a string
		// "b" give {"a":{"type":"int"}, "b":{"type":"string"}}.
		for (const engine::Preference& preference : engine::Preferences::list())
			json += (json.empty() ? "{" : ", ") + json_text(preference.key) + ":{\"type\":\"" +
			        TYPES[int(preference.kind)] + "\"}";
		// Without preferences the loop never opened a brace, so both are written here.
		return json.empty() ? "{}" : json + "}";
	}
	// Always full volume; the player sets the level in the desktop's mixer.
	float get_media_volume_percentage() override
	{
		record(PLUGIN, "get_media_volume_percentage");
		return 100;
	}
	void vibrate() override { record(PLUGIN, "vibrate"); }

private:
	// Creates the folder at each call, so that callers can use the path at once, even on a first
	// run.
	static std::string folder(const char* name)
	{
		const std::string path = engine::data_folder() + "/" + name;
		engine::create_folders(path);
		return path;
	}
};

} // namespace

std::unique_ptr<DeviceUtilities> DeviceUtilities::make_desktop()
{
	return std::make_unique<DesktopDeviceUtilities>();
}

} // namespace platform
