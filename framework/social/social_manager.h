// The player's accounts with social networks.
#pragma once

namespace hadrix {

class SocialManager {
public:
	static void login_all() {}
};

} // namespace hadrix
