// What the error display shows and writes. Authored in content/data/ErrorDisplayOptions.json.
#pragma once

#include <string>
#include <vector>

namespace hadrix {

struct ErrorDisplayOptions {
	static constexpr const char* OPTIONS_FILENAME = "ErrorDisplayOptions";

	static ErrorDisplayOptions& Instance(); // loaded on first use
	void load_data();                       // options missing from the file keep their values

	bool TargetEngineLogs = true;
	bool TargetDebugManagerLogs = true;
	bool TargetToolkitExceptions = true;
	float ErrorDismissibleDelay = -1; // seconds; negative means never dismissible
	bool PauseEditorOnError = false;  // the program never runs inside an editor
	bool ShowWarnings = false;
	float WarningDismissibleDelay = 1;
	bool PauseEditorOnWarning = false;
	std::vector<std::string> Whitelist; // substrings that mark a message as harmless
	bool AutoOutputToFile = true;
	bool OutputWarningsToFile = false;
	bool AllowDismissAll = true;
	bool AllowMinimize = true;
	float MinimizedPositionBufferPercent = 0; // fraction of the screen height
	bool ShowDuplicateMessages = true;
	bool WordWrapEnabled = true;
	std::string ButtonColor = "#000000A6";
	std::string ErrorBackgroundColor = "#FF0000C7";
	std::string WarningBackgroundColor = "#FFAF00C7";
};

} // namespace hadrix
