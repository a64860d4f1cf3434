// The worlds of the game and the order of their habitats.
#pragma once

#include "engine/core/event.h"
#include "game/animals/habitats/lineage_definition.h"
#include "game/base/manager_singleton.h"
#include "game/enums/currency_type.h"
#include "game/enums/lineage_type.h"
#include "game/util/ptr.h"

#include <string>
#include <vector>

namespace game {

class Animal;
class AnimalDefinition;
enum class AnimalType : int32_t;
enum class HabitatType : int32_t;
enum class SoundType : int32_t;

// A lineage is an ordered list of habitats with its own soft currency and music. Earth is the only one, and
// is always active. A lookup that finds nothing returns null, an empty value or Invalid.
class LineageManager : public ManagerSingleton<LineageManager> {
	COMPONENT(LineageManager, ManagerSingleton<LineageManager>)
	FIELDS(m_definitions)

	using HabitatTypes = std::vector<HabitatType>;

	static void setup();

	// ---- The active lineage
	static LineageType ActiveLineageType();
	static CurrencyType ActiveCurrencySoft() { return get_currency_soft(ActiveLineageType()); }
	static const HabitatTypes& ActiveHabitatTypes() { return get_habitat_types(ActiveLineageType()); }
	static bool IsActiveLineageFinal() { return is_final_lineage_type(ActiveLineageType()); }
	static void set_active_lineage(LineageType lineage_type);
	static inline engine::Event<LineageType /*previous*/, LineageType> on_lineage_changed_event;

	// ---- Lineages
	static Ptr<LineageDefinition> get_definition(LineageType lineage_type);
	static CurrencyType get_currency_soft(LineageType lineage_type);
	static SoundType get_lineage_music(LineageType lineage_type);
	static std::string get_lineage_sprite_name(LineageType lineage_type);
	static std::string get_lineage_texture_name(LineageType lineage_type);
	static LineageType get_lineage_type(HabitatType habitat_type);
	static LineageType get_lineage_type(AnimalType animal_type);
	static LineageType get_lineage_type(const Ptr<AnimalDefinition>& definition);
	static LineageType get_lineage_type(const Ptr<Animal>& animal);
	static LineageType get_lineage_type(CurrencyType currency_soft);
	static LineageType get_lineage_type_final();
	static bool is_final_lineage_type(LineageType lineage_type)
	{
		return lineage_type == get_lineage_type_final();
	}
	static bool is_lineage_available(LineageType lineage_type) { return lineage_type == LineageType::Earth; }
	static bool is_lineage_unlocked(LineageType lineage_type) { return lineage_type == LineageType::Earth; }

	// ---- The order of habitats
	static const HabitatTypes& get_habitat_types(LineageType lineage_type);
	static HabitatType get_habitat_type_first(LineageType lineage_type = ActiveLineageType());
	static HabitatType get_habitat_type_last(LineageType lineage_type = ActiveLineageType());
	static HabitatType get_habitat_type_next(HabitatType habitat_type);
	static HabitatType get_habitat_type_previous(HabitatType habitat_type);
	static HabitatType get_next(HabitatType habitat_type) { return get_habitat_type_next(habitat_type); }
	static HabitatType get_previous(HabitatType habitat_type)
	{
		return get_habitat_type_previous(habitat_type);
	}
	// The portal habitats that lead out of and into a lineage.
	static HabitatType get_transition_away(LineageType lineage_type);
	static HabitatType get_transition_to(LineageType lineage_type);

private:
	template<class Test> static Ptr<LineageDefinition> find_definition(Test test);

	std::vector<Ptr<LineageDefinition>> m_definitions;
};

} // namespace game
