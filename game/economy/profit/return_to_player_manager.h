// Gives part of what the player spends back as boxes on the board.
#pragma once

#include "game/base/manager_singleton.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/util/ptr.h"
#include "game/util/weighted_object.h"

#include <optional>

namespace game {

class CandyDefinition;

ENUM(ReturnToPlayerRewardType, Invalid = -1, Candy = 3012222, CurrencyPremium = 3213366,
     CurrencySoft = 3215566)

// Keeps saved totals of the soft currency spent and returned. While the returned share is below the ratio,
// the manager holds one candy or amount of currency pending. The board view spawns it as a box, and the
// creation of that box settles the debt. The pending item is not saved.
class ReturnToPlayerManager : public ManagerSingleton<ReturnToPlayerManager> {
	COMPONENT(ReturnToPlayerManager, ManagerSingleton<ReturnToPlayerManager>)
	FIELDS(m_empty_socket_requirement, m_session_requirement_theoretical)

	using RewardType = ReturnToPlayerRewardType;
	class RewardWeight : public WeightedInt {
	public:
		RewardWeight(ReturnToPlayerRewardType type, int32_t weight) : WeightedInt(int32_t(type), weight) {}
		ReturnToPlayerRewardType RewardType() const { return ReturnToPlayerRewardType(Value()); }
		bool is_valid() const override { return RewardType() != ReturnToPlayerRewardType::Invalid; }
	};

	static constexpr double POLL_RATE = 0.5; // Seconds between evaluations that had to be put off.

	static void setup();
	static void refresh();  // At each session: settles the last one and may offer a first gift.
	static void evaluate(); // Chooses the next item if there is a debt.
	static bool IsUnlocked();

	// ---- The pending item
	static bool IsPending() { return s_pending_candy || s_pending_currency; }
	static const Ptr<CandyDefinition>& PendingCandy() { return s_pending_candy; }
	static const std::optional<CurrencyDelta>& PendingCurrency() { return s_pending_currency; }
	static double SecondsRemaining(); // until it may spawn

	// ---- The totals, in soft currency
	static double CurrencySoftSpent();
	static double CurrencySoftReturned();
	static double CurrencySoftAccumulated(); // The debt that is still to be returned.

	// ---- Tuning
	static int32_t EmptySocketRequirement() { return Data() ? Data()->m_empty_socket_requirement : 0; }
	static int32_t SessionRequirementTheoretical();
	static int32_t PlayerLevelRequirement();
	static double Ratio();
	static double CoefficientsCurrencyDecreaser();
	static double CoefficientsProductCandyPrice();
	static float SpawnSecondsMin();
	static float SpawnSecondsMax();

private:
	struct Listeners;

	static void evaluate_next_frame() { wait_to_call(evaluate, s_wait_to_evaluate); }
	static void evaluate_session();
	static void evaluate_initial();
	static engine::Routine measure_routine();
	// These draw from their pool by weight, or else uniformly.
	static void build_candy(bool is_weighted);
	static void build_currency_premium(bool is_weighted);
	static void build_currency_soft(bool is_weighted);

	static inline Ptr<CandyDefinition> s_pending_candy;
	static inline std::optional<CurrencyDelta> s_pending_currency;
	static inline engine::RoutineSlot s_coroutine_measure;
	static inline engine::RoutineSlot s_wait_to_evaluate;

	int32_t m_empty_socket_requirement = 0;        // Empty sockets needed before an item is chosen.
	int32_t m_session_requirement_theoretical = 0; // The first session that is compared with the reference.
};

} // namespace game
