// Fetches and applies patches: gifts and save corrections that customer support posts for one player.
#pragma once

#include "engine/core/event.h"
#include "game/base/build_flags.h"
#include "game/base/listening.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/save/save_state_exporter.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace game {

enum class AnimalType : int32_t;
enum class EggType : int32_t;

// A patch is a save body with a message to the player. Integers named after an animal type, an egg type or a
// candy level and doubles named after a currency are grants; every other entry is written into the save.
//
// A patch is granted once, wherever the game is killed: its id is saved together with its grants, and only
// when that save is on disk is a one-byte marker posted over the patch.
class CloudPatchHandler : public StaticListening<CloudPatchHandler> {
public:
	static constexpr const char* SAVE_TYPE = "CloudPatchQuib";
	static constexpr const char* SAVE_KEY_CANDY_LEVEL = "CloudPatchHandler::CandyLevel"; // and the level
	static constexpr const char* SAVE_KEY_MESSAGE_TO_USER = "CloudPatchHandler::MessageToUser";
	static constexpr const char* SAVE_KEY_GRANTED_SAVE_ID = "CloudPatchHandler::GrantedSaveID";

	static bool IsAdminTool() { return BuildFlags::IsAdminTool; }
	static bool IsCustomerSupportTool() { return BuildFlags::IsCustomerSupportTool; }

	static void setup() { add_listeners(); }
	static void add_listeners();
	static void remove_listeners();
	static std::string CloudPatchID(); // the player id

	// ---- Fetching
	static void get_new_cloud_data();                // does nothing before setup()
	static bool parse_data(const std::string& data); // returns whether the payload held a patch
	static void clear_cloud_data();
	static bool IsCloudDataAvailable() { return s_save_values.has_value(); }
	static inline bool IsRequestingHeader = false;

	// ---- The loaded patch
	static const std::vector<AnimalType>& AnimalTypes() { return s_animal_types; }
	static const std::map<int32_t, int32_t>& Candy() { return s_candy; } // counts by level
	static const std::vector<game::CurrencyDelta>& CurrencyDelta() { return s_currency_deltas; }
	static const std::map<EggType, int32_t>& EggTypes() { return s_egg_types; }
	static const std::string& MessageToUser() { return s_message_to_user; }
	static void load();                                // grants the patch and clears it
	static bool IsGranting() { return s_is_granting; } // a save would now hold only part of the patch

	// ---- Posting. Clears the loaded patch; does nothing if an argument is empty.
	static void post(const std::string& user_id, const std::string& serialized_bytes);
	static void reset_pending() { s_pending_id.clear(); }

	static inline engine::Event<> on_cloud_patch_available_event;
	static inline engine::Event<> on_cloud_patch_load_begin_event;
	static inline engine::Event<> on_cloud_patch_load_complete_event;

private:
	static bool take_grant(const std::string& key, int32_t count);
	static bool take_grant(const std::string& key, double amount);
	static void grant();
	static void post_marker_once_saved();

	static void on_header_info_load_success_listener();
	static void on_header_info_load_failed_listener() { IsRequestingHeader = false; }
	static void on_save_state_load_success_listener(const std::string& save_type, int32_t save_id,
	                                                const std::string& data);
	static void on_save_state_load_failed_listener() {} // the next fetch tries again
	static void on_save_state_post_success_listener() { reset_pending(); }
	static void on_save_state_post_failed_listener() { reset_pending(); }

	static inline std::optional<SaveData> s_save_values; // the loaded patch without its grants and message
	static inline int32_t s_save_id = 0;                 // of the loaded patch
	static inline std::vector<AnimalType> s_animal_types;
	static inline std::map<int32_t, int32_t> s_candy;
	static inline std::vector<game::CurrencyDelta> s_currency_deltas;
	static inline std::map<EggType, int32_t> s_egg_types;
	static inline std::string s_message_to_user;
	static inline std::string s_pending_id; // the user id of the post in progress
	static inline bool s_is_granting = false;
	static inline bool s_is_listening = false;
	static inline bool s_is_marker_waiting = false; // for a save to reach the disk
};

} // namespace game
