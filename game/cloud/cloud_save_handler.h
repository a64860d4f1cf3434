// Saves in the cloud.
#pragma once

#include "engine/core/event.h"

#include <string>

namespace game {

// Placeholder: uploading and restoring cloud saves are not implemented.
class CloudSaveHandler {
public:
	static void setup() {}
	static bool IsAvailable() { return false; }
	static void post(const std::string& /*bytes*/, bool /*force*/) {}
	static inline engine::Event<> on_cloud_save_available_event;
	static inline engine::Event<> on_cloud_save_load_begin_event;
	static inline engine::Event<> on_cloud_save_load_complete_event;
	static bool IsAppVersionCurrent() { return true; }
	static std::string CloudDataTournamentID() { return {}; }
};

} // namespace game
