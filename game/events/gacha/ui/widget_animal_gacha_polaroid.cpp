#include "game/events/gacha/ui/widget_animal_gacha_polaroid.h"

#include "engine/ui/widget.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_fading.h"
#include "game/ui/helpers/ui_helper_looks.h"
#include "game/ui/widgets/widget_rarity.h"

namespace game {

void WidgetAnimalGachaPolaroid::populate(const Ptr<AnimalDefinition>& definition)
{
	WidgetAnimalInfo::populate(definition);
	show_clothespins(0);
	show_rarity(0);
}

void WidgetAnimalGachaPolaroid::develop(const Ptr<AnimalDefinition>& definition)
{
	WidgetAnimalInfo::populate(definition);
	toggle_hidden(false);
}

void WidgetAnimalGachaPolaroid::toggle_hidden(bool is_hidden)
{
	WidgetAnimalInfo::toggle_hidden(is_hidden);
	load_resources();
	UIHelper::set_displayed(m_display_name, !is_hidden);
	UIHelper::set_displayed(m_display_name_hidden, is_hidden);
}

void WidgetAnimalGachaPolaroid::set_shade(float alpha) { UIHelper::set_alpha(m_shade, alpha); }
void WidgetAnimalGachaPolaroid::show_clothespins(float duration)
{
	UIHelper::fade(m_clothespins, 1, duration);
}
void WidgetAnimalGachaPolaroid::hide_clothespins(float duration)
{
	UIHelper::fade(m_clothespins, 0, duration);
}
void WidgetAnimalGachaPolaroid::show_rarity(float duration) { UIHelper::fade(WidgetRarity(), 1, duration); }
void WidgetAnimalGachaPolaroid::hide_rarity(float duration) { UIHelper::fade(WidgetRarity(), 0, duration); }

} // namespace game
