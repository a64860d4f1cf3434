/*
 * Holds the saved values in memory, in one map for each stored type, and moves them between there
 * and the save file. The first call of data() sets the key and loads the file; getters and setters
 * then go through find() and store(), which marks the data as modified. save_game_state()
 * serialises the maps and leaves the file to SaveWriter, whose failures come back through
 * IsDataModified(). Larger values, such as vectors, transforms and bit arrays, are spread over
 * several keys with fixed endings. version_of() and s_version record when pointers from find() may
 * have become stale.
 */
#include "game/save/save_system.h"

#include "engine/core/log.h"
#include "engine/objects/scene_object.h"
#include "engine/system/files.h"
#include "framework/runtime/diagnostics/debug_manager.h"
#include "game/base/build_flags.h"
#include "game/base/game_settings.h"
#include "game/save/save_numbers.h"
#include "game/save/save_state_exporter.h"
#include "game/save/save_writer.h"
#include "game/text/text_search.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <utility>

namespace game {

namespace {

template<class S> SaveData::Store<S>& store_of(SaveData& data)
{
	if constexpr (std::is_same_v<S, int32_t>)
		return data.ints;
	else if constexpr (std::is_same_v<S, float>)
		return data.floats;
	else if constexpr (std::is_same_v<S, double>)
		return data.doubles;
	else
		return data.strings;
}

// Integers are added as unsigned, because signed overflow is undefined: 2,147,483,647 + 1 wraps to
// -2,147,483,648.
template<class S> S sum(S a, S b)
{
	if constexpr (std::is_same_v<S, int32_t>)
		return int32_t(uint32_t(a) + uint32_t(b));
	else
		return a + b;
}

template<class S> S value_or(const S* stored, S otherwise) { return stored ? *stored : otherwise; }

std::string joined(std::string_view key, std::string_view part) { return std::string(key) += part; }

// Pads to two digits: word 3 of "A" is "A03", word 12 is "A12" and word 100 is "A100".
std::string word_key(std::string_view prefix, int32_t word)
{
	const std::string number = std::to_string(word);
	return joined(prefix, number.size() < 2 ? "0" + number : number);
}

// Rounds up, 33 bits to 2 words, without the overflow that bits + 31 could cause.
int32_t words_for(int32_t bits) { return bits / 32 + (bits % 32 != 0); }

// The stored length of a bit array, limited so that a damaged one cannot exhaust memory or time.
int32_t stored_bits(std::string_view prefix)
{
	constexpr int32_t MAX_BITS = 1 << 16;
	// A negative length becomes 0, and the upper limit of 65,536 bits means at most 2,048 words to
	// look up.
	return std::clamp(SaveSystem::get_int(joined(prefix, "len")), 0, MAX_BITS);
}

std::string file_in(const std::string& folder, std::string_view file_name)
{
	return folder + "/" + std::string(file_name) + ".sav";
}

const std::string& developer_folder()
{
	static const std::string s_none;
	return hadrix::DebugManager::IsDeveloperDevice() ? GameSettings::Instance().m_developer_folder : s_none;
}

// Renames a damaged file instead of deleting it, so that support can still recover values from it.
void set_aside(const std::string& path)
{
	const std::string kept = path + engine::Date::utc_now().text(".yyyyMMdd-HHmmss.") + "damaged";
	engine::move_file(path, kept);
	engine::log_error("A save could not be read and was set aside as " + kept);
}

} // namespace

// ---- Values

// Sets the encryption key. Returns true on the first call only.
static bool prepare()
{
	static bool s_is_prepared = false;
	// The flag is set before the load begins, because loading calls data(), which asks here again
	// and would otherwise start another load.
	if (std::exchange(s_is_prepared, true)) return false;
	SaveStateExporter::set_EncryptionKey(GameSettings::Instance().m_save_key);
	SaveStateExporter::set_IsEncryptionEnabled(true);
	return true;
}

SaveData& SaveSystem::data()
{
	// Initialised before the load, which calls data() again and needs the maps. It is never
	// destroyed, so code that runs at exit can still use it.
	static SaveData& s_data = *new SaveData;
	if (prepare()) load_game_state();
	return s_data;
}

// Returns a pointer into the map, or null. Insertions leave it valid; erasing the key or replacing
// all data does not, and version_of() or s_version counts those events.
template<class S> S* SaveSystem::find(std::string_view key)
{
	auto& store = store_of<S>(data());
	const auto found = store.find(key);
	return found == store.end() ? nullptr : &found->second;
}

template int32_t* SaveSystem::find(std::string_view);
template float* SaveSystem::find(std::string_view);
template double* SaveSystem::find(std::string_view);
template std::string* SaveSystem::find(std::string_view);

// Counts additions and removals of keys, not changes of a value. Keys share 1,024 counters by
// their hash, so a counter can also move on account of another key.
uint32_t& SaveSystem::version_of(std::string_view key)
{
	static std::array<uint32_t, 1024> s_versions{};
	return s_versions[std::hash<std::string_view>{}(key) % s_versions.size()];
}

// `place` must be what find() gives for this key, null if it is absent. An equal value changes
// nothing and so causes no new save; an absent key is stored even if its value is 0.
template<class S, class V> void SaveSystem::store(S* place, std::string_view key, const V& value)
{
	if (key.empty() || (place && *place == value)) return;
	// NaN and infinity are dropped and the old value stays; the reader of the file drops them as
	// well.
	if constexpr (std::is_floating_point_v<S>)
		if (!std::isfinite(value)) return;
	s_is_modified = true;
	if (place) {
		*place = value;
	} else {
		store_of<S>(data()).emplace(key, value);
		++version_of(key);
	}
}
template void SaveSystem::store(int32_t*, std::string_view, const int32_t&);
template void SaveSystem::store(float*, std::string_view, const float&);
template void SaveSystem::store(double*, std::string_view, const double&);
template void SaveSystem::store(std::string*, std::string_view, const std::string_view&);

int32_t SaveSystem::get_int(std::string_view key, int32_t otherwise)
{
	return value_or(find<int32_t>(key), otherwise);
}
void SaveSystem::set_int(std::string_view key, int32_t value) { store(find<int32_t>(key), key, value); }
void SaveSystem::increment_int(std::string_view key, int32_t delta)
{
	set_int(key, sum(get_int(key), delta));
}

float SaveSystem::get_float(std::string_view key, float otherwise)
{
	return value_or(find<float>(key), otherwise);
}
void SaveSystem::set_float(std::string_view key, float value) { store(find<float>(key), key, value); }
void SaveSystem::increment_float(std::string_view key, float delta)
{
	// If the sum overflows to infinity, store() drops it and the old value stays.
	set_float(key, get_float(key) + delta);
}

double SaveSystem::get_double(std::string_view key, double otherwise)
{
	return value_or(find<double>(key), otherwise);
}
void SaveSystem::set_double(std::string_view key, double value) { store(find<double>(key), key, value); }
void SaveSystem::increment_double(std::string_view key, double delta)
{
	set_double(key, get_double(key) + delta);
}

std::string SaveSystem::get_string(std::string_view key, std::string_view otherwise)
{
	const std::string* const stored = find<std::string>(key);
	return stored ? *stored : std::string(otherwise);
}
void SaveSystem::set_string(std::string_view key, std::string_view value)
{
	store(find<std::string>(key), key, value);
}

// Dates and time spans are kept as texts, so has_key() and delete_key() need SaveKeyType::String
// for them.
engine::Date SaveSystem::get_date(std::string_view key, engine::Date otherwise)
{
	return SaveNumber::read(find<std::string>(key), otherwise);
}
void SaveSystem::set_date(std::string_view key, engine::Date value) { set_string(key, SaveNumber(value)); }

engine::TimeSpan SaveSystem::get_time_span(std::string_view key, engine::TimeSpan otherwise)
{
	return SaveNumber::read(find<std::string>(key), otherwise);
}
void SaveSystem::set_time_span(std::string_view key, engine::TimeSpan value)
{
	set_string(key, SaveNumber(value));
}

// The result is as long as the larger of the stored and default sizes. With 40 stored bits and a
// default of 100, two words fill bits 0 to 63, and bits 64 to 99 keep default_value.
SaveSystem::BitArray SaveSystem::get_bit_array(std::string_view prefix, int32_t default_size,
                                               bool default_value)
{
	if (prefix.empty()) return {};
	const int32_t stored = stored_bits(prefix);
	BitArray bits(size_t(std::max({stored, default_size, 0})), default_value);
	for (int32_t word = 0; stored > 0 && word < words_for(stored); ++word) {
		const uint32_t value = uint32_t(get_int(word_key(prefix, word)));
		for (size_t i = 0, at = size_t(word) * 32; i < 32 && at + i < bits.size(); ++i)
			bits[at + i] = value >> i & 1;
	}
	return bits;
}

// Bit i goes to word i / 32, at position i % 32 from the lowest. 40 bits under "A" give "Alen" =
// 40, "A00" and "A01", and bit 33 is the value 2 in "A01".
void SaveSystem::set_bit_array(std::string_view prefix, const BitArray& bits)
{
	if (prefix.empty()) return;
	set_int(joined(prefix, "len"), int32_t(bits.size()));
	for (int32_t word = 0; word < words_for(int32_t(bits.size())); ++word) {
		uint32_t value = 0;
		for (size_t i = 0, at = size_t(word) * 32; i < 32 && at + i < bits.size(); ++i)
			value |= uint32_t(bits[at + i]) << i;
		set_int(word_key(prefix, word), int32_t(value));
	}
}

// ---- Places

engine::Vec3 SaveSystem::get_vector3(std::string_view key, Vec3 otherwise)
{
	if (key.empty()) return otherwise;
	// Each axis falls back on its own, so a partly saved vector is completed from `otherwise`.
	return {get_float(joined(key, "X"), otherwise.x), get_float(joined(key, "Y"), otherwise.y),
	        get_float(joined(key, "Z"), otherwise.z)};
}

void SaveSystem::set_vector3(std::string_view key, Vec3 value)
{
	if (key.empty()) return;
	set_float(joined(key, "X"), value.x);
	set_float(joined(key, "Y"), value.y);
	set_float(joined(key, "Z"), value.z);
}

// Returns an empty key for an empty key, because the part's letter alone would be a valid key.
static std::string part_key(std::string_view key, std::string_view part)
{
	return key.empty() ? std::string() : joined(key, part);
}

// The position of "A" is in the floats "ATX", "ATY" and "ATZ"; rotation uses R and scale S in
// place of T.
engine::Vec3 SaveSystem::get_position(std::string_view key, Vec3 otherwise)
{
	return get_vector3(part_key(key, "T"), otherwise);
}
engine::Vec3 SaveSystem::get_rotation(std::string_view key, Vec3 otherwise)
{
	return get_vector3(part_key(key, "R"), otherwise);
}
engine::Vec3 SaveSystem::get_scale(std::string_view key, Vec3 otherwise)
{
	return get_vector3(part_key(key, "S"), otherwise);
}
void SaveSystem::set_position(std::string_view key, Vec3 value) { set_vector3(part_key(key, "T"), value); }
void SaveSystem::set_rotation(std::string_view key, Vec3 value) { set_vector3(part_key(key, "R"), value); }
void SaveSystem::set_scale(std::string_view key, Vec3 value) { set_vector3(part_key(key, "S"), value); }

void SaveSystem::set_position(std::string_view key, const Object* object)
{
	if (object) set_position(key, object->world_position());
}
void SaveSystem::set_rotation(std::string_view key, const Object* object)
{
	if (object) set_rotation(key, object->world().rotation.euler());
}
void SaveSystem::set_scale(std::string_view key, const Object* object)
{
	if (object) set_scale(key, object->scale());
}
void SaveSystem::set_transform(std::string_view key, const Object* object)
{
	set_position(key, object);
	set_rotation(key, object);
	set_scale(key, object);
}

void SaveSystem::get_position(std::string_view key, Object* object, const Object* otherwise)
{
	// Without a saved value or `otherwise` the object moves to ZERO; it does not stay where it is.
	if (object) object->set_world_position(get_position(key, otherwise ? otherwise->world_position() : ZERO));
}
void SaveSystem::get_rotation(std::string_view key, Object* object, const Object* otherwise)
{
	if (!object) return;
	// The whole pose is read first, so that set_world() puts back the position that get_position()
	// may just have set.
	engine::Pose pose = object->world();
	pose.rotation = engine::Quaternion::from_euler(
	    get_rotation(key, otherwise ? otherwise->world().rotation.euler() : ZERO));
	object->set_world(pose);
}
void SaveSystem::get_scale(std::string_view key, Object* object, const Object* otherwise)
{
	if (object) object->set_scale(get_scale(key, otherwise ? otherwise->scale() : ONE));
}
void SaveSystem::get_transform(std::string_view key, Object* object, const Object* otherwise)
{
	get_position(key, object, otherwise);
	get_rotation(key, object, otherwise);
	get_scale(key, object, otherwise);
}

// ---- Keys

bool SaveSystem::has_key(std::string_view key, SaveKeyType type)
{
	if (key.empty()) return false;
	switch (type) {
	case SaveKeyType::Bool:
	case SaveKeyType::Enum:
	case SaveKeyType::Int: return find<int32_t>(key);
	case SaveKeyType::Double: return find<double>(key);
	case SaveKeyType::Float: return find<float>(key);
	case SaveKeyType::String: return find<std::string>(key);
	case SaveKeyType::Vector3:
		// One missing axis makes the vector count as absent, though get_vector3() would still use
		// the other two.
		return find<float>(joined(key, "X")) && find<float>(joined(key, "Y")) &&
		       find<float>(joined(key, "Z"));
	case SaveKeyType::Position: return has_key(joined(key, "T"), SaveKeyType::Vector3);
	case SaveKeyType::Rotation: return has_key(joined(key, "R"), SaveKeyType::Vector3);
	case SaveKeyType::Scale: return has_key(joined(key, "S"), SaveKeyType::Vector3);
	case SaveKeyType::Transform:
		return has_key(key, SaveKeyType::Position) && has_key(key, SaveKeyType::Rotation) &&
		       has_key(key, SaveKeyType::Scale);
	case SaveKeyType::BitArray: {
		// An array needs a length above 0 and all its words; one saved with no bits counts as
		// absent.
		const int32_t words = words_for(stored_bits(key));
		for (int32_t word = 0; word < words; ++word)
			if (!find<int32_t>(word_key(key, word))) return false;
		return words > 0;
	}
	}
	return false;
}

void SaveSystem::delete_key(std::string_view key, SaveKeyType type)
{
	if (key.empty()) return;
	const auto remove = [](auto& store, std::string_view name) {
		const auto found = store.find(name);
		if (found == store.end()) return;
		++version_of(name);
		store.erase(found);
	};
	SaveData& all = data();
	switch (type) {
	case SaveKeyType::Bool:
	case SaveKeyType::Enum:
	case SaveKeyType::Int: return remove(all.ints, key);
	case SaveKeyType::Double: return remove(all.doubles, key);
	case SaveKeyType::Float: return remove(all.floats, key);
	case SaveKeyType::String: return remove(all.strings, key);
	case SaveKeyType::Vector3:
		for (const char* part : {"X", "Y", "Z"}) remove(all.floats, joined(key, part));
		return;
	case SaveKeyType::Position: return delete_key(joined(key, "T"), SaveKeyType::Vector3);
	case SaveKeyType::Rotation: return delete_key(joined(key, "R"), SaveKeyType::Vector3);
	case SaveKeyType::Scale: return delete_key(joined(key, "S"), SaveKeyType::Vector3);
	case SaveKeyType::Transform:
		for (const char* part : {"T", "R", "S"}) delete_key(joined(key, part), SaveKeyType::Vector3);
		return;
	case SaveKeyType::BitArray: {
		// The length says which words exist, so it is read first and removed last.
		const int32_t words = words_for(stored_bits(key));
		for (int32_t word = 0; word < words; ++word) remove(all.ints, word_key(key, word));
		if (words > 0) remove(all.ints, joined(key, "len"));
	}
	}
}

void SaveSystem::delete_matching_keys(std::string_view partial_key)
{
	static const std::string s_places[] = {"{0}", "{1}", "{2}", "{3}"};
	const std::string prefix = StringHelper::remove(std::string(partial_key), s_places);
	data().each([&](auto& store) {
		// Sorted keys put the matches side by side from lower_bound() on. "Egg{0}" removes the
		// keys that start with "Egg"; an empty prefix matches every key.
		const auto first = store.lower_bound(prefix);
		auto end = first;
		while (end != store.end() && end->first.starts_with(prefix)) ++version_of((end++)->first);
		store.erase(first, end);
	});
}

int32_t SaveSystem::count_slots(std::string_view key_base, int32_t limit)
{
	constexpr size_t DIGITS = 8;
	int32_t count = 0;
	data().each([&](const auto& store) {
		for (auto at = store.lower_bound(key_base); at != store.end() && at->first.starts_with(key_base);
		     ++at) {
			const std::string_view id = std::string_view(at->first).substr(key_base.size(), DIGITS);
			// A slot that can't be parsed keeps `limit` and is refused, as is "FFFFFFFF", which
			// overflows int32_t. With the base "Egg", the key "Egg0000000AGUID" has slot 10 and
			// gives a count of 11.
			int32_t slot = limit;
			const char* const end = std::from_chars(id.begin(), id.end(), slot, 16).ptr;
			if (end == id.begin() + DIGITS && slot < limit) count = std::max(count, slot + 1);
		}
	});
	return count;
}

void SaveSystem::clear_all()
{
	data() = {};
	// Pointers from find() are now invalid for all keys at once, which a single step of s_version
	// records.
	++s_version;
}

void SaveSystem::delete_all()
{
	clear_all();
	SaveWriter::current().finish(); // A pending write would recreate the file.
	// The previous save goes too, or load_newest() would bring it back.
	SaveStateExporter::delete_save_file(SAVE_FILE_NAME_DEFAULT);
	SaveStateExporter::delete_save_file(SAVE_FILE_NAME_SEED);
}

// ---- Moving a value to a new key

template<class S>
void SaveSystem::patch(std::string_view old_key, std::string_view new_key, SavePatchType type)
{
	const S* const stored = find<S>(old_key);
	if (!stored || new_key.empty() || new_key == old_key) return;
	S* const place = find<S>(new_key);
	// A missing new value counts as 0, so Addative with an old 5 gives 5, and Max with an old -5
	// gives 0.
	const S old = *stored, present = value_or(place, S());
	switch (type) {
	case SavePatchType::CopyOld: store(place, new_key, old); break;
	case SavePatchType::Addative: store(place, new_key, sum(old, present)); break;
	case SavePatchType::Max: store(place, new_key, std::max(old, present)); break;
	case SavePatchType::Min: store(place, new_key, std::min(old, present)); break;
	// An unsuitable type returns before the erase, so the old value is not lost.
	default: return;
	}
	store_of<S>(data()).erase(std::string(old_key));
	++s_version;
}

void SaveSystem::patch_int(std::string_view old_key, std::string_view new_key, SavePatchType type)
{
	patch<int32_t>(old_key, new_key, type);
}
void SaveSystem::patch_float(std::string_view old_key, std::string_view new_key, SavePatchType type)
{
	patch<float>(old_key, new_key, type);
}
void SaveSystem::patch_double(std::string_view old_key, std::string_view new_key, SavePatchType type)
{
	patch<double>(old_key, new_key, type);
}

// And, Or and CopyOld suit booleans; with another type both keys stay as they are.
void SaveSystem::patch_bool(std::string_view old_key, std::string_view new_key, SavePatchType type)
{
	if (!has_key(old_key, SaveKeyType::Bool) || new_key.empty() || new_key == old_key) return;
	const bool old = get_bool(old_key), present = get_bool(new_key);
	switch (type) {
	case SavePatchType::CopyOld: set_bool(new_key, old); break;
	case SavePatchType::And: set_bool(new_key, old && present); break;
	case SavePatchType::Or: set_bool(new_key, old || present); break;
	default: return;
	}
	delete_key(old_key, SaveKeyType::Bool);
}

void SaveSystem::patch_string(std::string_view old_key, std::string_view new_key, SavePatchType type)
{
	if (type == SavePatchType::CopyOld) patch_key<std::string>(old_key, new_key, SaveKeyType::String, type);
}

// ---- The file

bool SaveSystem::IsDataModified()
{
	data();
	// save_game_state() clears the flag when it hands over the content. A write that has failed
	// since then sets it again, so that the next save retries.
	s_is_modified |= SaveWriter::current().take_failure();
	return s_is_modified;
}
void SaveSystem::set_IsDataModified(bool is_modified)
{
	// Discards a failure reported so far, which would turn the flag on again at the next
	// IsDataModified().
	SaveWriter::current().take_failure();
	s_is_modified = is_modified;
}
bool SaveSystem::IsLoadSuccessful()
{
	data();
	return s_is_load_successful;
}
void SaveSystem::set_IsLoadSuccessful(bool is_successful) { s_is_load_successful = is_successful; }

bool SaveSystem::load_game_state()
{
	// For a call that comes before data(): the key must be set before a file is read, and data()
	// must not load a second time.
	prepare();
	if (BuildFlags::IsCustomerSupportTool && hadrix::DebugManager::IsDeveloperDevice()) return false;
	const std::string seed =
	    developer_folder().empty() ? "" : file_in(developer_folder(), SAVE_FILE_NAME_SEED);
	// A seed that fails to load falls through to the normal save; the load events then fire twice.
	if (!seed.empty() && engine::file_exists(seed) && load_seed(seed)) return true;
	return load_game_state(SAVE_FILE_NAME_DEFAULT, {});
}

bool SaveSystem::load_game_state(std::string_view file_name, std::string bytes)
{
	// On first use this loads the default save now; later it would overwrite what is loaded here.
	data();
	on_save_system_load_started_event();
	if (!bytes.empty()) return accept(SaveStateExporter::load_from_data(std::move(bytes)));
	return accept(load_newest(file_name));
}

bool SaveSystem::load_seed(const std::string& path)
{
	data();
	on_save_system_load_started_event();
	return accept(SaveStateExporter::load_from_path(path));
}

// Returns the save, or the previous one if it is missing or damaged, or else the empty save of a new player.
// Returns nullopt if a file cannot be read.
std::optional<SaveData> SaveSystem::load_newest(std::string_view file_name)
{
	if (file_name.empty()) return SaveData();
	// Lets a pending write end, so that the files on disk are the latest.
	SaveWriter::current().finish();
	for (const std::string& path : {SaveStateExporter::get_save_file_path(file_name),
	                                SaveStateExporter::get_previous_path(file_name)}) {
		SaveStateExporter::Failure failure;
		if (std::optional<SaveData> loaded = SaveStateExporter::load_from_path(path, failure)) return loaded;
		// Stops here: the file may be intact, and starting from an older or empty save would let
		// the next save replace it.
		if (failure == SaveStateExporter::Failure::Unreadable) return std::nullopt;
		if (failure == SaveStateExporter::Failure::Damaged) set_aside(path);
	}
	return SaveData();
}

bool SaveSystem::accept(std::optional<SaveData> loaded)
{
	// On failure the present data and s_is_load_successful stay as they are, but the finished
	// event still fires.
	if (loaded) {
		data() = std::move(*loaded);
		++s_version;
		s_is_load_successful = true;
	}
	on_save_system_load_finished_event();
	return loaded.has_value();
}

std::optional<std::string_view> SaveSystem::save_game_state()
{
	// Without a successful load nothing is written, because the values in memory may not be the
	// player's and would replace the file.
	if (BuildFlags::IsCustomerSupportTool || !IsDataModified() || !s_is_load_successful) return {};
	// Fired before the values are serialised, so what a handler stores here is part of this save.
	on_save_system_write_started_event();

	SaveWriter& writer = SaveWriter::current();
	std::string content = writer.take_buffer();
	content.clear(); // keeps its capacity
	content += SaveStateExporter::create_file_header();
	if (!SaveStateExporter::append_body(content, data())) return {};
	// Views the buffer that the writer takes over below, without the header. Use the result before
	// the next save, which may clear and refill the same buffer.
	const std::string_view body = std::string_view(content).substr(SaveStateExporter::FILE_HEADER_SIZE);
	const std::string& folder = developer_folder();
	writer.write({SaveStateExporter::get_save_file_path(SAVE_FILE_NAME_DEFAULT),
	              SaveStateExporter::get_previous_path(SAVE_FILE_NAME_DEFAULT),
	              folder.empty() ? "" : file_in(folder, SAVE_FILE_NAME_DEFAULT), std::move(content)});
	s_is_modified = false;
	return body;
}

bool SaveSystem::save_copy(std::string_view file_name)
{
	data();
	// The default name is refused, because SaveWriter writes that file and is given the path of
	// the previous save with it. s_is_modified is left alone, since a copy does not replace the
	// real save.
	if (!s_is_load_successful || file_name == SAVE_FILE_NAME_DEFAULT) return false;
	on_save_system_write_started_event();
	return SaveStateExporter::save_copy_in_background(file_name, data());
}

bool SaveSystem::finish_writing() { return SaveWriter::current().finish(); }

} // namespace game
