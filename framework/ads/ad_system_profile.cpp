/*
 * Keeps a list of placements for each ad type, in the order in which they were added, and searches
 * it by alias.
 */
#include "framework/ads/ad_system_profile.h"

namespace hadrix {

using ServiceType = AdMediation::ServiceType;

AdSystemProfile::AdSystemProfile(std::string name) : m_name(std::move(name))
{
	// Each declared type gets an empty list up front, because get_placements() uses at(), which
	// throws on a missing key.
	for (const auto& type : engine::members_of<ServiceType>()) m_placements[ServiceType(type.value)] = {};
}

void AdSystemProfile::add_mediation(std::shared_ptr<AdMediation> placement)
{
	Placements& placements = m_placements[placement->Type()];
	placements.push_back(std::move(placement));
}

std::shared_ptr<AdMediation> AdSystemProfile::get_mediation(const std::string& alias, ServiceType type) const
{
	for (const auto& placement : get_placements(type))
		if (placement->is_match(alias, type)) return placement;
	return nullptr;
}

void AdSystemProfile::remove_mediation(ServiceType type, const std::string& alias)
{
	std::erase_if(m_placements[type],
	              [&](const auto& placement) { return placement->is_match(alias, type); });
}

} // namespace hadrix
