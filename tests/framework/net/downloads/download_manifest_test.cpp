// Reading and validating the content manifest.
#include "framework/net/downloads/download_manifest.h"

#include <doctest/doctest.h>

using hadrix::DownloadManifest;

namespace {

// parse_with() replaces each "@" by an MD5 checksum.
constexpr const char* VALID = R"({
"base_info": {"manifest_file_version": "7", "dlc_system_version": 1, "dlc_system_long_version_code": "1.4"},
"bundles_info": [3, {"bundle_id": "a", "major_bundle_versions": {"x": {}, "2": {
	"minor_bundle_version": 2.5, "size_in_bytes": 5000000000, "md5": "x@x", "engine_crc_string": "4294967295",
	"min_app_version": "1.0", "additional_data": {"note": "hi"},
	"chunk_info": [{"size_in_bytes": 11, "md5": "@"}, null, {"size_in_bytes": 12, "md5":"@"}]}}}]})";

// Parses VALID with one piece of its text changed. Only the first match is replaced, and an empty
// "from" leaves the text as it is. A piece that is not found fails the test, as the unchanged text
// would prove nothing.
std::optional<DownloadManifest> parse_with(const std::string& from, const std::string& to,
                                           bool is_validated = true)
{
	std::string text = VALID;
	REQUIRE(text.find(from) != text.npos);
	text.replace(text.find(from), from.size(), to);
	// Done after the change, so that callers can match the "@" itself. The checksum contains no
	// "@", so the loop ends.
	for (size_t at; (at = text.find('@')) != text.npos;)
		text.replace(at, 1, "0123456789abcdef0123456789ABCDEF");
	return DownloadManifest::parse_manifest(text, is_validated);
}

// The reference points into the manifest, so a temporary argument lasts only to the end of the
// caller's full expression. Index 0 is bundle "a", because the stray 3 before it is skipped.
const DownloadManifest::IndividualBundleInfo& only_build(const std::optional<DownloadManifest>& manifest)
{
	REQUIRE(manifest);
	return manifest->BundleInfoList.at(0).major_bundle_versions.at(2);
}

} // namespace

TEST_CASE("manifest: members of other types are converted, and keep their values when written and read again")
{
	// The text is parsed, written and parsed again, so the checks below cover both reading and
	// writing.
	const auto manifest =
	    DownloadManifest::parse_manifest(parse_with("", "").value().serialize_to_json(), true);
	const auto& build = only_build(manifest);
	CHECK(manifest->ManifestBaseInfo->manifest_file_version == 7);
	CHECK(manifest->ManifestBaseInfo->DlcMajorVersion() == 1);
	CHECK(manifest->ManifestBaseInfo->DlcMinorVersion() == 4);
	CHECK(build.VersionString == "2.2"); // 2.5 is rounded to the even number
	CHECK(build.size_in_bytes == 5'000'000'000);
	CHECK(build.engine_crc == 4294967295u);
	CHECK(build.chunk_info.size() == 2);
	CHECK(build.additional_data->contains("note"));

	// 4294967295 is the largest 32-bit value; one more leaves the checksum unset instead of
	// wrapping to 0.
	CHECK_FALSE(only_build(parse_with("4294967295", "4294967296")).engine_crc);
	// A number too large for the field becomes 0.
	CHECK(only_build(parse_with("2.5", "1e300")).VersionString == "2.0");
	// A chunk with a size that is too large ends the list of chunks.
	CHECK(only_build(parse_with(": 12", ": 9223372036854775808")).chunk_info.size() == 1);
	CHECK(
	    parse_with(R"("base_info")", R"("base_info": 5, "other")")->ManifestBaseInfo->manifest_file_version ==
	    0);
	// The long version code may be missing, although validation refuses it when it is empty or
	// null.
	CHECK(parse_with("dlc_system_long_version_code", "other"));
}

TEST_CASE("manifest: validation refuses bad numbers, checksums and ids")
{
	// Each pair breaks one rule. 2147483648 is one more than a 32-bit version can hold. Ids become
	// part of file names in the cache, so slashes, backslashes, ".." and control characters are
	// refused.
	const std::pair<const char*, const char*> FAULTS[] = {
	    {R"("7")", "0"},
	    {R"("7")", "2147483648"},
	    {R"("dlc_system_version": 1)", R"("dlc_system_version": 0)"},
	    {R"("1.4")", R"("")"},
	    {R"("1.4")", "null"},
	    {"bundles_info", "other"},
	    {R"("2":)", R"("-2":)"},
	    {"2.5", "-1"},
	    {"5000000000", "0"},
	    {"x@x", "none"},
	    {R"("1.0")", "1.0"},
	    {R"(:"@")", R"(:"0123456789abcdef0123456789abcde")"}, // one bad chunk makes the whole list invalid
	    {": 12", ": 0"},
	    {R"("a")", R"("")"},
	    {R"("a")", R"("x/a")"},
	    {R"("a")", R"("x\\a")"},
	    {R"("a")", R"("..")"},
	    {R"("a")", R"("a\u0000b")"},
	    {R"("a")", R"("a\nb")"},
	    {R"("a")", R"("a\u0085b")"},
	};
	for (const auto& fault : FAULTS) {
		INFO(std::string(fault.first) << " -> " << std::string(fault.second));
		CHECK_FALSE(parse_with(fault.first, fault.second));
		// The same text must parse without validation, which shows that a rule refused it and not
		// the JSON syntax.
		CHECK(parse_with(fault.first, fault.second, /*is_validated=*/false));
	}
	// A manifest without base info, or a text that is not a JSON object, is refused even without
	// validation.
	CHECK_FALSE(parse_with("base_info", "other", /*is_validated=*/false));
	for (const char* const text : {"", "[]", "{", "<html>"})
		CHECK_FALSE(DownloadManifest::parse_manifest(text, false));
}
