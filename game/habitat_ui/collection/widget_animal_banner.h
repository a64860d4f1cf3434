// The strip of small marks on an animal card. The only mark so far is that of a favourite.
#pragma once

#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

namespace engine {
class UIGrid;
class UISprite;
} // namespace engine

namespace game {

class Animal;
class WidgetImage;

class WidgetAnimalBanner : public WidgetBase {
	COMPONENT(WidgetAnimalBanner, WidgetBase)
	FIELDS(m_widgets_image, m_grid, m_sprite_banner, m_sprite_height)

	void populate(const Ptr<Animal>& animal); // Null dismisses the banner.
	void populate(bool is_favorite);

private:
	void set_sprite(const std::string& sprite_name, size_t& count); // Fills image `count` and counts it.

	List<WidgetImage> m_widgets_image;
	engine::Ref<engine::UIGrid> m_grid;
	engine::Ref<engine::UISprite> m_sprite_banner;
	std::vector<int32_t> m_sprite_height; // The background's height, indexed by the number of marks.
};

} // namespace game
