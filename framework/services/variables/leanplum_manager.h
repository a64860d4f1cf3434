// Starts the analytics service with the user id and attributes collected so far.
#pragma once

#include "engine/values/value.h"
#include "framework/runtime/lifecycle/singleton.h"

#include <optional>
#include <string>

namespace hadrix {

class LeanplumManager : public Singleton<LeanplumManager> {
public:
	// Later calls do nothing. A user id that was set earlier takes precedence. An empty advertiser_id falls
	// back to the device id.
	void initialize(const std::string& advertiser_id, const std::string& user_id,
	                const engine::ValueMap& attributes = {});
	// True after initialize(), even if the service is still starting.
	bool IsInitialized() const { return m_is_initialized; }
	const std::string& CurrentUserID() const { return m_current_user_id; }

	void set_user_id(const std::string& user_id);
	void set_user_attributes(const engine::ValueMap& attributes);
	// These do nothing before initialize().
	void advance_to_state(const std::string& state_name, const std::string& info,
	                      const std::optional<engine::ValueMap>& parameters) const;
	void set_pause_state(bool is_paused) const;

private:
	engine::ValueMap m_initial_user_attributes;
	bool m_is_initialized = false;
	std::string m_current_user_id;
};

} // namespace hadrix
