#include "game/shop/ui/products/widget_product_pack.h"

#include "engine/ui/label.h"
#include "engine/ui/layout/layout_container.h"
#include "game/rewards/reward_definition_kinds.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/ui/products/widget_product_info.h"
#include "game/shop/ui/products/widget_product_pack_reward.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

using UIHelper::set_displayed;

bool WidgetProductPack::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductPack*>(product);
}

void WidgetProductPack::populate(ProductBase* product)
{
	auto* const pack = dynamic_cast<ProductPack*>(product);
	if (pack) pack->refresh(); // chooses its picture, which depends on the store's prices
	WidgetProductIAP::populate(pack);
	if (!pack) return;
	const Ptr<DecorationDefinition> decoration = pack->get_definition(DecorationType::Background);
	if (m_widget_background && decoration && decoration->IsSprite())
		m_widget_background->set_texture(decoration->ResourceID().get());
	populate_rewards(*pack);
	UIHelper::set_value(m_label_relative_value, pack->DisplayRelativeValue());
	UIHelper::set_value(m_label_timer, std::string()); // until the countdown's first tick
	set_displayed(m_display_timer, has_countdown());
	if (m_widget_product_info) {
		m_widget_product_info->dismiss();
		m_widget_product_info->populate(*pack);
	}
	UIHelper::reposition(m_grid);
}

// Returns the index of the pack's first animal, or -1.
static int32_t find_animal(const ProductPack& pack)
{
	for (int32_t index = 0; index < pack.NumRewards(); ++index)
		if (pack.get_reward_definition(index)->is_a(RewardDefinitionAnimal::CLASS_NAME)) return index;
	return -1;
}

// Spare slots are emptied, or they would keep the rewards of the previous pack.
void WidgetProductPack::populate_rewards(ProductPack& pack)
{
	const int32_t primary = find_animal(pack);
	if (m_widget_product_pack_reward_primary) m_widget_product_pack_reward_primary->populate(&pack, primary);
	for (int32_t index = 0; index < std::ssize(m_widgets_product_pack_reward_secondary); ++index)
		if (const auto& slot = m_widgets_product_pack_reward_secondary[size_t(index)])
			slot->populate(index < pack.NumRewards() ? &pack : nullptr, index == primary ? -1 : index);
}

void WidgetProductPack::set_price_text()
{
	WidgetProductIAP::set_price_text();
	UIHelper::set_value(m_label_price_bubble, m_label_price ? m_label_price->text() : std::string());
	set_displayed(m_speech_bubble, m_label_appraisal && !m_label_appraisal->text().empty());
}

} // namespace game
