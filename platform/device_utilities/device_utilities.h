// Folders, space, network, volume and native dialogs of the device.
#pragma once

#include "platform/plugin.h"

#include <cstdint>
#include <string>

namespace platform {

class DeviceUtilities : public Plugin<DeviceUtilities> {
public:
	static std::unique_ptr<DeviceUtilities> make_desktop();

	virtual std::string get_external_storage_path() = 0;
	virtual std::string get_internal_storage_path() = 0;
	virtual void copy_internal_files_to_external_storage(const std::string& src_dir_name,
	                                                     const std::string& dest_dir_name) = 0;
	virtual int64_t get_available_space_in_bytes(const std::string& path) = 0;
	virtual int64_t get_total_space_in_bytes(const std::string& path) = 0;
	virtual bool is_enough_space_available(const std::string& path, int64_t bytes_required) = 0;
	virtual std::string get_current_network_type() = 0; // "Mobile", "NonMobile" or "Invalid"
	// An empty button_negative gives a single button. The result arrives later on the main thread, as a
	// native message that carries the request id: see native_messages.h.
	virtual void show_generic_dialog_activity(int32_t request_id, const std::string& title,
	                                          const std::string& message, const std::string& button_positive,
	                                          const std::string& button_negative,
	                                          bool should_negative_be_bold) = 0;
	virtual void simulate_back_button() = 0;
	virtual std::string get_preference_store_and_metadata() = 0; // JSON: {"key":{"type":"int"}}
	virtual float get_media_volume_percentage() = 0;
	virtual void vibrate() = 0;
};

} // namespace platform
