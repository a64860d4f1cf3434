/*
 * Turns JSON text into a profile and back. parse() walks the types, then their placements, and
 * parse_providers() turns each provider's position in its list into a priority.
 * generate_profile_file() sorts the providers before writing them, because position is all that
 * the text keeps of a priority. Gaps therefore close on a round trip: priorities 2 and 0 are
 * written as two entries and read back as 1 and 0.
 */
#include "framework/ads/ad_system_profile_parser_json.h"

#include "engine/core/log.h"
#include "engine/values/number_text.h"
#include "framework/ads/ad_system_profile.h"
#include "framework/runtime/text/mini_json_extensions.h"

#include <optional>
#include <utility>

namespace hadrix {

using engine::Value;
using engine::ValueList;
using engine::ValueMap;
using Parser = AdSystemProfileParserJSON;
using ServiceType = AdMediation::ServiceType;

// A type is given by its name or its number.
static std::optional<ServiceType> parse_type(const std::string& key)
{
	// Text that is neither a name nor a number becomes -1, which is_declared() turns away.
	const auto type = engine::parse_enum(key, ServiceType(engine::parse_int(key).value_or(-1)));
	return engine::is_declared(type) ? std::optional(type) : std::nullopt;
}

static void report(const char* what, const AdMediation& placement)
{
	engine::log_error(std::string("AdSystemProfileParserJSON: parse_providers: could not parse ") + what +
	                  " for " + placement.PlacementAlias());
}

static void add_provider(AdMediation& placement, const ValueMap& entry, int32_t priority)
{
	if (entry.empty()) return;
	const Value* const name = entry.find(Parser::KEY_PROVIDER);
	if (!name) return report("Provider key", placement);
	AdProvider provider{name->get_or(std::string()), priority};
	// A missing ID key is logged, but the provider is added all the same, without an ID. A null ID
	// is accepted silently, since write_providers() writes one for a provider that has none.
	if (const Value* const id = entry.find(Parser::KEY_PROVIDER_PLACEMENT_ID); !id)
		report("ProviderID or deprecated PlacementID key", placement);
	else if (const std::string* const text = id->get_if<std::string>())
		provider.m_provider_placement_id = *text;
	placement.add_provider(std::move(provider));
}

std::shared_ptr<AdSystemProfile> Parser::parse(const std::string& profile_name, const std::string& text)
{
	const std::optional<ValueMap> types = MiniJsonExtensions::dictionary_from_json(text);
	if (!types || types->empty()) return nullptr;
	const auto profile = std::make_shared<AdSystemProfile>(profile_name);
	for (const auto& [key, value] : *types) {
		const std::optional<ServiceType> type = parse_type(key);
		const ValueMap* const placements = value.get_if<ValueMap>();
		if (!type || !placements) continue;
		for (const auto& [alias, providers] : *placements) {
			const auto placement = std::make_shared<AdMediation>(*type, alias);
			// A placement whose providers are missing or faulty is still added, so a lookup by
			// alias finds it, though without those providers.
			parse_providers(*placement, providers.get_if<ValueList>());
			profile->add_mediation(placement);
		}
	}
	return profile;
}

// The last entry has priority 0. A skipped entry leaves a gap in the priorities.
void Parser::parse_providers(AdMediation& placement, const ValueList* providers)
{
	if (!providers || providers->empty()) return report("providers", placement);
	const bool is_banner = placement.Type() == ServiceType::Banner;
	auto priority = int32_t(providers->size());
	for (const Value& entry : *providers) {
		// Counts down before the entry is looked at, so a skipped entry uses up its number: for a
		// banner, ["A", null, "B"] gives A priority 2 and B priority 0.
		--priority;
		if (is_banner && !entry.is_nothing())
			placement.add_provider({entry.text(), priority});
		else if (const ValueMap* const members = entry.get_if<ValueMap>())
			add_provider(placement, *members, priority);
	}
	if (is_banner && placement.Providers().empty()) report("provider names", placement);
}

static ValueList write_providers(const AdMediation& placement)
{
	ValueList providers;
	for (const AdMediation::Provider& provider : placement.Providers()) {
		const std::optional<std::string>& id = provider->m_provider_placement_id;
		if (placement.Type() == ServiceType::Banner)
			providers.emplace_back(provider->m_provider);
		else
			providers.emplace_back(ValueMap{{Parser::KEY_PROVIDER, provider->m_provider},
			                                {Parser::KEY_PROVIDER_PLACEMENT_ID, id ? Value(*id) : Value()}});
	}
	return providers;
}

std::string Parser::generate_profile_file(AdSystemProfile& profile)
{
	ValueMap types;
	for (const auto& type : engine::members_of<ServiceType>()) {
		ValueMap placements;
		for (const auto& placement : profile.get_placements(ServiceType(type.value))) {
			placement->sort_providers();
			placements.set(placement->PlacementAlias(), write_providers(*placement));
		}
		// A type without placements is written as an empty object, so the text of an empty profile
		// still has members and parse() accepts it.
		types.set(type.name, std::move(placements));
	}
	return MiniJsonExtensions::to_json(types).value_or("");
}

} // namespace hadrix
