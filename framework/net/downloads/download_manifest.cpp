/*
 * Turns the text of a manifest into a DownloadManifest and back. parse_manifest() decodes the JSON
 * once and hands parts of it down to the functions that read base information, bundles, builds and
 * chunks. These convert leniently: in general a member of the wrong type becomes 0, empty or
 * absent instead of an error. If validation is requested, the validate() methods decide from the
 * chunks upwards what is kept, so a bad build or bundle can be dropped without losing the others.
 * serialize_to_json() walks the same structure and writes the members that the reading side looks
 * for.
 */
#include "framework/net/downloads/download_manifest.h"

#include "engine/values/number_text.h"
#include "framework/runtime/text/json_formatter.h"
#include "framework/runtime/text/json_utility.h"

#include <algorithm>
#include <cctype>
#include <cmath>
#include <utility>

namespace hadrix {

using engine::Value;
using engine::ValueList;
using engine::ValueMap;
using Build = DownloadManifest::IndividualBundleInfo;

// ---- Validation

static bool contains_md5(std::string_view text)
{
	constexpr int MD5_DIGITS = 32;
	int run = 0;
	for (const char c : text) {
		// Any other character restarts the count, so the 32 digits must stand together; a longer
		// run passes too. The cast is needed because isxdigit() is undefined for negative values,
		// which a char above 0x7F can have.
		run = std::isxdigit(uint8_t(c)) ? run + 1 : 0;
		if (run == MD5_DIGITS) return true;
	}
	return false;
}

static bool has_control_character(std::string_view text)
{
	uint8_t previous = 0;
	return std::ranges::any_of(text, [&](uint8_t byte) {
		const bool is_c1_control = std::exchange(previous, byte) == 0xC2 && byte < 0xA0; // U+0080 to U+009F
		return byte < ' ' || byte == 0x7F || is_c1_control;
	});
}

bool DownloadManifest::BaseInfo::validate() const
{
	// An absent long version code compares as unequal to "" and passes; only a present but empty
	// one fails.
	return dlc_system_version >= 1 && dlc_system_long_version_code != "" && manifest_file_version >= 1;
}

bool DownloadManifest::ChunkInfo::validate() const { return size_in_bytes >= 1 && contains_md5(md5); }

bool Build::validate() const
{
	// The CRC and the build commit are not required. The test for an empty chunk list is also how
	// one invalid chunk rejects its build, because read_chunks() then returns no chunks.
	return major_bundle_version >= 0 && minor_bundle_version >= 0 && size_in_bytes >= 1 &&
	       contains_md5(md5) && !min_app_version.empty() && !chunk_info.empty();
}

bool DownloadManifest::BundleInfo::validate() const
{
	const bool is_safe_in_path = bundle_id.find_first_of("/\\") == bundle_id.npos &&
	                             bundle_id.find("..") == bundle_id.npos && !has_control_character(bundle_id);
	return !bundle_id.empty() && is_safe_in_path && !major_bundle_versions.empty();
}

// ---- The long version code

void DownloadManifest::BaseInfo::parse_long_version_code() const
{
	const std::string code = dlc_system_long_version_code.value_or("");
	const size_t point = code.find('.');
	if (m_major_version != 0 || point == code.npos) return;
	const std::string rest = code.substr(point + 1);
	m_major_version = engine::parse_int(code.substr(0, point)).value_or(0);
	m_minor_version = engine::parse_int(rest.substr(0, rest.find('.'))).value_or(0);
}

int32_t DownloadManifest::BaseInfo::DlcMajorVersion() const
{
	parse_long_version_code();
	return m_major_version;
}

int32_t DownloadManifest::BaseInfo::DlcMinorVersion() const
{
	parse_long_version_code();
	return m_minor_version;
}

// ---- Reading

// Converts a number, with halves rounded to the even neighbour, or a numeric text. Returns nullopt for any
// other value, and for one that does not fit T.
template<class T> static std::optional<T> to_integer(const Value& value)
{
	std::optional<int64_t> whole;
	if (const auto* const text = value.get_if<std::string>()) whole = engine::parse_int64(*text);
	// llrint() has no defined result outside the range of int64_t, so the size is tested first.
	// NaN fails the comparison and also ends as nullopt. The range test below then rejects, for
	// example, 3000000000 for an int32_t.
	if (const auto* const number = value.get_if<double>(); number && std::abs(*number) < 0x1p63)
		whole = std::llrint(*number);
	return whole && std::in_range<T>(*whole) ? std::optional(T(*whole)) : std::nullopt;
}

static std::string to_text(const Value& value) { return value.get_or(std::string()); }

// Keeps an absent object apart from an empty one, so that to_json() can leave out what was not
// there.
static std::optional<ValueMap> to_map(const Value& value)
{
	const auto* const map = value.get_if<ValueMap>();
	return map ? std::optional(*map) : std::nullopt;
}

// Returns the entries of a list that are objects; an empty result if the value is not a list.
static std::vector<const Value*> objects_in(const Value& value)
{
	// The pointers lead into `value` and are valid only as long as it lives and stays unchanged.
	std::vector<const Value*> objects;
	if (const auto* const list = value.get_if<ValueList>())
		for (const Value& entry : *list)
			if (entry.kind() == Value::Map) objects.push_back(&entry);
	return objects;
}

// The value must be an object, because the result of get_if() is used below without a test.
// parse_manifest() checks that before the call.
static DownloadManifest::BaseInfo read_base_info(const Value& json)
{
	DownloadManifest::BaseInfo info;
	info.manifest_file_version = to_integer<int32_t>(json["manifest_file_version"]).value_or(0);
	info.dlc_system_version = to_integer<int32_t>(json["dlc_system_version"]).value_or(0);
	// find() tells an absent member from a null one. Absent stays unset and is valid; null becomes
	// an empty text, which validate() rejects. A number is taken as its text, and a list or an
	// object leaves the code unset.
	if (const Value* const code = json.get_if<ValueMap>()->find("dlc_system_long_version_code")) {
		if (code->is_number()) info.dlc_system_long_version_code = code->text();
		if (code->is_nothing() || code->kind() == Value::Text)
			info.dlc_system_long_version_code = to_text(*code);
	}
	info.additional_data = to_map(json["additional_data"]);
	return info;
}

// A size that does not convert ends the list. With validation, one invalid chunk discards all of them.
static std::vector<DownloadManifest::ChunkInfo> read_chunks(const Value& json, bool is_validated)
{
	std::vector<DownloadManifest::ChunkInfo> chunks;
	for (const Value* const entry : objects_in(json)) {
		const Value* const size = entry->get_if<ValueMap>()->find("size_in_bytes");
		// A missing size counts as 0, which validation rejects, whereas a size that is present but
		// does not convert gives nullopt.
		const std::optional<int64_t> bytes = size ? to_integer<int64_t>(*size) : 0;
		if (!bytes) break;
		chunks.push_back({*bytes, to_text((*entry)["md5"])});
		if (is_validated && !chunks.back().validate()) return {};
	}
	return chunks;
}

static std::optional<Build> read_build(int32_t major, const Value& json, bool is_validated)
{
	Build build;
	build.major_bundle_version = major;
	build.minor_bundle_version = to_integer<int32_t>(json["minor_bundle_version"]).value_or(0);
	build.size_in_bytes = to_integer<int64_t>(json["size_in_bytes"]).value_or(0);
	build.md5 = to_text(json["md5"]);
	build.engine_crc_string = to_text(json["engine_crc_string"]);
	// Taken from the text just read; it stays unset if that is not a whole number from 0 to
	// 4294967295.
	build.engine_crc = to_integer<uint32_t>(build.engine_crc_string);
	build.min_app_version = to_text(json["min_app_version"]);
	build.bundle_build_commit = to_text(json["bundle_build_commit"]);
	build.additional_data = to_map(json["additional_data"]);
	build.chunk_info = read_chunks(json["chunk_info"], is_validated);
	if (is_validated && !build.validate()) return {};

	// Major 1 and minor 4 give "1.4". A build whose version does not parse is dropped even without
	// validation.
	build.VersionString = std::to_string(major) + "." + std::to_string(build.minor_bundle_version);
	const std::optional<BundleVersion> version = BundleVersion::parse(build.VersionString);
	if (!version) return {};
	build.Version = *version;
	return build;
}

static DownloadManifest::BundleInfo read_bundle(const Value& json, bool is_validated)
{
	DownloadManifest::BundleInfo bundle;
	bundle.bundle_id = to_text(json["bundle_id"]);
	// Without this object the bundle comes back with no builds, which only validation treats as an
	// error.
	const auto* const builds = json["major_bundle_versions"].get_if<ValueMap>();
	if (!builds) return bundle;
	for (const auto& [name, entry] : *builds) {
		const std::optional<int32_t> major = engine::parse_int(name);
		// The member's name is the major version. An entry with another kind of name, or one that
		// is not an object, is skipped and the rest are still read.
		if (!major || entry.kind() != Value::Map) continue;
		if (std::optional<Build> build = read_build(*major, entry, is_validated))
			bundle.major_bundle_versions[*major] = std::move(*build);
	}
	return bundle;
}

std::optional<DownloadManifest> DownloadManifest::parse_manifest(std::string_view text,
                                                                 bool fail_on_validation_error)
{
	const Value json = JSONUtility::decode_json(text);
	const auto* const members = json.get_if<ValueMap>();
	if (!members || !members->contains("base_info")) return {};

	DownloadManifest manifest;
	manifest.ManifestBaseInfo = BaseInfo();
	if (json["base_info"].kind() == Value::Map) {
		manifest.ManifestBaseInfo = read_base_info(json["base_info"]);
		// Clearing the base information makes the manifest's own validate() fail at the end, and
		// that refuses the whole document.
		if (fail_on_validation_error && !manifest.ManifestBaseInfo->validate())
			manifest.ManifestBaseInfo.reset();
	}
	for (const Value* const entry : objects_in(json["bundles_info"])) {
		BundleInfo bundle = read_bundle(*entry, fail_on_validation_error);
		if (!fail_on_validation_error || bundle.validate())
			manifest.BundleInfoList.push_back(std::move(bundle));
	}
	if (fail_on_validation_error && !manifest.validate()) return {};
	return manifest;
}

// ---- Writing

static ValueMap to_json(const DownloadManifest::BaseInfo& info)
{
	ValueMap json{{"manifest_file_version", info.manifest_file_version},
	              {"dlc_system_version", info.dlc_system_version}};
	if (info.dlc_system_long_version_code)
		json["dlc_system_long_version_code"] = *info.dlc_system_long_version_code;
	if (info.additional_data) json["additional_data"] = *info.additional_data;
	return json;
}

static ValueMap to_json(const Build& build)
{
	ValueList chunks;
	for (const DownloadManifest::ChunkInfo& chunk : build.chunk_info)
		chunks.push_back(ValueMap{{"size_in_bytes", chunk.size_in_bytes}, {"md5", chunk.md5}});
	// The major version is left out because serialize_to_json() uses it as the member's name. The
	// version text, the parsed version and the numeric CRC are left out because read_build()
	// derives them again.
	ValueMap json{{"minor_bundle_version", build.minor_bundle_version},
	              {"size_in_bytes", build.size_in_bytes},
	              {"md5", build.md5},
	              {"engine_crc_string", build.engine_crc_string},
	              {"min_app_version", build.min_app_version},
	              {"bundle_build_commit", build.bundle_build_commit},
	              {"chunk_info", std::move(chunks)}};
	if (build.additional_data) json["additional_data"] = *build.additional_data;
	return json;
}

std::string DownloadManifest::serialize_to_json() const
{
	ValueList bundles;
	for (const BundleInfo& bundle : BundleInfoList) {
		ValueMap builds;
		for (const auto& [major, build] : bundle.major_bundle_versions)
			builds[std::to_string(major)] = to_json(build);
		bundles.push_back(
		    ValueMap{{"bundle_id", bundle.bundle_id}, {"major_bundle_versions", std::move(builds)}});
	}
	// Missing base information is written as an empty value, not omitted, because parse_manifest()
	// refuses a document without that member.
	const ValueMap json{{"base_info", ManifestBaseInfo ? Value(to_json(*ManifestBaseInfo)) : Value()},
	                    {"bundles_info", std::move(bundles)}};
	return JSONFormatter::format(JSONUtility::encode_json(json).value_or(""), "\t");
}

} // namespace hadrix
