// The player's account on the publisher's servers.
// Placeholder: account creation, login and logout; initialize() does nothing.
#pragma once

namespace hadrix {

class AccountsManager {
public:
	static void initialize() {}
};

} // namespace hadrix
