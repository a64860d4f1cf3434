/*
 * Writes the sprite and name of one or several animal categories into the authored icons and
 * labels, where Invalid stands for no category and gives an empty name.
 */
#include "game/habitat_ui/collection/widget_animal_category.h"

#include "engine/ui/label.h"
#include "engine/ui/layout/grid.h"
#include "game/animals/animal_manager.h"
#include "game/text/string_cache.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/helpers/ui_helper_looks.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

static std::string get_name(AnimalCategory category)
{
	// Invalid is answered here and never used as an index into the name table.
	return category == AnimalCategory::Invalid ? "" : StringCache::DISPLAY_NAMES_ANIMAL_CATEGORY[category];
}

void WidgetAnimalCategory::populate(AnimalCategory category)
{
	UIHelper::set_sprite(m_icons, AnimalManager::get_sprite_name(category));
	UIHelper::set_value(m_labels, get_name(category));
}

void WidgetAnimalCategory::populate(const std::vector<AnimalCategory>& categories)
{
	// Past the end this gives Invalid, so with two categories and three labels the third is
	// cleared of its earlier text. Categories beyond the last icon or label are not shown.
	const auto at = [&](size_t i) { return i < categories.size() ? categories[i] : AnimalCategory::Invalid; };
	for (size_t i = 0; i < m_icons.size(); ++i)
		if (m_icons[i]) m_icons[i]->set_sprite(AnimalManager::get_sprite_name(at(i)));
	for (size_t i = 0; i < m_labels.size(); ++i) UIHelper::set_value(m_labels[i], get_name(at(i)));
	UIHelper::reposition(m_grid);
}

} // namespace game
