// Applies save corrections made by customer support.
#pragma once

#include "engine/core/event.h"

namespace game {

// Placeholder: fetching and applying patches are not implemented.
class CloudPatchHandler {
public:
	static void setup() {}
	static bool IsCustomerSupportTool() { return false; }
	static inline engine::Event<> on_cloud_patch_available_event;
	static void get_new_cloud_data() {}
	static bool IsAdminTool() { return false; }
};

} // namespace game
