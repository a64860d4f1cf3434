#include "engine/values/curve.h"

#include "engine/values/number_text.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {

static float steepness(const Curve::Key& from, const Curve::Key& to)
{
	return to.time > from.time ? (to.value - from.value) / (to.time - from.time) : 0;
}

Curve::Curve(std::vector<Key> keys) : m_keys(std::move(keys))
{
	std::ranges::stable_sort(m_keys, {}, &Key::time);
}

Curve Curve::linear(float time_from, float from, float time_to, float to)
{
	const float slope = steepness({time_from, from}, {time_to, to});
	return Curve({{time_from, from, slope, slope}, {time_to, to, slope, slope}});
}

// A key at a peak or valley gets a level slope, so that the curve does not overshoot the authored values.
static float slope_through(const Curve::Key& before, const Curve::Key& key, const Curve::Key& after)
{
	const bool turns = (key.value - before.value) * (after.value - key.value) <= 0;
	return turns ? 0 : steepness(before, after);
}

static void smooth(std::vector<Curve::Key>& keys, const std::vector<bool>& is_fixed)
{
	const size_t last = keys.size() - 1;
	const auto set = [&](size_t i, float slope) {
		if (!is_fixed[i]) keys[i].slope_in = keys[i].slope_out = slope;
	};
	for (size_t i = 1; i < last; ++i) set(i, slope_through(keys[i - 1], keys[i], keys[i + 1]));
	if (last == 0) return;
	// The first and the last key get the slope at which the curve has no curvature there.
	const float first_step = steepness(keys[0], keys[1]), last_step = steepness(keys[last - 1], keys[last]);
	const bool is_plain = last == 1 && !is_fixed[0] && !is_fixed[1];
	set(0, is_plain ? first_step : (3 * first_step - keys[1].slope_in) / 2);
	set(last, is_plain ? last_step : (3 * last_step - keys[last - 1].slope_out) / 2);
}

Curve Curve::parse(std::string_view text)
{
	if (text.find(',') != text.npos) return {}; // parse_float would read 0,5 as 5.
	std::vector<Key> keys;
	std::vector<bool> is_fixed;
	while (true) {
		text.remove_prefix(std::min(text.size(), text.find_first_not_of(" \t\n")));
		if (text.empty()) break;
		std::string_view word = text.substr(0, text.find_first_of(" \t\n"));
		text.remove_prefix(word.size());

		float numbers[3] = {};
		size_t count = 0;
		while (true) {
			const size_t colon = word.find(':');
			const auto number = parse_float(word.substr(0, colon));
			if (!number || count == 3) return {};
			numbers[count++] = *number;
			if (colon == word.npos) break;
			word.remove_prefix(colon + 1);
		}
		if (count < 2 || (!keys.empty() && numbers[0] < keys.back().time)) return {};
		keys.push_back({numbers[0], numbers[1], numbers[2], numbers[2]});
		is_fixed.push_back(count == 3);
	}
	if (!keys.empty()) smooth(keys, is_fixed);
	return Curve(std::move(keys));
}

float Curve::evaluate(float time) const
{
	if (m_keys.empty()) return 0;
	const auto next = std::ranges::upper_bound(m_keys, time, {}, &Key::time);
	if (next == m_keys.begin()) return next->value;
	const Key& from = *(next - 1);
	if (next == m_keys.end()) return from.value;

	const float length = next->time - from.time, t = (time - from.time) / length;
	const float slope_from = from.slope_out * length, slope_to = next->slope_in * length;
	if (std::isinf(slope_from) || std::isinf(slope_to)) return from.value; // a step
	const float rise = next->value - from.value;
	return from.value + t * (slope_from + t * (3 * rise - 2 * slope_from - slope_to +
	                                           t * (slope_from + slope_to - 2 * rise)));
}

} // namespace engine
