/*
 * Reads version text number by number, cutting each off the front until no point is left.
 */
#include "framework/net/downloads/bundle_version.h"

#include "engine/values/number_text.h"

namespace hadrix {

std::optional<BundleVersion> BundleVersion::parse(std::string_view text)
{
	if (text.find('.') == text.npos) return {};
	BundleVersion version;
	for (int32_t* const number : {&version.Major, &version.Minor, &version.Build, &version.Revision}) {
		const size_t point = text.find('.');
		*number = engine::parse_int(text.substr(0, point)).value_or(-1);
		if (*number < 0) return {};
		if (point == text.npos) return version;
		text.remove_prefix(point + 1);
	}
	// A fourth number followed by another point, as in "1.2.3.4.5", ends here.
	return {};
}

} // namespace hadrix
