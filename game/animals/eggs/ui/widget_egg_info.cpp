#include "game/animals/eggs/ui/widget_egg_info.h"

#include "engine/ui/label.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/rewards/reward_kinds.h"
#include "game/shop/products/animals/product_egg.h"
#include "game/shop/products/animals/product_egg_accelerate.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/widgets/widget_image.h"
#include "game/ui/widgets/widget_rarity.h"

namespace game {

void WidgetEggInfo::populate(const Ptr<game::Egg>& egg)
{
	m_egg = egg;
	m_definition.reset();
	show_definition(egg ? egg->Definition() : nullptr);
}

void WidgetEggInfo::populate(const Ptr<EggDefinition>& definition)
{
	m_definition = definition;
	m_egg.reset();
	show_definition(m_definition);
}

void WidgetEggInfo::populate(EggType egg_type)
{
	populate(EggManager::get_definition(egg_type, AnimalCategory::Invalid));
}

void WidgetEggInfo::populate(const ProductEgg* product)
{
	populate(product ? product->Definition() : nullptr);
}
void WidgetEggInfo::populate(const ProductEggAccelerate* product)
{
	populate(product ? product->Egg() : nullptr);
}
void WidgetEggInfo::populate(const ProductEggHybrid* product)
{
	populate(product ? EggType::Hybrid : EggType::Invalid);
}

void WidgetEggInfo::populate(const Ptr<RewardEgg>& reward)
{
	if (!reward || reward->EggType() == EggType::Invalid) return populate(EggType::Invalid);
	populate(reward->IsEggBox() ? EggType::Basic_01_02 : reward->EggType());
}

void WidgetEggInfo::populate(const Ptr<RewardDefinitionEgg>& definition)
{
	populate(definition ? definition->EggType() : EggType::Invalid);
}

void WidgetEggInfo::show_definition(const Ptr<EggDefinition>& definition)
{
	stop_routines();
	if (!definition) return dismiss();
	UIHelper::set_value(m_label_name, definition->DisplayName());
	if (m_widget_image) m_widget_image->set_sprite(definition->SpriteName());
	if (m_widget_image_category)
		m_widget_image_category->set_sprite(AnimalManager::get_sprite_name(definition->AnimalCategory()));
	if (m_widget_rarity) m_widget_rarity->populate(definition->RarityMin(), definition->RarityMax());
	show();
}

void WidgetEggInfo::refresh()
{
	if (!m_egg && !m_definition) return object().set_active(false);
	stop_timer(m_label_timer);
	if (!m_egg || m_egg->IsReadyToHatch())
		UIHelper::set_value(m_label_timer, "");
	else if (m_egg->IsIncubating())
		start_timer(m_label_timer);
	else
		UIHelper::set_timer(m_label_timer, m_egg->SecondsIncubateDuration());
}

void WidgetEggInfo::reset()
{
	m_egg.reset();
	object().set_active(false);
}

double WidgetEggInfo::get_timer_seconds(Label) { return m_egg ? m_egg->SecondsRemaining() : 0; }

} // namespace game
