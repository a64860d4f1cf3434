// Access to the QA companion program: its availability, folder and feature switches.
#pragma once

#include "engine/values/value.h"
#include "framework/runtime/lifecycle/singleton.h"

#include <string>

namespace hadrix {

class QAToolkit : public Singleton<QAToolkit> {
public:
	static constexpr const char* SYSTEM_IDENTIFIER = "QAToolkit";
	static constexpr const char* SETTINGS_FILE_NAME = "QAToolkit.settings";

	void initialize(); // later calls do nothing
	bool IsInitialized() const { return m_is_initialized; }
	bool IsAvailable() const { return !m_path.empty(); }
	const std::string& QAToolkitPath() const { return m_path; } // empty if unavailable
	bool is_qatoolkit_system_enabled(const std::string& switch_name) const;
	void log(const std::string& message) const;

private:
	bool m_is_initialized = false;
	std::string m_path;
	engine::ValueMap m_settings;
};

} // namespace hadrix
