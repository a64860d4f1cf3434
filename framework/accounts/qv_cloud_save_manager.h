// Stores and loads save states on the publisher's social API.
#pragma once

#include "engine/core/event.h"
#include "engine/values/value.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace hadrix {

class QVServerRelay;

// The server keeps several states for each player and save type. A state's id is the time at which it was
// stored, in seconds since 1970, so the highest id is the latest. All callers share the header and the
// events; an event may be raised before the call returns.
class QVCloudSaveManager {
public:
	using Header = std::map<std::string, std::vector<int32_t>>; // save ids by save type
	using SecondaryIds = std::optional<engine::ValueMap>;       // ids by the name of their kind

	static constexpr int32_t MAX_HEADER_GET_RETRY_ATTEMPTS = 1;
	static constexpr int32_t MAX_STATE_POST_RETRY_ATTEMPTS = 3;
	static const std::string& DATA_OBFUSCATION_KEY(); // the RC4 key of every stored payload

	// ---- The header lists a player's states. Each request empties it until the reply arrives.
	static void load_header(const std::string& user_id, const SecondaryIds& secondary_user_ids);
	static const Header& get_header() { return s_save_state_header_info; }
	static std::vector<int32_t> get_available_save_states(const std::string& save_type);

	// ---- States. Loading needs a header that lists the type, and is not retried.
	static void load_latest_save_state(const std::string& user_id, const SecondaryIds& secondary_user_ids,
	                                   const std::string& save_type);
	static void load_save_state(const std::string& user_id, const SecondaryIds& secondary_user_ids,
	                            const std::string& save_type, int32_t save_id);
	// Goes through the queue of QVCloudDataHandler, whose events report the final outcome.
	static void post_state(const std::string& user_id, const std::string& save_type,
	                       const std::string& json_data);

	using FailedEvent = engine::Event<const std::string& /*error*/>;
	static inline engine::Event<> OnHeaderInfoLoadSuccessEvent;
	static inline FailedEvent OnHeaderInfoLoadFailedEvent;
	static inline engine::Event<const std::string& /*save type*/, int32_t /*id*/, const std::string& /*data*/>
	    OnSaveStateLoadSuccessEvent;
	static inline FailedEvent OnSaveStateLoadFailedEvent;
	static inline engine::Event<> OnSaveStatePostSuccessEvent;
	static inline FailedEvent OnSaveStatePostFailedEvent; // raised for every failed attempt

private:
	static void on_load_header_finished_listener(QVServerRelay& relay);
	static void on_get_state_finished_listener(QVServerRelay& relay);
	static void on_post_state_finished_listener(QVServerRelay& relay);
	static void parse_header_info(const engine::ValueMap& returned_data);

	static inline Header s_save_state_header_info;
};

} // namespace hadrix
