/*
 * Decodes the text of a cloud state into the bytes of a save body, and copies a parsed body into
 * the save table by table.
 */
#include "game/cloud/cloud_payload.h"

#include "engine/system/cryptography.h"
#include "framework/runtime/diagnostics/error_display.h"
#include "game/save/save_system.h"

#include <stdexcept>

namespace game::CloudPayload {

std::string decode(const std::string& text)
{
	if (std::optional<std::string> bytes = engine::from_base64(text)) return std::move(*bytes);
	// Logged rather than thrown: the caller gets an empty string, which patches and cloud saves
	// both reject as holding no state.
	hadrix::ErrorDisplay::Instance().log_exception(
	    std::make_exception_ptr(std::invalid_argument("A state from the cloud is not Base64 text.")));
	return {};
}

void write_to_save(const SaveData& values)
{
	for (const auto& [key, value] : values.ints) SaveSystem::set_int(key, value);
	for (const auto& [key, value] : values.floats) SaveSystem::set_float(key, value);
	for (const auto& [key, value] : values.doubles) SaveSystem::set_double(key, value);
	for (const auto& [key, value] : values.strings) SaveSystem::set_string(key, value);
}

} // namespace game::CloudPayload
