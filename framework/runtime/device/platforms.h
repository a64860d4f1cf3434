// What the program says it runs on.
#pragma once

#include "engine/core/enum.h"

namespace hadrix {

ENUM(Platform, iPhone = 1, WebPlayer = 2, iPad = 3, iPhoneRetina = 4, Standalone = 5, Android = 6,
     FlashPlayer = 7, NaCl = 8, iPadRetina = 9)

// The desktop plays the part of an Android device. Where it differs, its plugins do.
class Platforms {
public:
	static constexpr bool IsiOS() { return false; }
	static constexpr Platform platform() { return Platform::Android; }
};

} // namespace hadrix
