// Counts the eggs, animal draws and prizes of festivals' finales that bring no new species, from the game's
// events.
#pragma once

#include "engine/objects/living.h"
#include "game/util/ptr.h"

#include <cstdint>
#include <vector>

namespace game {
class Animal;
class CurrencyDelta;
class Egg;
class ProductAnimalGacha;
class RewardBundle;
class ValidationBehavior;
enum class EggType : int32_t;
enum class PurchaseType : int32_t;
} // namespace game

struct Share {
	int32_t part = 0;
	int32_t whole = 0;
};

// It is plain data, because a child process fills it in shared memory.
struct Duplicates {
	Share eggs;
	Share late_eggs; // those after the first week, which a player notices more
	Share draws;     // those that took a ticket or gems
	// The prize of a festival's finale is an egg and a silver ticket. It counts once either has brought a new
	// species, or both have brought none.
	Share prizes;
};

class DuplicateCounter : public engine::Living {
public:
	explicit DuplicateCounter(Duplicates& result);

	// Returns the length of the longest row of duplicates from eggs, each of which could have held a species
	// that the furthest habitat lacked.
	int32_t longest_row() const { return m_longest_row; }

private:
	struct Prize {
		game::EggType egg_type;
		bool has_egg = true; // that has not hatched yet
		bool has_ticket;     // that has not been spent yet
	};

	void on_egg_hatched(const game::Ptr<game::Egg>& egg, const game::Ptr<game::Animal>& animal,
	                    bool is_duplicate);
	void on_animal_drawn(game::ProductAnimalGacha& spin, const game::CurrencyDelta& price, game::PurchaseType,
	                     game::ValidationBehavior*);
	void on_bundle_claimed(const game::Ptr<game::RewardBundle>& bundle);
	void settle(std::vector<Prize>::iterator prize, bool Prize::* item, bool is_duplicate);

	Duplicates& m_result;
	int32_t m_row = 0;
	int32_t m_longest_row = 0;
	std::vector<Prize> m_prizes; // without an outcome yet, the oldest first
};
