// Lines through keys of time and value, for motion.
#pragma once

#include <string_view>
#include <vector>

namespace engine {

// A smooth line through its keys; before the first and behind the last it keeps their values. It may
// overshoot.
class Curve {
public:
	struct Key {
		float time, value, slope_in, slope_out;
	};

	Curve() = default; // the straight line from 0:0 to 1:1
	explicit Curve(std::vector<Key> keys) : m_keys(std::move(keys)) {}
	// Reads "0:0 0.55:1.12 1:1"; a third number fixes the slope at its key. False when the text is wrong.
	bool parse(std::string_view text);

	float operator()(float time) const;
	const std::vector<Key>& keys() const { return m_keys; }

private:
	void smooth(const std::vector<bool>& is_fixed);
	std::vector<Key> m_keys; // in order of time; none for the straight line
};

} // namespace engine
