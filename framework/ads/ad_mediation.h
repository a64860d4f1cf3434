// One placement of an ad profile, and the ad networks that serve it.
#pragma once

#include "engine/core/random.h"
#include "engine/values/enum.h"

#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <string>
#include <vector>

namespace hadrix {

struct AdProvider {
	std::string m_provider; // the identity of an adapter
	int32_t m_priority = 0;
	std::optional<std::string> m_provider_placement_id = {};
	std::string m_params = {}; // passed to a banner adapter
};

// A request goes to the provider of the highest priority, and after each failure to the next lower one.
// Among providers of equal priority, one is picked at random and the others are not asked.
class AdMediation {
public:
	CLASS_ENUM(ServiceType, Interstitial = 0, IncentVideo = 1, Banner = 2, Offerwall = 3)
	using Provider = std::shared_ptr<const AdProvider>;
	static constexpr int32_t ABOVE_ALL_PRIORITIES = std::numeric_limits<int32_t>::max();
	static constexpr int32_t NO_PRIORITY = -1;

	AdMediation(ServiceType type, std::string placement_alias);

	ServiceType Type() const { return m_type; }
	const std::string& PlacementAlias() const { return m_placement_alias; }
	const std::vector<Provider>& Providers() const { return m_list_providers; }
	bool is_match(const std::string& placement_alias, ServiceType type) const;
	void add_provider(AdProvider provider);
	void sort_providers(); // by descending priority

	int32_t get_highest_priority() const { return get_next_highest_priority(ABOVE_ALL_PRIORITIES); }
	int32_t get_next_highest_priority(int32_t priority) const; // NO_PRIORITY if none is lower
	int32_t get_curr_priority() const { return m_curr_priority; }

	// These make the priority the current one, and return null if no provider has it.
	Provider get_provider(int32_t priority);
	Provider get_first_provider() { return get_provider(get_highest_priority()); }
	Provider get_next_provider() { return get_provider(get_next_highest_priority(m_curr_priority)); }
	// Like get_provider(), but leaves the current priority alone.
	Provider pick_provider(int32_t priority);

	bool m_cache_placement = false; // the current request loads an ad without showing it

private:
	std::string m_placement_alias;
	ServiceType m_type;
	std::vector<Provider> m_list_providers;
	int32_t m_curr_priority = ABOVE_ALL_PRIORITIES;
	engine::Random m_random;
};

} // namespace hadrix
