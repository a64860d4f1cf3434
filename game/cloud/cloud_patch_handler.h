// Repairs of a save by the support.
#pragma once

#include "engine/core/event.h"

namespace game {

class CloudPatchHandler {
public:
	static void setup() {}
	static bool IsCustomerSupportTool() { return false; }
	static inline engine::Event<> on_cloud_patch_available_event;
	static void get_new_cloud_data() {}
};

} // namespace game
