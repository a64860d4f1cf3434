// Forwards the native logger's usage error reports to the main thread.
#pragma once

#include "engine/core/event.h"
#include "platform/native_logger/native_logger.h"

namespace hadrix {

class QVNativeLoggerAndroidCallback : public platform::QVNativeLoggerAndroidCallback {
public:
	static inline engine::Event<const std::string& /*json*/> NativeLogicErrorLog;

	void native_logic_error_log_callback(const std::string& native_log_json) override;
};

} // namespace hadrix
