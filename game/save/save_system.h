// The save: typed values under string keys, kept in one file. Most code uses Saved<T> fields (saved.h)
// instead of calling this class.
#pragma once

#include "engine/core/event.h"
#include "engine/values/date.h"
#include "engine/values/enum.h"
#include "engine/values/math.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class SceneObject;
}

namespace game {

struct SaveData;

// The type of a stored value.
ENUM(SaveKeyType, BitArray = 0, Bool = 1, Double = 2, Enum = 3, Float = 4, Int = 5, Position = 6,
     Rotation = 7, Scale = 8, String = 9, Transform = 10, Vector3 = 11)
// How a value moves from an old key to a new one.
ENUM(SavePatchType, CopyOld = 0, Addative = 1, Max = 2, Min = 3, And = 4, Or = 5)

// Keys are ASCII: the owning class's name, two colons and the value's name ("Main::Session"). An empty key
// reads as the default and is never written. Loads by itself when it is first used. Main thread only.
class SaveSystem {
public:
	using Vec3 = engine::Vec3;
	using Object = engine::SceneObject;
	using BitArray = std::vector<bool>;
	static constexpr const char* SAVE_FILE_NAME_DEFAULT = "QuibSave";
	static constexpr const char* SAVE_FILE_NAME_SEED = "QuibSeed"; // for developers: loaded instead
	static constexpr Vec3 ZERO{0, 0, 0};
	static constexpr Vec3 ONE{1, 1, 1};

	// ---- Values. Bools and enums are stored as integers. Integer increments wrap around; NaN and infinity
	// are not stored.
	static int32_t get_int(std::string_view key, int32_t otherwise = 0);
	static void set_int(std::string_view key, int32_t value);
	static void increment_int(std::string_view key, int32_t delta);
	static bool get_bool(std::string_view key, bool otherwise = false)
	{
		return get_int(key, otherwise) != 0;
	}
	static void set_bool(std::string_view key, bool value) { set_int(key, value); }
	template<class E> static E get_enum(std::string_view key, E otherwise)
	{
		return E(get_int(key, int32_t(otherwise)));
	}
	template<class E> static void set_enum(std::string_view key, E value) { set_int(key, int32_t(value)); }
	static float get_float(std::string_view key, float otherwise = 0);
	static void set_float(std::string_view key, float value);
	static void increment_float(std::string_view key, float delta);
	static double get_double(std::string_view key, double otherwise = 0);
	static void set_double(std::string_view key, double value);
	static void increment_double(std::string_view key, double delta);
	static std::string get_string(std::string_view key, std::string_view otherwise = {}); // UTF-8
	static void set_string(std::string_view key, std::string_view value);
	static engine::Date get_date(std::string_view key, engine::Date otherwise = {});
	static void set_date(std::string_view key, engine::Date value);
	static engine::TimeSpan get_time_span(std::string_view key, engine::TimeSpan otherwise = {});
	static void set_time_span(std::string_view key, engine::TimeSpan value);
	// Returns at least `default_size` bits; bits that were never stored are `default_value`.
	static BitArray get_bit_array(std::string_view prefix, int32_t default_size, bool default_value);
	static void set_bit_array(std::string_view prefix, const BitArray& bits);

	// ---- Transforms. Position and rotation (degrees) are in world space; scale is local.
	static Vec3 get_vector3(std::string_view key, Vec3 otherwise = ZERO);
	static void set_vector3(std::string_view key, Vec3 value);
	static Vec3 get_position(std::string_view key, Vec3 otherwise = ZERO);
	static Vec3 get_rotation(std::string_view key, Vec3 otherwise = ZERO);
	static Vec3 get_scale(std::string_view key, Vec3 otherwise = ONE);
	static void set_position(std::string_view key, Vec3 value);
	static void set_rotation(std::string_view key, Vec3 value);
	static void set_scale(std::string_view key, Vec3 value);
	static void set_position(std::string_view key, const Object* object);
	static void set_rotation(std::string_view key, const Object* object);
	static void set_scale(std::string_view key, const Object* object);
	static void set_transform(std::string_view key, const Object* object);
	// These apply the stored value to `object`, falling back to the value of `otherwise`.
	static void get_position(std::string_view key, Object* object, const Object* otherwise = nullptr);
	static void get_rotation(std::string_view key, Object* object, const Object* otherwise = nullptr);
	static void get_scale(std::string_view key, Object* object, const Object* otherwise = nullptr);
	static void get_transform(std::string_view key, Object* object, const Object* otherwise = nullptr);

	// ---- Keys. Deleting does not mark the data as modified; it reaches the file with the next change.
	static bool has_key(std::string_view key, SaveKeyType type);
	static void delete_key(std::string_view key, SaveKeyType type);
	template<class T> static void delete_key(std::string_view key) { delete_key(key, key_type<T>()); }
	// Deletes every key with this prefix. Format placeholders, as in "Quest::{0}", are stripped first.
	static void delete_matching_keys(std::string_view partial_key);
	// Returns one more than the highest slot id below the limit that has a key after this key base
	// ("Candy::").
	static int32_t count_slots(std::string_view key_base, int32_t limit);
	static void clear_all();
	static void delete_all(); // also deletes the save files

