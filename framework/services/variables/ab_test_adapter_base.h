// Interface between ABTestManager and the service that provides remote values.
#pragma once

#include "engine/core/event.h"
#include "engine/values/value.h"

#include <string>

namespace hadrix {

class ABTestAdapterBase {
public:
	virtual ~ABTestAdapterBase() = default;
	virtual std::string AdapterName() const { return {}; }
	virtual bool HasNewVariableValues() const { return false; }
	// `defaults` is keyed by "<remote key>~~<type tag>".
	virtual void init(const engine::ValueMap& defaults, const std::string& user_id) = 0;
	virtual void set_user_id(const std::string& user_id) = 0;
	virtual void set_variable_download_network_timeout(int32_t start_seconds, int32_t download_seconds) = 0;
	virtual void request_new_values_from_server() = 0;
	virtual engine::ValueMap get_current_variable_values() = 0; // by remote key

	engine::Event<> OnNewValuesAvailableEvent; // on the main thread
};

} // namespace hadrix
