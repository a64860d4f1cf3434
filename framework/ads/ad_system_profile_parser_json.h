// Reads and writes ad profiles as JSON.
#pragma once

#include "engine/values/value.h"

#include <memory>
#include <string>

namespace hadrix {

class AdMediation;
class AdSystemProfile;

// A profile maps each ad type to its placements, and each placement to its providers, the first to be asked
// first. Banners list only the names of their providers.
//
//	{"IncentVideo": {"incent_video": [{"Provider": "A", "ProviderPlacementID": "video"}]},
//	 "Banner": {"map": ["A", "B"]}}
class AdSystemProfileParserJSON {
public:
	static constexpr const char* KEY_PROVIDER = "Provider";
	static constexpr const char* KEY_PROVIDER_PLACEMENT_ID = "ProviderPlacementID";

	// Returns null unless the text is a JSON object with members. Faulty entries are logged and skipped.
	static std::shared_ptr<AdSystemProfile> parse(const std::string& profile_name, const std::string& text);
	static std::string generate_profile_file(AdSystemProfile& profile); // sorts each placement's providers

private:
	static void parse_providers(AdMediation& placement, const engine::ValueList* providers);
};

} // namespace hadrix
