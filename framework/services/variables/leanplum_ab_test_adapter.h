// Remote values from the analytics service.
#pragma once

#include "engine/core/routine.h"
#include "framework/services/variables/ab_test_adapter_base.h"

namespace hadrix {

// Polls for new values once a second for the rest of the run, and raises the event once per update.
class LeanplumABTestAdapter : public ABTestAdapterBase {
public:
	static constexpr const char* ADAPTER_NAME = "Leanplum";

	std::string AdapterName() const override { return ADAPTER_NAME; }
	bool HasNewVariableValues() const override;
	// Call before the service starts.
	void init(const engine::ValueMap& defaults, const std::string& user_id) override;
	void set_user_id(const std::string& user_id) override;
	void set_variable_download_network_timeout(int32_t start_seconds, int32_t download_seconds) override;
	void request_new_values_from_server() override;
	engine::ValueMap get_current_variable_values() override;

private:
	static engine::Routine poll_new_values(LeanplumABTestAdapter* adapter);
	bool m_is_data_dirty = false; // new values were announced but not yet read
};

} // namespace hadrix
