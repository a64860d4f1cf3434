// Deletes all stored preferences.
#pragma once

#include "engine/core/log.h"
#include "engine/system/preferences.h"

namespace hadrix {

class PreferenceStoreHelper {
public:
	static void delete_preference_store()
	{
		engine::log_message("PreferenceStore deleted");
		engine::Preferences::clear();
	}
};

} // namespace hadrix
