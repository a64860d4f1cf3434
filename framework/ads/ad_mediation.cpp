/*
 * Keeps the providers of one placement and chooses which of them to ask. Fallback walks down the
 * priorities: get_next_highest_priority() finds the level, and pick_provider() draws among the
 * providers on it. Each lookup scans the whole list, so the choice of level does not depend on
 * sort_providers() having run.
 */
#include "framework/ads/ad_mediation.h"

#include "engine/values/date.h"

#include <algorithm>
#include <utility>

namespace hadrix {

AdMediation::AdMediation(ServiceType type, std::string placement_alias)
    : m_placement_alias(std::move(placement_alias)),
      m_type(type),
      m_random(uint32_t(engine::Date::utc_now().ticks()))
{}

bool AdMediation::is_match(const std::string& placement_alias, ServiceType type) const
{
	return m_placement_alias == placement_alias && m_type == type;
}

void AdMediation::add_provider(AdProvider provider)
{
	m_list_providers.push_back(std::make_shared<AdProvider>(std::move(provider)));
}

void AdMediation::sort_providers()
{
	std::ranges::stable_sort(
	    m_list_providers, [](const Provider& a, const Provider& b) { return a->m_priority > b->m_priority; });
}

int32_t AdMediation::get_next_highest_priority(int32_t priority) const
{
	int32_t highest = NO_PRIORITY;
	for (const Provider& provider : m_list_providers)
		if (provider->m_priority < priority) highest = std::max(highest, provider->m_priority);
	return highest;
}

AdMediation::Provider AdMediation::get_provider(int32_t priority)
{
	m_curr_priority = priority;
	return pick_provider(priority);
}

AdMediation::Provider AdMediation::pick_provider(int32_t priority)
{
	// Every provider of this priority has the same chance. With three matches, each takes 1/3 off
	// the roll: 0.5 falls to about 0.17, then to about -0.17, so the second match is returned.
	const auto has_priority = [&](const Provider& provider) { return provider->m_priority == priority; };
	const auto count = std::ranges::count_if(m_list_providers, has_priority);
	if (count == 0) return nullptr;
	double rest = m_random.next_double();
	for (const Provider& provider : m_list_providers) {
		if (!has_priority(provider)) continue;
		rest -= 1.0 / double(count);
		if (rest <= 0) return provider;
	}
	return nullptr;
}

} // namespace hadrix
