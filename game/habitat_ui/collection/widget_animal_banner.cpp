/*
 * Fills a row of image slots from the front, one for each mark that applies, then fits the
 * background and the grid to the number used and deactivates the banner if that is zero.
 */
#include "game/habitat_ui/collection/widget_animal_banner.h"

#include "engine/ui/layout/grid.h"
#include "engine/ui/sprite.h"
#include "game/animals/animal.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

void WidgetAnimalBanner::populate(const Ptr<Animal>& animal)
{
	animal ? populate(animal->IsFavorite()) : dismiss();
}

void WidgetAnimalBanner::populate(bool is_favorite)
{
	UIHelper::set_displayed(m_widgets_image, false);
	size_t count = 0;
	if (is_favorite) set_sprite("IconBannerFavorite", count);
	// A table without an entry for this count gives -1 as the height.
	if (m_sprite_banner)
		m_sprite_banner->set_height(count < m_sprite_height.size() ? float(m_sprite_height[count]) : -1);
	UIHelper::reposition(m_grid);
	object().set_active(count > 0);
}

void WidgetAnimalBanner::set_sprite(const std::string& sprite_name, size_t& count)
{
	// A refused mark leaves count as it was.
	if (sprite_name.empty() || count >= m_widgets_image.size() || !m_widgets_image[count]) return;
	m_widgets_image[count++]->set_sprite(sprite_name);
}

} // namespace game
