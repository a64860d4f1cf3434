// The downloadable content bundles: their ids, their paths, and when a player needs them.
#pragma once

#include "game/base/listening.h"
#include "game/enums/asset_bundle_type.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class AssetBundle;
}

namespace game {

// Decides what to download and when; hadrix::DownloadManager does the downloading.
class AssetBundleManager : public StaticListening<AssetBundleManager> {
public:
	static constexpr int32_t RETRY_COUNT = 3; // of each chunk
	using Type = AssetBundleType;
	using Types = std::vector<AssetBundleType>;
	struct Bundle {
		Type type;
		const char* id;
		const char* path;
		int32_t habitat_index; // habitat of the active lineage that unlocks it; -1: unlocked by player level
	};
	// In the order in which they are considered.
	static constexpr Bundle BUNDLES[] = {
	    {Type::Animals_00, "animals_00", "Assets/DLC/WorldObjects/Animals", 2},
	    {Type::Animals_01, "animals_01", "Assets/DLC/WorldObjects/Animals", 5},
	    {Type::Animals_02, "animals_02", "Assets/DLC/WorldObjects/Animals", 10},
	    {Type::Festivals_00, "festivals_00", "Assets/DLC/Textures/Festivals", -1},
	    {Type::Habitats_00, "habitats_00", "Assets/DLC/WorldObjects/Habitats", 2},
	    {Type::Habitats_01, "habitats_01", "Assets/DLC/WorldObjects/Habitats", 5},
	    {Type::Habitats_02, "habitats_02", "Assets/DLC/WorldObjects/Habitats", 10},
	    {Type::ProductPack_00, "product_pack_00", "Assets/DLC/Textures/Products", -1},
	};
	static const Bundle* find(Type type); // null for Invalid
	// The first bundle whose path is a prefix of `path`.
	static Type get_asset_bundle_type(std::string_view path);
	static bool is_valid(Type type, std::string_view asset_path)
	{
		return type != Type::Invalid && !asset_path.empty();
	}

	// Takes the levels from the remote variables, fills the cache, and starts the download manager.
	static void setup();

	// ---- Unlocking
	static bool is_ready_for_download(Type type);
	static void set_player_level_requirement(Type type, int32_t level); // a negative one is ignored
	static void set_player_level_requirement(const Types& types, int32_t level);

	// Hook set by the habitat manager. While it is null, no habitat counts as acquired.
	static inline bool (*s_is_habitat_acquired_or_full)(int32_t index) = nullptr;

	// ---- Availability and downloads
	static bool is_in_manifest(Type type);
	static bool is_available_on_disk(Type type);
	static bool is_available_on_disk(Type type, std::string_view asset_path)
	{
		return is_valid(type, asset_path) && is_available_on_disk(type);
	}
	static bool is_available_on_disk(const Types& types); // true if all are on disk; false for an empty list

	static Types get_missing_asset_bundles();  // those that are outdated, or unlocked and not on disk
	static void auto_download_asset_bundles(); // downloads the missing ones, if there is a connection
	// Downloads a bundle anew, locked or not. After a failure it first waits for a fresh manifest. Asking
	// again for a bundle that waits does nothing, because the resource loader asks whenever it misses one.
	static void force_download_asset_bundle(Type type);
	// For the player's taps: also repeats a failed check for the manifest that a bundle waits for. The list
	// is a copy, because listeners may change the caller's.
	static void force_download_asset_bundles(Types types);
	static float get_download_progress(Type type);          // above 0 exactly while it is queued or active
	static float get_download_progress(const Types& types); // the mean
	static bool
	is_fetching(const Types& types); // any of them is downloading, or waits for a manifest on its way

	// ---- Loading and deleting
	static void load_cached_bundles(); // asynchronously; later calls do nothing
	// Loads the bundle if necessary. Returns null, and forces its download, if it is not on disk.
	static std::shared_ptr<engine::AssetBundle> get_asset_bundle(Type type);
	static void delete_asset_bundle(Type type);

	// Hooks of a manager that uses bundle content and tracks whether it is waiting for a bundle.
	struct User {
		bool (*is_waiting)();
		void (*check_asset_bundles)();
	};
	enum UserIndex { Animals, AnimalGacha, Eggs, Festivals, Habitats, Tournaments, NUM_USERS };
	static inline User s_users[NUM_USERS]; // asked in this order
	static bool IsWaitingForAssetBundle();
	static void check_asset_bundles(); // also runs whenever a habitat is acquired

private:
	static void add_listeners();
	static bool is_any_pending(const Types& types);
	static void remove_pending(const std::string& id);
	static void on_bundle_failed_listener(const std::string& id);
	static void on_new_manifest_downloaded_listener();
	static void download_again(Type type, bool auto_load);

	static inline Types s_pending_asset_bundle_types; // forced downloads that wait for a fresh manifest
	static inline bool s_is_cache_loaded = false;
};

} // namespace game
