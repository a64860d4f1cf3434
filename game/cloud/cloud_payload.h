// What cloud saves and support patches share: a save body as Base64 text.
#pragma once

#include "game/save/save_state_exporter.h"

#include <optional>
#include <string>

namespace game::CloudPayload {

// Returns the body's bytes. Text that is not Base64 is reported and gives no bytes.
std::string decode(const std::string& text);
// Writes every value into the save, overwriting only the keys that `values` has.
void write_to_save(const SaveData& values);

} // namespace game::CloudPayload
