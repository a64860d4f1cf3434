// What players get who come back.
#pragma once

#include "game/base/manager_singleton.h"
#include "game/economy/wallet/currency_delta.h"

#include <memory>
#include <optional>

namespace game {

class CandyDefinition;

class ReturnToPlayerManager : public ManagerSingleton<ReturnToPlayerManager> {
	COMPONENT(ReturnToPlayerManager, ManagerSingleton<ReturnToPlayerManager>)
	static void setup() {}
	static void refresh() {}
	static bool IsPending() { return false; } // something waits to be put on the board
	static double SecondsRemaining() { return 0; }
	static std::shared_ptr<CandyDefinition> PendingCandy() { return {}; }
	static std::optional<CurrencyDelta> PendingCurrency() { return {}; }
};

} // namespace game
