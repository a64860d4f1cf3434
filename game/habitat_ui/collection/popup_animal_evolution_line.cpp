/*
 * Takes the evolution line from the arguments, stores it and, when the popup starts to show, fills
 * the cards and the title from the line's definition.
 */
#include "game/habitat_ui/collection/popup_animal_evolution_line.h"

#include "engine/ui/label.h"
#include "engine/ui/layout/layout_container.h"
#include "game/animals/animal_manager.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/text/string_cache.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"

namespace game {

void PopupAnimalEvolutionLine::show(const Arguments& arguments)
{
	// With fewer than two arguments the popup does not open.
	if (arguments.size() >= 2)
		invoke_show(EnumHelper::get_enum(arguments, game::AnimalEvolutionLine::Invalid), arguments);
}

void PopupAnimalEvolutionLine::invoke_show(game::AnimalEvolutionLine line, const Arguments& arguments)
{
	// Must be stored before the base class shows the popup, since `on_show_start` reads it.
	m_animal_evolution_line = line;
	PopupBase::show(arguments);
}

void PopupAnimalEvolutionLine::on_show_start()
{
	PopupBase::on_show_start();
	const Ptr<AnimalEvolutionDefinition> line = AnimalManager::get_definition(m_animal_evolution_line);
	if (!line) return dismiss(UISource::NullReference);
	const std::vector<AnimalType>& stages = line->AnimalTypes();
	// With four cards and three stages, the last card gets Invalid. Stages beyond the number of
	// cards are not shown.
	for (size_t i = 0; i < m_widgets_animal_info.size(); ++i)
		if (const auto& card = m_widgets_animal_info[i])
			card->populate(i < stages.size() ? stages[i] : AnimalType::Invalid);
	// Comes after the cards are populated, so that the layout works with their new content.
	UIHelper::reposition(m_grids);
	UIHelper::set_loc(m_label_title, "TITLE_EVOLUTION",
	                  {StringCache::DISPLAY_NAMES_ANIMAL_EVOLUTION_LINE[m_animal_evolution_line]});
}

} // namespace game
