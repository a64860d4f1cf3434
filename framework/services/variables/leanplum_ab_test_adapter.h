// Remote values from the analytics service.
#pragma once

#include "engine/core/routine.h"
#include "framework/services/variables/ab_test_adapter_base.h"

namespace hadrix {

// Looks once a second, for the rest of the program, whether there are new values, and tells once of each.
class LeanplumABTestAdapter : public ABTestAdapterBase {
public:
	static constexpr const char* ADAPTER_NAME = "Leanplum";

	std::string AdapterName() const override { return ADAPTER_NAME; }
	bool HasNewVariableValues() const override;
	void init(const engine::ValueMap& defaults,
	          const std::string& user_id) override; // before the service starts
	void set_user_id(const std::string& user_id) override;
	void set_variable_download_network_timeout(int32_t start_seconds, int32_t download_seconds) override;
	void request_new_values_from_server() override;
	engine::ValueMap get_current_variable_values() override;

private:
	static engine::Routine poll_new_values(LeanplumABTestAdapter* adapter);
	bool m_is_data_dirty = false; // announced and not yet taken
};

} // namespace hadrix
