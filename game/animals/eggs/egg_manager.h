// All eggs of the player.
#pragma once

#include "game/animals/eggs/egg_definition.h"
#include "game/base/manager_singleton.h"

#include <memory>
#include <vector>

namespace game {

class ObjectiveDefinition;

class Egg;
class EggBox;
enum class AnimalCategory : int32_t;
enum class EggSource : int32_t;

// Keeps every egg and egg box in the save; where they lie is up to BoardManager.
class EggManager : public ManagerSingleton<EggManager> {
	COMPONENT(EggManager, ManagerSingleton<EggManager>)
	FIELDS(m_definitions)

	static void setup();
	static void refresh() {}
	static bool IsUnlocked() { return true; } // animals hatch: the player has a use for eggs

	static std::shared_ptr<EggDefinition> get_definition(EggType type, AnimalCategory category);
	static std::shared_ptr<EggDefinition> get_definition(EggSource)
	{
		return {};
	} // none come by themselves yet

	// New ones have no socket yet; those that are destroyed go in the next frame.
	static std::shared_ptr<Egg> create_egg(const std::shared_ptr<EggDefinition>& definition,
	                                       EggSource source);
	static std::shared_ptr<Egg> create_egg(const std::shared_ptr<EggBox>& box); // what is in it
	static std::shared_ptr<EggBox> create_egg_box(const std::shared_ptr<EggDefinition>& definition,
	                                              EggSource source);
	static void destroy(const std::shared_ptr<Egg>& egg);
	static void destroy(const std::shared_ptr<EggBox>& box);
	static std::shared_ptr<Egg> get_egg_at_socket(int32_t index);
	static std::shared_ptr<EggBox> get_egg_box_at_socket(int32_t index);
	// Placeholder: the egg track, random eggs and the names of eggs.
	static std::shared_ptr<ObjectiveDefinition> ActiveObjective() { return {}; }
	static std::shared_ptr<EggDefinition> get_definition_random(AnimalCategory) { return {}; }
	static std::string get_display_name(EggType, AnimalCategory) { return {}; }

private:
	static void destroy_pending();
	static inline engine::RoutineSlot s_wait_to_destroy;

	std::vector<std::shared_ptr<EggDefinition>> m_definitions;
};

} // namespace game
