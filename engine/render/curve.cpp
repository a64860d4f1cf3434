#include "engine/render/curve.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

bool Curve::parse(std::string_view text)
{
	std::vector<Key> keys;
	std::vector<bool> is_fixed;
	const char *at = text.data(), *end = at + text.size();
	while (at != end) {
		float parts[3]{};
		int count = 0;
		do {
			const auto [next, error] = std::from_chars(at, end, parts[count]);
			if (error != std::errc() || !std::isfinite(parts[count])) return false;
			at = next;
			count++;
		} while (count < 3 && at != end && *at == ':' && ++at);
		if (count < 2 || (at != end && *at != ' ')) return false;
		if (!keys.empty() && parts[0] <= keys.back().time) return false;
		keys.push_back({parts[0], parts[1], parts[2], parts[2]});
		is_fixed.push_back(count == 3);
		while (at != end && *at == ' ') at++;
	}
	if (keys.empty()) return false;
	m_keys = std::move(keys);
	smooth(is_fixed);
	return true;
}

// The slope at a key is the mean of those of the lines that meet there.
void Curve::smooth(const std::vector<bool>& is_fixed)
{
	const auto slope = [this](size_t i) {
		return (m_keys[i + 1].value - m_keys[i].value) / (m_keys[i + 1].time - m_keys[i].time);
	};
	const size_t last = m_keys.size() - 1;
	for (size_t i = 0; i <= last && last > 0; i++)
		if (!is_fixed[i])
			m_keys[i].slope_in = m_keys[i].slope_out =
			    (slope(i == 0 ? 0 : i - 1) + slope(i == last ? last - 1 : i)) / 2;
}

float Curve::operator()(float time) const
{
	if (m_keys.empty()) return std::clamp(time, 0.f, 1.f);
	const auto next = std::upper_bound(m_keys.begin(), m_keys.end(), time,
	                                   [](float t, const Key& key) { return t < key.time; });
	if (next == m_keys.begin()) return m_keys.front().value;
	if (next == m_keys.end()) return m_keys.back().value;
	const Key &a = next[-1], &b = *next;
	const float length = b.time - a.time, t = (time - a.time) / length, u = 1 - t;
	return u * u * (1 + 2 * t) * a.value + t * t * (3 - 2 * t) * b.value + t * u * u * length * a.slope_out -
	       t * t * u * length * b.slope_in;
}

} // namespace engine
