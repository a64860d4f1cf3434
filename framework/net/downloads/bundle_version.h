// The version of a content bundle.
#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string_view>

namespace hadrix {

// Versions compare number by number. A missing number is -1, so "2.3" is lower than "2.3.0".
struct BundleVersion {
	int32_t Major = 0;
	int32_t Minor = 0;
	int32_t Build = -1;
	int32_t Revision = -1;

	// Accepts two to four numbers, none negative, separated by points. Returns nullopt for any other text.
	static std::optional<BundleVersion> parse(std::string_view text);
	auto operator<=>(const BundleVersion&) const = default;
};

} // namespace hadrix
