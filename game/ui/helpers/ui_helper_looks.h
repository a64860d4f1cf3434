// Sets colors, rarity colors and pictures on widgets. Null widgets are skipped.
#pragma once

#include "engine/objects/living.h"

#include <string>
#include <vector>

namespace engine {
struct Color;
struct Vec2;
class UILabel;
class UISprite;
class UIWidget;
} // namespace engine

namespace game {

class WidgetImage;
enum class Rarity : int32_t;

namespace UIHelper {

using engine::Ref;

const engine::Color& color_of(Rarity rarity);
const engine::Color& effect_color_of(Rarity rarity); // for text outlines and shadows

void set_color(Ref<engine::UIWidget> widget, const engine::Color& color);
void set_color(Ref<engine::UIWidget> widget, Rarity rarity); // also sets a label's effect color
void set_color_effect(Ref<engine::UILabel> label, const engine::Color& color);
void set_color_effect(Ref<engine::UILabel> label, Rarity rarity);
template<class T, class Look> void set_color(const std::vector<Ref<T>>& widgets, const Look& look)
{
	for (const Ref<T>& widget : widgets) set_color(widget, look);
}
void set_alpha(Ref<engine::UIWidget> widget, float alpha);
template<class T> void set_alpha(const std::vector<Ref<T>>& widgets, float alpha)
{
	for (const Ref<T>& widget : widgets) set_alpha(widget, alpha);
}

void set_sprite(const std::vector<Ref<engine::UISprite>>& sprites, const std::string& name);
void set_sprite(const std::vector<Ref<WidgetImage>>& images, const std::string& name);
void set_texture(const std::vector<Ref<WidgetImage>>& images, const std::string& name);
// Each component of `size` above 0 sets that side of the box that the picture is fitted into.
void set_texture(const std::vector<Ref<WidgetImage>>& images, const std::string& name, engine::Vec2 size);

} // namespace UIHelper
} // namespace game
