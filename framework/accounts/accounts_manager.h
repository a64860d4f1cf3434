// The player's account on the maker's servers.
#pragma once

namespace hadrix {

class AccountsManager {
public:
	static void initialize() {}
};

} // namespace hadrix
