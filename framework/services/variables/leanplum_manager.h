// Starts the analytics service, with what was known of the player until then.
#pragma once

#include "engine/core/value.h"
#include "framework/runtime/lifecycle/singleton.h"

#include <optional>
#include <string>

namespace hadrix {

class LeanplumManager : public Singleton<LeanplumManager> {
public:
	// Once. The first user id that was set counts. Without an advertiser id the device's own id is used.
	void initialize(const std::string& advertiser_id, const std::string& user_id,
	                const engine::ValueMap& attributes = {});
	bool IsInitialized() const { return m_is_initialized; } // not whether the service has finished its start
	const std::string& CurrentUserID() const { return m_current_user_id; }

	void set_user_id(const std::string& user_id);
	void set_user_attributes(const engine::ValueMap& attributes);
	// Ignored before the start.
	void advance_to_state(const std::string& state_name, const std::string& info,
	                      const std::optional<engine::ValueMap>& parameters) const;
	void set_pause_state(bool is_paused) const;

private:
	engine::ValueMap m_initial_user_attributes;
	bool m_is_initialized = false;
	std::string m_current_user_id;
};

} // namespace hadrix
