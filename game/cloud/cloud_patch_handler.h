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
	static void get_new_cloud_data(); // does nothing before setup()
	// Takes over the payload's patch and returns true. If it holds no patch, returns false and keeps the
	// loaded one.
	static bool parse_data(const std::string& data, int32_t save_id = 0);
	static void clear_cloud_data(); // also drops the patch that waits
	static bool IsCloudDataAvailable() { return s_patch.save_values.has_value(); }
	static inline bool IsRequestingHeader = false;

	// ---- The loaded patch
	static const std::vector<AnimalType>& AnimalTypes() { return s_patch.animal_types; }
	static const std::map<int32_t, int32_t>& Candy() { return s_patch.candy; } // counts by level
	static const std::vector<game::CurrencyDelta>& CurrencyDelta() { return s_patch.currency_deltas; }
	static const std::map<EggType, int32_t>& EggTypes() { return s_patch.egg_types; }
	static const std::string& MessageToUser() { return s_patch.message_to_user; }
	// To be called before the patch is shown. From now on a newer one waits until this one is granted, and
	// treats take the place of each animal that the player owns already.
	static void keep_until_granted();
	static void load(); // grants the patch, and makes the waiting one the loaded one
	static bool IsGranting() { return s_is_granting; } // a save would now hold only part of the patch

	// ---- Posting. Clears the loaded patch; does nothing if an argument is empty.
	static void post(const std::string& user_id, const std::string& serialized_bytes);
	static void reset_pending() { s_pending_id.clear(); }

	static inline engine::Event<> on_cloud_patch_available_event;
	static inline engine::Event<> on_cloud_patch_load_begin_event;
	static inline engine::Event<> on_cloud_patch_load_complete_event;

private:
	struct Patch {
		bool take_grant(const std::string& key, int32_t count);
		bool take_grant(const std::string& key, double amount);
		void replace_owned_animals();

		std::optional<SaveData> save_values; // what is no grant and no message; nullopt if there is no patch
		int32_t save_id = 0;
		std::vector<AnimalType> animal_types;
		std::map<int32_t, int32_t> candy;
		std::vector<game::CurrencyDelta> currency_deltas;
		std::map<EggType, int32_t> egg_types;
		std::string message_to_user;
	};
	static Patch parse(const std::string& data);
	static void grant();
	static void write_save_values();
	static void post_marker_once_saved();

	static void on_header_info_load_success_listener();
	static void on_header_info_load_failed_listener() { IsRequestingHeader = false; }
	static void on_save_state_load_success_listener(const std::string& save_type, int32_t save_id,
	                                                const std::string& data);
	static void on_save_state_load_failed_listener() {} // the next fetch tries again
	static void on_save_state_post_success_listener() { reset_pending(); }
	static void on_save_state_post_failed_listener() { reset_pending(); }

	static Patch s_patch;
	static Patch s_next_patch; // waits for the loaded one to be granted
	static inline bool s_is_kept = false;
	static inline std::string s_pending_id; // the user id of the post in progress
	static inline bool s_is_granting = false;
	static inline bool s_is_listening = false;
	// Of the granted patch whose marker waits for a save to reach the disk.
	static inline std::optional<int32_t> s_marker_save_id;
};

} // namespace game
