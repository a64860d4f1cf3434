// Options that testers set in the game, kept in a file of the QA companion program.
#pragma once

#include "engine/values/value.h"

#include <string>

namespace hadrix {

class QAToolkitGameOptions {
public:
	static constexpr const char* OPTIONS_FILE_NAME = "GameOptions.json";

	// Stores the value and saves the file. Does nothing without the QA companion.
	static void set_option(const std::string& key, engine::Value value);
};

} // namespace hadrix
