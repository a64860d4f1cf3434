// What the error display shows and writes. Authored in content/data/ErrorDisplayOptions.json.
#pragma once

#include <string>
#include <vector>

namespace hadrix {

struct ErrorDisplayOptions {
	static constexpr const char* OPTIONS_FILENAME = "ErrorDisplayOptions";

	static ErrorDisplayOptions& Instance(); // loaded on first use
	void load_data();                       // what the file doesn't name stays as it is

	bool TargetEngineLogs = true;
	bool TargetDebugManagerLogs = true;
	bool TargetToolkitExceptions = true;
	float ErrorDismissibleDelay = -1; // seconds; negative: never
	bool PauseEditorOnError = false;  // the program never runs inside an editor
	bool ShowWarnings = false;
	float WarningDismissibleDelay = 1;
	bool PauseEditorOnWarning = false;
	std::vector<std::string> Whitelist; // parts of texts that are harmless
	bool AutoOutputToFile = true;
	bool OutputWarningsToFile = false;
	bool AllowDismissAll = true;
	bool AllowMinimize = true;
	float MinimizedPositionBufferPercent = 0; // part of the screen's height
	bool ShowDuplicateMessages = true;
	bool WordWrapEnabled = true;
	std::string ButtonColor = "#000000A6";
	std::string ErrorBackgroundColor = "#FF0000C7";
	std::string WarningBackgroundColor = "#FFAF00C7";
};

} // namespace hadrix
