// Repairs of a save by the support.
#pragma once

namespace game {

class CloudPatchHandler {
public:
	static void setup() {}
	static void get_new_cloud_data() {}
};

} // namespace game
