// Pictures of templates, without a window.
#pragma once

#include <string>

namespace engine {

// Opens a template, lets it settle and draws it; false, with a report, when that fails.
bool save_shot(const std::string& template_name, const std::string& png_path, int width = 720,
               int height = 1280);

} // namespace engine
