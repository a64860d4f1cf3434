// An animation curve through time/value keys. It may overshoot between keys.
#pragma once

#include <string_view>
#include <vector>

namespace engine {

class Curve {
public:
	struct Key {
		float time;
		float value;
		float slope_in = 0;
		float slope_out = 0;
		bool operator==(const Key&) const = default;
	};

	Curve() = default;
	explicit Curve(std::vector<Key> keys); // sorted by time
	static Curve linear(float time_from, float from, float time_to, float to);
	// Parses keys such as "0:0 0.55:1.12 1:1" into a smooth curve; "time:value:slope" sets a key's slope.
	// Returns an empty curve if the text is malformed.
	static Curve parse(std::string_view keys);

	float evaluate(float time) const; // flat beyond the ends; 0 without keys
	float duration() const { return m_keys.empty() ? 0 : m_keys.back().time; }
	const std::vector<Key>& keys() const { return m_keys; }
	bool empty() const { return m_keys.empty(); }
	bool operator==(const Curve&) const = default;

private:
	std::vector<Key> m_keys;
};

} // namespace engine
