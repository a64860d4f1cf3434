// Where the authored files stand.
#pragma once

#include <string>

namespace engine {

// The folder `content`, beside the program or in a folder above it. Without one this is reported, and empty.
const std::string& content_folder();
void set_content_folder(std::string folder); // for tests

} // namespace engine
