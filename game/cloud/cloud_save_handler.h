// The copy of the player's save in the cloud: fetching it, comparing it with the device's, and restoring it.
#pragma once

#include "engine/core/event.h"
#include "engine/values/date.h"
#include "game/base/listening.h"
#include "game/save/save_state_exporter.h"

#include <optional>
#include <string>

namespace game {

enum class CurrencyType : int32_t;

// The feature is switched off: the game uploads nothing, and fetches only after a Facebook login.
class CloudSaveHandler : public StaticListening<CloudSaveHandler> {
public:
	static constexpr const char* SAVE_TYPE = "CloudSaveQuib";
	static constexpr const char* SAVE_KEY_LAST_POSTED_PLAYER_ID = "CloudSaveHandler::LastPostedPlayerID";

	static void setup();
	static void add_listeners();
	static void remove_listeners() { stop_listening(); }
	static bool IsAvailable() { return false; }
	static std::string PlayerID();

	// ---- Fetching
	static void get_new_cloud_data() {}
	// Reads a payload into the pending copy and its summary. Returns whether the copy may be offered. A copy
	// from a newer app version or from another tournament returns false but stays pending.
	static bool parse_data(const std::string& data);
	static void clear_cloud_data(); // keeps CloudDataTournamentID
	static bool IsPendingData() { return s_cloud_data.has_value(); }
	static inline bool IsHeaderUsable = false; // the last header listed a copy
	static inline bool IsRequestingHeader = false;

	// ---- The summary of the pending copy
	static inline engine::Date CloudDataSaveDate; // UTC
	static inline double CloudDataSecondsInGame = 0;
	static inline double CloudDataCurrencySoft = 0; // total ever acquired
	static inline int32_t CloudDataNumAnimals = 0;
	static inline int32_t CloudDataPlayerLevel = 0;
	static inline double CloudDataPlayerXP = 0; // total ever acquired
	static inline std::string CloudDataTournamentID;
	static inline float CloudDataVersion = 0; // of the app that wrote the copy
	static double get_cloud_currency_soft(CurrencyType type);
	static bool IsAppVersionCurrent(); // false if a newer version of the app wrote the copy

	// ---- Restoring. Replaces the whole save and pauses the game, which must then be started again.
	static void load();

	// ---- Uploading
	static void post(const std::string& /*bytes*/, bool /*force*/) {}
	static bool IsAutoPostActive(); // true if an upload would overwrite no progress
	static bool IsPendingPost() { return !s_pending_id.empty(); }
	static void reset_pending() { s_pending_id.clear(); }
	static std::string LastPostedPlayerID();
	static void set_LastPostedPlayerID(const std::string& id);
	static inline bool IsAutoPostSafe = false; // the cloud's state is known and this version can read it

	static inline engine::Event<> on_cloud_save_available_event;
	static inline engine::Event<> on_cloud_save_load_begin_event;
	static inline engine::Event<> on_cloud_save_load_complete_event;

private:
	static void on_login_complete_listener();
	static void on_header_info_load_success_listener();
	static void on_header_info_load_failed_listener();
	static void on_save_state_load_success_listener(const std::string& save_type, int32_t save_id,
	                                                const std::string& data);
	static void on_save_state_load_failed_listener() { IsAutoPostSafe = false; }
	static void on_save_state_post_success_listener();
	static void on_save_state_post_failed_listener() { reset_pending(); }

	static inline std::optional<SaveData> s_cloud_data;
	static inline std::string s_pending_id;     // the player id of the upload in progress
	static inline std::string s_last_post_data; // the body of the last upload
};

} // namespace game
