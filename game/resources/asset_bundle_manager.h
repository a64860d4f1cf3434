// The downloadable content bundles: their ids, their paths, and when a player needs them.
#pragma once

#include "game/enums/asset_bundle_type.h"

#include <string>
#include <string_view>
#include <vector>

namespace game {

class AssetBundleManager {
public:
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

	// ---- Unlocking
	static void setup(); // takes the levels from the remote variables
	static bool is_ready_for_download(Type type);
	static void set_player_level_requirement(Type type, int32_t level); // a negative one is ignored
	static void set_player_level_requirement(const Types& types, int32_t level);

	// Hook set by the habitat manager. While it is null, no habitat counts as acquired.
	static inline bool (*s_is_habitat_acquired_or_full)(int32_t index) = nullptr;

	// ---- Availability and downloads
	static bool is_available_on_disk(Type type);
	static bool is_available_on_disk(Type type, std::string_view asset_path)
	{
		return is_valid(type, asset_path) && is_available_on_disk(type);
	}
	static bool is_available_on_disk(const Types& types); // true if all are on disk; false for an empty list

	static Types get_missing_asset_bundles();               // only bundles the player already needs
	static float get_download_progress(Type type);          // 0 while it is not being fetched
	static float get_download_progress(const Types& types); // combined progress
	static void force_download_asset_bundles(const Types& types);

	// Hooks of a manager that uses bundle content and tracks whether it is waiting for a bundle.
	struct User {
		bool (*is_waiting)();
		void (*check_asset_bundles)();
	};
	enum UserIndex { Animals, AnimalGacha, Eggs, Festivals, Habitats, Tournaments, NUM_USERS };
	static inline User s_users[NUM_USERS]; // asked in this order
	static bool IsWaitingForAssetBundle();
	static void check_asset_bundles(); // also runs whenever a habitat is acquired
};

} // namespace game
