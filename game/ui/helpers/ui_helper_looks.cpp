#include "game/ui/helpers/ui_helper_looks.h"

#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "game/enums/rarity.h"
#include "game/ui/widgets/widget_image.h"

namespace game::UIHelper {

struct RarityColors {
	engine::Color main{1, 1, 1, 1}, effect{1, 1, 1, 1};
};

static engine::Color rgb(int red, int green, int blue)
{
	return {float(red) / 255, float(green) / 255, float(blue) / 255, 1};
}

// Returns the rarity's colours, which are white for a rarity that has none of its own.
static const RarityColors& colors_of(Rarity rarity)
{
	static const RarityColors COMMON{rgb(221, 219, 221), rgb(55, 55, 55)},
	    UNCOMMON{rgb(128, 253, 64), rgb(22, 78, 19)}, RARE{rgb(2, 187, 255), rgb(3, 50, 79)},
	    EPIC{rgb(242, 28, 255), rgb(66, 29, 95)}, LEGENDARY{rgb(251, 153, 14), rgb(195, 55, 0)}, WHITE;
	switch (rarity) {
	case Rarity::Common: return COMMON;
	case Rarity::Uncommon: return UNCOMMON;
	case Rarity::Rare: return RARE;
	case Rarity::Epic: return EPIC;
	case Rarity::Legendary: return LEGENDARY;
	default: return WHITE;
	}
}

const engine::Color& color_of(Rarity rarity) { return colors_of(rarity).main; }
const engine::Color& effect_color_of(Rarity rarity) { return colors_of(rarity).effect; }

void set_color(Ref<engine::UIWidget> widget, const engine::Color& color)
{
	if (widget) widget->set_color(color);
}

void set_color(Ref<engine::UIWidget> widget, Rarity rarity)
{
	set_color(widget, color_of(rarity));
	set_color_effect(dynamic_cast<engine::UILabel*>(widget.get()), rarity);
}

void set_color_effect(Ref<engine::UILabel> label, const engine::Color& color)
{
	if (label) label->set_effect_color(color);
}

void set_color_effect(Ref<engine::UILabel> label, Rarity rarity)
{
	set_color_effect(label, effect_color_of(rarity));
}

void set_alpha(Ref<engine::UIWidget> widget, float alpha)
{
	if (widget) widget->set_alpha(alpha);
}

void set_sprite(const std::vector<Ref<engine::UISprite>>& sprites, const std::string& name)
{
	for (const auto& sprite : sprites)
		if (sprite) sprite->set_sprite_name(name);
}

void set_sprite(const std::vector<Ref<WidgetImage>>& images, const std::string& name)
{
	for (const auto& image : images)
		if (image) image->set_sprite(name);
}

void set_texture(const std::vector<Ref<WidgetImage>>& images, const std::string& name)
{
	set_texture(images, name, {});
}

void set_texture(const std::vector<Ref<WidgetImage>>& images, const std::string& name, engine::Vec2 size)
{
	for (const auto& image : images)
		if (image) image->set_texture(name, size);
}

} // namespace game::UIHelper
