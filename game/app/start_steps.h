// Start-up helpers shared by the loading scene and the main scene.
#pragma once

#include "engine/core/function.h"

#include <string>

namespace game {

// Logs "--- Initializing Metrics --- Time: 1.2345 ---"; the time is in seconds since launch.
void log_start(const std::string& step);

// Runs one start-up step. If it fails, reports that under `name` and returns false, so start-up can continue.
bool run_start_step(const std::string& name, const std::function<void()>& step);

} // namespace game
