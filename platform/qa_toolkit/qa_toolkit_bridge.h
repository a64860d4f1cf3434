// The testers' companion program, which switches things on for them.
#pragma once

#include "platform/plugin.h"

#include <string>

namespace platform {

class QAToolkitBridge : public Plugin<QAToolkitBridge> {
public:
	static std::unique_ptr<QAToolkitBridge> make_desktop();

	virtual bool is_available() = 0;
	virtual std::string get_path() = 0; // its folder; empty when there is none
};

} // namespace platform