	// ---- Key migration. If the old key exists, its value is moved to the new key and the old key is
	// deleted.
	static void patch_int(std::string_view old_key, std::string_view new_key, SavePatchType type);
	static void patch_float(std::string_view old_key, std::string_view new_key, SavePatchType type);
	static void patch_double(std::string_view old_key, std::string_view new_key, SavePatchType type);
	static void patch_bool(std::string_view old_key, std::string_view new_key, SavePatchType type);
	static void patch_enum(std::string_view old_key, std::string_view new_key, SavePatchType type)
	{
		patch_int(old_key, new_key, type);
	}
	static void patch_string(std::string_view old_key, std::string_view new_key, SavePatchType type);
	template<class T>
	static void patch_key(std::string_view old_key, std::string_view new_key, SaveKeyType key_type,
	                      SavePatchType type);

	// ---- The file. A corrupt file is set aside and the previous save is loaded; with neither, a new game
	// starts. A file that cannot be read (permissions, a failing disk) is left as it is, and the load fails.
	static inline engine::Event<> on_save_system_load_started_event;
	static inline engine::Event<> on_save_system_load_finished_event; // also raised on failure
	static inline engine::Event<> on_save_system_write_started_event; // listeners flush pending changes
	static bool IsDataModified(); // since the last write; true again when that failed
	static void set_IsDataModified(bool is_modified);
	static bool IsLoadSuccessful(); // nothing is written until a load has succeeded
	static void set_IsLoadSuccessful(bool is_successful);

	static bool load_game_state();
	// Loads from the encrypted `bytes`, or from the file if they are empty. A failed load changes nothing.
	static bool load_game_state(std::string_view file_name, std::string bytes);
	static bool load_seed(const std::string& path);
	// Passes the save to the writer thread. Returns the bytes for the cloud save, valid until the next save,
	// or nullopt if there was nothing to write.
	static std::optional<std::string_view> save_game_state();
	static bool save_copy(std::string_view file_name); // returns true if engine::DiskQueue will write it
	static bool finish_writing(); // on pause and quit: waits for the disk; false when the write failed

private:
	friend class SavedValue;
	template<class T> static constexpr SaveKeyType key_type();
	template<class S> static S* find(std::string_view key); // integer, float, double or text
	template<class S, class V> static void store(S* place, std::string_view key, const V& value);
	template<class S> static void patch(std::string_view old_key, std::string_view new_key, SavePatchType);
	static SaveData& data();
	static bool accept(std::optional<SaveData> loaded);
	static std::optional<SaveData> load_newest(std::string_view file_name);

	// Saved<T> caches a pointer into the store until one of these counters changes. The first counts changes
	// of the whole store; the others count added and deleted keys, by the key's hash.
	static uint32_t& version_of(std::string_view key);
	static inline uint32_t s_version = 1;
	static inline bool s_is_modified = false;
	static inline bool s_is_load_successful = false;
};

template<class T> constexpr SaveKeyType SaveSystem::key_type()
{
	if constexpr (std::is_same_v<T, bool>) return SaveKeyType::Bool;
	if constexpr (std::is_same_v<T, double>) return SaveKeyType::Double;
	if constexpr (std::is_enum_v<T>) return SaveKeyType::Enum;
	if constexpr (std::is_same_v<T, float>) return SaveKeyType::Float;
	if constexpr (std::is_same_v<T, int32_t>) return SaveKeyType::Int;
	if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, engine::Date> ||
	              std::is_same_v<T, engine::TimeSpan>)
		return SaveKeyType::String;
	if constexpr (std::is_same_v<T, Object>) return SaveKeyType::Transform;
	if constexpr (std::is_same_v<T, Vec3>) return SaveKeyType::Vector3;
	return SaveKeyType(-1); // not a storable type
}

template<class T>
void SaveSystem::patch_key(std::string_view old_key, std::string_view new_key, SaveKeyType key_type,
                           SavePatchType type)
{
	if (!has_key(old_key, key_type) || new_key.empty() || new_key == old_key) return;
	if constexpr (std::is_same_v<T, int32_t>) patch_int(old_key, new_key, type);
	if constexpr (std::is_same_v<T, float>) patch_float(old_key, new_key, type);
	if constexpr (std::is_same_v<T, double>) patch_double(old_key, new_key, type);
	if constexpr (std::is_same_v<T, bool>) patch_bool(old_key, new_key, type);
	if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, engine::Date>)
		set_string(new_key, get_string(old_key)), delete_key(old_key, key_type);
	if constexpr (std::is_same_v<T, Vec3>)
		set_vector3(new_key, get_vector3(old_key)), delete_key(old_key, key_type);
}

} // namespace game
