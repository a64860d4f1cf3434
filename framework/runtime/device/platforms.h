// The platform that the program reports.
#pragma once

#include "engine/values/enum.h"

namespace hadrix {

ENUM(Platform, iPhone = 1, WebPlayer = 2, iPad = 3, iPhoneRetina = 4, Standalone = 5, Android = 6,
     FlashPlayer = 7, NaCl = 8, iPadRetina = 9)

// The desktop build reports itself as Android; the differences are handled in the platform plugins.
class Platforms {
public:
	static constexpr bool IsiOS() { return false; }
	static constexpr Platform platform() { return Platform::Android; }
};

} // namespace hadrix
