// Steps shared by the screens that present an evolved or a newly acquired animal.
#pragma once

#include "game/base/scene_node.h"

#include <vector>

namespace game {

class WidgetAnimalInfo;
class WidgetFestivalDisplay;
class WidgetRarity;
enum class Rarity : int32_t;

namespace AnimalReveal {

// Leaves only the widget that was authored for that rarity active.
void show_rarity(const std::vector<engine::Ref<WidgetRarity>>& widgets, Rarity rarity);
// Plays the reveal sound and makes the card's model celebrate. The card may be null.
void celebrate(WidgetAnimalInfo* card);
// Shows the amount and flies it to the HUD's counter; grants nothing. Does nothing unless it is above 0.
void show_currency_festival(SceneNode screen, WidgetFestivalDisplay* display, SceneNode origin,
                            double amount);

} // namespace AnimalReveal
} // namespace game
