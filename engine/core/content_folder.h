// Locates the folder of authored content.
#pragma once

#include <string>

namespace engine {

// Returns the `content` folder beside the executable or in one of its parent folders. If there is none,
// reports an error and returns an empty string.
const std::string& content_folder();
void set_content_folder(std::string folder); // for tests

} // namespace engine
