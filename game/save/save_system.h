// What the game remembers: typed values under text keys, kept in one file. Most code declares its values as
// fields instead, see saved.h.
#pragma once

#include "engine/core/date.h"
#include "engine/core/enum.h"
#include "engine/core/event.h"
#include "engine/core/math.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class SceneObject;
}

namespace game {

struct SaveData;

// The shape of a stored value.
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
	static constexpr Vec3 ZERO{0, 0, 0}, ONE{1, 1, 1};

	// ---- Values. Bool and enumerations are kept as integers. Whole numbers wrap around, and what is no
	// finite number is not stored.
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
	// At least as many bits as asked for; those that were never stored are as the default says.
	static BitArray get_bit_array(std::string_view prefix, int32_t default_size, bool default_value);
	static void set_bit_array(std::string_view prefix, const BitArray& bits);

	// ---- Places. Position and rotation (degrees) are those in the world, the scale is the object's own.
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
	// Put the object there; what isn't stored is taken from the other object.
	static void get_position(std::string_view key, Object* object, const Object* otherwise = nullptr);
	static void get_rotation(std::string_view key, Object* object, const Object* otherwise = nullptr);
	static void get_scale(std::string_view key, Object* object, const Object* otherwise = nullptr);
	static void get_transform(std::string_view key, Object* object, const Object* otherwise = nullptr);

	// ---- Keys. Deleting doesn't count as a change: it reaches the file with the next one.
	static bool has_key(std::string_view key, SaveKeyType type);
	static void delete_key(std::string_view key, SaveKeyType type);
	template<class T> static void delete_key(std::string_view key) { delete_key(key, key_type<T>()); }
	// All that begin so. The places of a key format ("Quest::{0}") are left out first.
	static void delete_matching_keys(std::string_view partial_key);
	// Returns one more than the highest slot id below the limit that has a key after this key base
	// ("Candy::").
	static int32_t count_slots(std::string_view key_base, int32_t limit);
	static void clear_all();
	static void delete_all(); // the files too

	// ---- Moving a value to a new key. Acts only when there is an old one, which then goes.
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

	// ---- The file. A damaged one is set aside and the one before it loaded; without any, a new player
	// begins.
	// A file that cannot be read (permissions, a failing disk) is left as it is, and the load fails.
	static inline engine::Event<> on_save_system_load_started_event;
	static inline engine::Event<> on_save_system_load_finished_event; // loaded or not
	static inline engine::Event<> on_save_system_write_started_event; // time to carry out what is pending
	static bool IsDataModified(); // since the last write; true again when that failed
	static void set_IsDataModified(bool is_modified);
	static bool IsLoadSuccessful(); // nothing is written until a load was
	static void set_IsLoadSuccessful(bool is_successful);

	static bool load_game_state();
	// From the enciphered bytes when there are any. A failed load changes nothing.
	static bool load_game_state(std::string_view file_name, std::string bytes);
	static bool load_seed(const std::string& path);
	// Hands the save to a thread that writes it. The answer is what the cloud may keep, there until the next
	// save; none when there was nothing to write.
	static std::optional<std::string_view> save_game_state();
	static bool save_copy(std::string_view file_name); // for others to send; on the disk when this is true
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

	static inline uint32_t s_version = 1; // grows whenever values may have come, gone or moved
	static inline bool s_is_modified = false, s_is_load_successful = false;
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
	return SaveKeyType(-1); // names nothing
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
