#include "game/shop/ui/products/widget_product_pack_reward.h"

#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_definition_kinds.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/ui/widget_reward.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/ui/products/widget_product_iap.h"
#include "game/ui/helpers/ui_helper_displays.h"

namespace game {

using UIHelper::set_displayed;

ProductPack* WidgetProductPackReward::Product() const { return m_product.get(); }

void WidgetProductPackReward::populate(ProductPack* pack, int32_t index)
{
	m_product = pack;
	if (!pack) return dismiss();
	set_displayed(m_display_unique_animal, false);
	// A pack that is still sold shows what it gives next, which may differ from its last purchase.
	const bool is_sold_out = !pack->Rewards().empty() && !pack->IsAvailable();
	const bool has_reward = is_sold_out ? show_bundle(index) : show_definition(index);
	if (m_widget_reward && !has_reward) m_widget_reward->populate(Ptr<RewardBase>());
	if (m_widget_product_iap) m_widget_product_iap->populate(has_reward ? nullptr : pack);
	show();
}

bool WidgetProductPackReward::show_definition(int32_t index)
{
	const Ptr<RewardDefinition> definition = m_product->get_reward_definition(index);
	if (!definition) return false;
	if (m_widget_reward) m_widget_reward->populate(definition);
	set_displayed(m_display_unique_animal, definition->is_a(RewardDefinitionAnimal::CLASS_NAME));
	return true;
}

bool WidgetProductPackReward::show_bundle(int32_t index)
{
	const Ptr<RewardBundle> bundle = m_product->get_reward_bundle(index);
	if (!bundle || !bundle->get_reward(0)) return false;
	if (m_widget_reward) m_widget_reward->populate(bundle);
	set_displayed(m_display_unique_animal, bundle->NumRewards() == 1 && bundle->contains<RewardAnimal>());
	return true;
}

} // namespace game
