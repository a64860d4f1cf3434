// Plugin interface of the QA companion program, which enables features for testers.
#pragma once

#include "platform/plugin.h"

#include <string>

namespace platform {

class QAToolkitBridge : public Plugin<QAToolkitBridge> {
public:
	static std::unique_ptr<QAToolkitBridge> make_desktop();

	virtual bool is_available() = 0;
	virtual std::string get_path() = 0; // the toolkit's folder; empty if it is unavailable
};

} // namespace platform
