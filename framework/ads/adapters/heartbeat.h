// The growing waits with which an adapter asks its offerwall for new points.
#pragma once

#include <algorithm>
#include <cstddef>
#include <vector>

namespace hadrix {

inline const std::vector<float> DEFAULT_HEARTBEAT_SECONDS{1, 2, 4, 8, 10, 15};

// Returns the wait at `index`, in seconds, and moves the index on unless it is the last.
inline float take_heartbeat_wait(const std::vector<float>& authored_waits, size_t& index)
{
	const std::vector<float>& waits = authored_waits.empty() ? DEFAULT_HEARTBEAT_SECONDS : authored_waits;
	index = std::min(index, waits.size() - 1);
	return waits[index + 1 < waits.size() ? index++ : index];
}

} // namespace hadrix
