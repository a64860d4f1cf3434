// The player's accounts with social networks.
// Placeholder: the social network services; login_all() does nothing.
#pragma once

namespace hadrix {

class SocialManager {
public:
	static void login_all() {}
};

} // namespace hadrix
