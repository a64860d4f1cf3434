// Stores and loads save states in the cloud.
#pragma once

#include "engine/core/event.h"

namespace hadrix {

// Placeholder: storing and loading; it never raises an event.
class QVCloudSaveManager {
public:
	static inline engine::Event<> OnSaveStateLoadSuccessEvent;
};

} // namespace hadrix
