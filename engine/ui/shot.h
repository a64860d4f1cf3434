// Takes screenshots of templates, without a window.
#pragma once

#include <string>

namespace engine {

// Instantiates a template, lets it settle and saves a PNG. Reports the problem and returns false on failure.
bool save_shot(const std::string& template_name, const std::string& png_path, int width = 720,
               int height = 1280);

} // namespace engine
