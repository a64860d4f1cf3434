/*
 * Keeps preferences in a map that is loaded from disk on first use and written back as a whole.
 * Setters and removals change the map and mark it; flush() writes at once and returns the outcome,
 * while flush_in_background() hands a finished copy of the text to the disk queue. The map has no
 * lock, so callers must not use it from several threads at once; the background job shares just
 * the atomic failure flag with it, which makes the next flush try again.
 */
#include "engine/system/preferences.h"

#include "engine/core/log.h"
#include "engine/system/disk_queue.h"
#include "engine/system/files.h"
#include "engine/system/records.h"

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <charconv>
#include <system_error>
#include <unordered_map>
#include <utility>

namespace engine {

namespace {

// file_content() indexes this table by Preference::Kind, so the order must match the enum. The
// names also stand in saved files: renaming one makes load() reject them.
constexpr const char* KIND_NAMES[] = {"int", "float", "string"};

struct Store {
	std::unordered_map<std::string, Preference> values;
	bool has_changed = false;
};

std::string file_path() { return data_folder() + "/preferences"; }

template<class T> bool parse(const std::string& text, T& value)
{
	const char* end = text.data() + text.size();
	const auto [rest, error] = std::from_chars(text.data(), end, value);
	return error == std::errc() && rest == end;
}

// to_chars() gives the shortest text that reads back as the same value, such as "0.1" for 0.1f,
// whatever the locale.
template<class T> std::string write(T value)
{
	char text[32];
	return {text, std::to_chars(text, text + sizeof text, value).ptr};
}

bool parse(const StoredRecord& record, Preference& preference)
{
	preference.key = record[1];
	if (record[0] == KIND_NAMES[0]) return parse(record[2], preference.integer);
	preference.kind = Preference::Kind::Float;
	if (record[0] == KIND_NAMES[1]) return parse(record[2], preference.fraction);
	preference.kind = Preference::Kind::String;
	preference.text = record[2];
	return record[0] == KIND_NAMES[2];
}

bool load(Store& store)
{
	const std::optional<std::string> content = read_file(file_path());
	// No file yet is a normal first start with an empty store. Other read errors count as failure.
	if (!content) return errno == ENOENT;
	const auto records = parse_records(*content, 3);
	if (!records) return false;
	for (const StoredRecord& record : *records) {
		Preference preference;
		if (!parse(record, preference)) return false;
		store.values.emplace(record[1], std::move(preference));
	}
	return true;
}

Store& store()
{
	static Store& shared = *[] {
		auto* loaded = new Store;
		if (load(*loaded)) return loaded;
		set_aside(file_path());
		// Records read before the bad one are dropped as well, so the store starts empty. It is
		// not marked as changed, so no file is written until something changes.
		loaded->values.clear();
		return loaded;
	}();
	return shared;
}

const Preference* find(const std::string& key, Preference::Kind kind)
{
	const auto found = store().values.find(key);
	// The wrong kind counts as missing, so get_int() on a stored float gives the fallback.
	return found != store().values.end() && found->second.kind == kind ? &found->second : nullptr;
}

void set(Preference preference)
{
	const Preference* const old = find(preference.key, preference.kind);
	// Setting an equal value causes no write. The same key with another kind is not found here,
	// and the old entry is replaced.
	if (old && *old == preference) return;
	store().has_changed = true;
	store().values[preference.key] = std::move(preference);
}

std::string value_text(const Preference& preference)
{
	switch (preference.kind) {
	case Preference::Kind::Int: return write(preference.integer);
	case Preference::Kind::Float: return write(preference.fraction);
	case Preference::Kind::String: return preference.text;
	}
	return {};
}

std::string file_content()
{
	std::string content;
	for (const Preference& preference : Preferences::list())
		append_record(content, {KIND_NAMES[int(preference.kind)], preference.key, value_text(preference)});
	return content;
}

std::atomic<bool> s_has_write_failed = false;

// Returns whether the file is out of date. The caller must then write it.
bool take_changes()
{
	// Read outside the expression below, where || would skip it, and leave it set, whenever the
	// store has changed.
	const bool has_failed = s_has_write_failed.exchange(false);
	return std::exchange(store().has_changed, false) || has_failed;
}

bool write_file(const std::string& path, const std::string& content)
{
	if (replace_file(path, content)) return true;
	log_error("The preferences could not be written: " + std::generic_category().message(errno));
	s_has_write_failed = true;
	return false;
}

} // namespace

int32_t Preferences::get_int(const std::string& key, int32_t fallback)
{
	const Preference* found = find(key, Preference::Kind::Int);
	return found ? found->integer : fallback;
}

float Preferences::get_float(const std::string& key, float fallback)
{
	const Preference* found = find(key, Preference::Kind::Float);
	return found ? found->fraction : fallback;
}

std::string Preferences::get_string(const std::string& key, const std::string& fallback)
{
	const Preference* found = find(key, Preference::Kind::String);
	return found ? found->text : fallback;
}

void Preferences::set_int(const std::string& key, int32_t value)
{
	set({.key = key, .kind = Preference::Kind::Int, .integer = value});
}

void Preferences::set_float(const std::string& key, float value)
{
	set({.key = key, .kind = Preference::Kind::Float, .fraction = value});
}

void Preferences::set_string(const std::string& key, const std::string& value)
{
	set({.key = key, .kind = Preference::Kind::String, .text = value});
}

bool Preferences::has(const std::string& key) { return store().values.contains(key); }

void Preferences::remove(const std::string& key) { store().has_changed |= store().values.erase(key) > 0; }

void Preferences::clear()
{
	store().has_changed |= !store().values.empty();
	store().values.clear();
}

bool Preferences::flush()
{
	DiskQueue::finish(); // or an older background write could replace this one
	// The wait above also lets a failed background write set its flag before take_changes() looks.
	return !take_changes() || write_file(file_path(), file_content());
}

void Preferences::flush_in_background()
{
	if (take_changes())
		DiskQueue::add([path = file_path(), content = file_content()] { write_file(path, content); });
}

std::vector<Preference> Preferences::list()
{
	std::vector<Preference> all;
	for (const auto& [key, preference] : store().values) all.push_back(preference);
	// The map has no fixed order; sorting makes equal preferences give an equal file.
	std::sort(all.begin(), all.end(), [](const auto& a, const auto& b) { return a.key < b.key; });
	return all;
}

} // namespace engine
