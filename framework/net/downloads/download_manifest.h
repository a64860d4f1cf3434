// The content manifest: which bundles exist, in which versions, and the size and checksum of each chunk.
#pragma once

#include "engine/values/value.h"
#include "framework/net/downloads/bundle_version.h"

#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace hadrix {

// The fields are named after the members of the JSON document. A text that is absent there is empty here.
class DownloadManifest {
public:
	// An MD5 text is valid if it contains a match anywhere.
	static constexpr const char* REGEX_MD5 = "(?i)[0-9a-f]{32}";

	struct BaseInfo {
		int32_t dlc_system_version = 0;
		std::optional<std::string>
		    dlc_system_long_version_code;  // "major.minor"; may be absent, but not empty
		int32_t manifest_file_version = 0; // rises with every published manifest
		std::optional<engine::ValueMap> additional_data;

		bool validate() const;
		int32_t DlcMajorVersion() const; // of the long version code; 0 if that does not parse
		int32_t DlcMinorVersion() const;

	private:
		void parse_long_version_code() const;
		mutable int32_t m_major_version = 0;
		mutable int32_t m_minor_version = 0;
	};

	struct ChunkInfo {
		int64_t size_in_bytes = 0;
		std::string md5;

		bool validate() const;
	};

	// One published build of a bundle.
	struct IndividualBundleInfo {
		int32_t major_bundle_version = 0;
		int32_t minor_bundle_version = 0;
		int64_t size_in_bytes = 0;
		std::string md5; // of the whole file; downloads are checked by chunk, never against this
		std::string engine_crc_string;
		std::optional<uint32_t> engine_crc; // verified when the bundle is opened
		std::string min_app_version;        // compared as a decimal number: "1.10" is lower than "1.9"
		std::string bundle_build_commit;
		std::vector<ChunkInfo> chunk_info; // in download order
		std::optional<engine::ValueMap> additional_data;
		std::string VersionString; // "major.minor"
		BundleVersion Version;

		bool validate() const;
	};

	struct BundleInfo {
		std::string bundle_id;
		std::map<int32_t, IndividualBundleInfo, std::greater<>> major_bundle_versions; // highest major first

		// The id becomes part of file names, so it must hold no slash, backslash, ".." or control character.
		bool validate() const;
	};

	// Returns nullopt if the text is not a JSON object with a member "base_info". With validation, invalid
	// builds and bundles are left out, and a manifest with invalid base information or no bundle is refused.
	static std::optional<DownloadManifest> parse_manifest(std::string_view text,
	                                                      bool fail_on_validation_error);
	bool validate() const { return ManifestBaseInfo && !BundleInfoList.empty(); }
	std::string serialize_to_json() const; // indented, in the form that parse_manifest() reads

	std::optional<BaseInfo> ManifestBaseInfo;
	std::vector<BundleInfo> BundleInfoList; // in document order
};

} // namespace hadrix
