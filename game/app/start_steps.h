// What the loading scene and the main scene share on the way to the first screen.
#pragma once

#include "engine/core/function.h"

#include <string>

namespace game {

// "--- Initializing Metrics --- Time: 1.2345 ---", with the seconds since the start.
void log_start(const std::string& step);

// A failure is reported with the step's name, and the way goes on all the same. False then.
bool run_start_step(const std::string& name, const std::function<void()>& step);

} // namespace game
