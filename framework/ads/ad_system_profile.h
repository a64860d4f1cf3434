// The placements of one platform, by ad type.
#pragma once

#include "framework/ads/ad_mediation.h"

#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace hadrix {

class AdSystemProfile {
public:
	using Placements = std::vector<std::shared_ptr<AdMediation>>;

	explicit AdSystemProfile(std::string name);

	const std::string& Name() const { return m_name; }
	const Placements& get_placements(AdMediation::ServiceType type) const { return m_placements.at(type); }
	void add_mediation(std::shared_ptr<AdMediation> placement);
	// Returns the first match, or null. Aliases are case-sensitive.
	std::shared_ptr<AdMediation> get_mediation(const std::string& alias, AdMediation::ServiceType type) const;
	void remove_mediation(AdMediation::ServiceType type, const std::string& alias); // removes all matches

private:
	std::string m_name;
	std::map<AdMediation::ServiceType, Placements> m_placements;
};

} // namespace hadrix
