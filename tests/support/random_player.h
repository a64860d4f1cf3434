// Plays the game by random touches, and checks its state between them.
#pragma once

#include "engine/core/random.h"
#include "engine/objects/living.h"
#include "game/enums/currency_source.h"
#include "game/enums/currency_type.h"
#include "tests/support/touch_targets.h"

#include <deque>
#include <map>
#include <string>
#include <vector>

namespace game {
class Currency;
}

// Taps, holds, drags, scrolls, types, presses the back key, minimises the game and lets days pass. It knows
// no screen: it touches the colliders that it finds, and prefers those that it has touched least. It advances
// the device's clock itself, so run_for() and run_until() must not be used while it exists.
class RandomPlayer : public engine::Living {
public:
	// How often each target was touched and each screen, popup, tutorial step and overlay was seen, by name.
	using Counts = std::map<std::string, int32_t>;

	RandomPlayer(uint32_t seed, Counts counts);

	// Plays for that many seconds of frames, or until it has quit the game or a check has failed. The game
	// may be in any state afterwards, such as in a transition.
	void play(double seconds);
	// Waits until input is free and nothing is in transition. Fails the test if that does not happen.
	void come_to_rest();

	const Counts& counts() const { return m_counts; }
	std::string describe() const; // what is open, and the latest moves

private:
	struct Payment {
		game::CurrencyType type;
		game::CurrencySource source;
		double change;
		bool operator==(const Payment&) const = default;
	};

	// ---- Moves
	void move();
	void tap();
	void tap_twice();
	void tap_anywhere();
	void hold();
	void drag();
	void scroll();
	void type();
	void press_back();
	void play_the_board();
	void wait();
	void minimise();
	void toggle_network();
	void skip_ahead();

	// ---- Checks
	void check_counters();
	void check_texts();
	void check_home();
	void check_way_out();
	void check_tutorial_moves_on();
	void check_payments();

	TouchTarget choose_target();
	engine::Vec2 any_place();
	bool one_in(int32_t count) { return m_random.range(0, count) == 0; }
	void note(const std::string& move);
	void hesitate();
	void pass(double seconds);
	void on_frame_start();
	void on_currency_changed(game::Currency& currency, double change, game::CurrencySource source);

	engine::Random m_random;
	Counts m_counts;
	std::deque<std::string> m_latest_moves;
	std::vector<Payment> m_payments; // since the current move began
	int32_t m_num_coupons_used = 0;  // when the current move began
	std::string m_tutorial_step;
	int32_t m_moves_in_tutorial_step = 0;
	bool m_is_hasty = false;
	bool m_is_tracing = false;
};
