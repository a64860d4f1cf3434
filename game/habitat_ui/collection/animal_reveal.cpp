/*
 * Offers three independent steps for a reveal: choosing the rarity widget, celebrating and showing
 * a festival amount. They share no state and set no order among themselves. Null widgets, cards
 * and displays are skipped.
 */
#include "game/habitat_ui/collection/animal_reveal.h"

#include "game/enums/animation_type.h"
#include "game/enums/currency_type.h"
#include "game/events/festival/ui/widget_festival_display.h"
#include "game/fx/sound/sound_manager.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/text/number_texts.h"
#include "game/ui/widgets/widget_rarity.h"

namespace game::AnimalReveal {

static constexpr float FESTIVAL_FLYOFF_DELAY = 0.25f; // seconds

void show_rarity(const std::vector<engine::Ref<WidgetRarity>>& widgets, Rarity rarity)
{
	// Every widget is set, not just the match, so one left active by an earlier animal is switched
	// off.
	for (const auto& widget : widgets)
		if (widget) widget->object().set_active(widget->Rarity() == rarity);
}

void celebrate(WidgetAnimalInfo* card)
{
	SoundManager::play_sound(SoundType::UIAnimalReveal);
	if (card) card->play_animation(AnimationType::Celebrate);
}

void show_currency_festival(SceneNode screen, WidgetFestivalDisplay* display, SceneNode origin, double amount)
{
	// Written this way round so that NaN is rejected too; `amount <= 0` would let it pass.
	if (!(amount > 0)) return;
	if (display) display->populate(StringHelper::to_string(amount));
	FlyoffManager::show_flyoffs(screen, CurrencyType::Festival, amount, FESTIVAL_FLYOFF_DELAY, origin,
	                            /*show_text=*/true, /*add_duration_text=*/false);
}

} // namespace game::AnimalReveal
