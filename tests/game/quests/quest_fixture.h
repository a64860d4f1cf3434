// Helpers for tests that play the whole game with quests of their own.
#pragma once

#include "engine/content/builder.h"
#include "engine/content/document.h"
#include "engine/core/loop.h"
#include "game/enums/currency_source.h"
#include "game/quests/quest_manager.h"
#include "tests/game/animals/egg_fixture.h"
#include "tests/game/shop/shop_fixture.h"

#include <string>
#include <vector>

namespace quest_test {

using namespace game;
using hadrix::ABVariables;
using shop::field;

using Categories = std::vector<Ptr<QuestDefinitionCategory>>;

// Returns the records of `m_definitions` that a manager of class T gets from this content text.
template<class T, class Records> Records read_definitions(const std::string& records)
{
	const auto document = engine::Document::parse("test", "<box class=\"" + std::string(T::CLASS_NAME) +
	                                                          "\">" + records + "</box>");
	engine::SceneObject* const object =
	    engine::Builder().build(*document, document->root, "Test", engine::Loop::current().root());
	REQUIRE(object);
	const Records definitions = field<Records>(*object->get<T>(), "definitions");
	object->destroy();
	return definitions;
}

inline std::string category(const std::string& name, const std::string& quests)
{
	return "<record field='definitions' quest_category='" + name + "'>" + quests + "</record>";
}

inline std::string quest(const std::string& id, const std::string& attributes,
                         const std::string& children = {})
{
	return "<record field='definitions' unique_id='" + id + "' " + attributes + ">" + children + "</record>";
}

// Gives the manager its definitions and slot levels before it is set up, and goes to a habitat with an
// animal.
inline void start_with(const std::string& categories, const std::string& slot_levels = "1|1|1")
{
	run_until([] { return QuestManager::Data(); });
	ABVariables::QUESTS_PLAYER_LEVEL_REQUIREMENT->var_value_changed_listener(slot_levels);
	ABVariables::DAILY_REWARD_PLAYER_LEVEL_REQUIREMENT->var_value_changed_listener(999);
	field<Categories>(*QuestManager::Data(), "definitions") =
	    read_definitions<QuestManager, Categories>(categories);
	habitat_test::start_in_meadow(1);
	habitat_test::remove_eggs();
	CandyManager::stop_all_coroutines();
	if (!QuestManager::IsUnlocked())
		QuestManager::refresh(); // as the next start does while the player is below the level of every slot
}

// Activates a quest that is not among the manager's definitions.
inline Ptr<Quest> activate(const std::string& attributes, const std::string& children = {})
{
	static int s_count = 0;
	const std::string text = category("Standard", quest(std::to_string(++s_count), attributes, children));
	const Ptr<QuestDefinition> definition =
	    read_definitions<QuestManager, Categories>(text)[0]->Definitions()[0];
	const Ptr<Quest> activated =
	    QuestManager::activate_quest(definition, /*is_cooldown_relevant=*/false, QuestSource::UnitTest);
	REQUIRE(activated);
	return activated;
}

inline void remove_all()
{
	for (const Ptr<Quest>& each : QuestManager::get_quests_active()) QuestManager::remove(each);
	Player::step(4);
}

// Returns the ids of the quests in the slots, with a dash for an empty one: "a - c".
inline std::string slots()
{
	std::string text;
	for (const Ptr<Quest>& each : QuestManager::get_quests_active())
		text += (text.empty() ? "" : " ") + (each ? each->UniqueID() : "-");
	return text;
}

inline void add(CurrencyType type, double amount)
{
	CurrencyManager::add_amount(type, amount, CurrencySource::Debug);
}

} // namespace quest_test
