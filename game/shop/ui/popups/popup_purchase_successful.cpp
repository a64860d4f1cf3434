/*
 * Plays the celebrations of purchases one at a time. A request that comes while the popup is busy
 * waits in a queue, and the dismissal of one celebration starts the next. Showing fills the labels
 * and reward widgets with input disabled; once the opening tweens end, currency and rewards fly
 * off in staggered groups, and input returns after the longest of them. When the popup is
 * disabled, it lets go of the counters that it paused.
 */
#include "game/shop/ui/popups/popup_purchase_successful.h"

#include "engine/ui/label.h"
#include "engine/ui/layout/layout_container.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/ui/widget_currency.h"
#include "game/enums/ui_source.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/ui/screen_rewards.h"
#include "game/rewards/ui/widget_reward.h"
#include "game/shop/product_meta_data.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/ui/products/widget_product_iap.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/screen_manager.h"

#include <algorithm>
#include <utility>

namespace game {

ProductPack* PopupPurchaseSuccessful::get_pack() const
{
	// The cast gives null for a product that is no pack, so callers test one pointer for both
	// cases.
	return m_product_meta_data ? dynamic_cast<ProductPack*>(m_product_meta_data->Product()) : nullptr;
}

// ---- Showing

void PopupPurchaseSuccessful::show(const Arguments& arguments)
{
	if (arguments.size() < 2) return;
	if (object().active_self() || IsTombstoned()) return m_waiting.push_back(arguments);
	invoke_show(QuibHelper::get<ProductMetaData>(arguments), arguments);
}

void PopupPurchaseSuccessful::invoke_show(const Ptr<ProductMetaData>& meta_data, const Arguments& arguments)
{
	m_product_meta_data = meta_data;
	PopupBase::show(arguments);
}

void PopupPurchaseSuccessful::on_show_start()
{
	PopupBase::on_show_start();
	if (!m_product_meta_data) return dismiss(UISource::NullReference);
	for (const CurrencyType type : {CurrencyType::Premium, CurrencyType::TokenFortuneWheel})
		m_paused_counters.emplace_back(FlyoffManager::prep_currency_flyoffs(this, type));

	const std::optional<CurrencyDelta>& delta = m_product_meta_data->CurrencyDelta();
	UIHelper::set_displayed(m_label_vip, VIPManager::IsUnlocked());
	if (delta && VIPManager::IsUnlocked())
		UIHelper::set_value(m_label_vip, CurrencyType::VIP, delta->Amount(), 0);
	populate_rewards();
	if (delta) UIHelper::set_value(m_label_currency_premium, *delta, 0);
	if (m_widget_product_iap) m_widget_product_iap->populate(m_product_meta_data->Product());
	UIHelper::reposition(m_grid_rewards);
	// Input stays off until on_wait_for_show_tweens_complete() enables it again with a delay.
	disable_input(this);
}

void PopupPurchaseSuccessful::populate_rewards()
{
	const ProductPack* const pack = get_pack();
	for (int32_t index = 0; index < std::ssize(m_widgets_reward); ++index) {
		const engine::Ref<WidgetReward>& widget = m_widgets_reward[size_t(index)];
		if (!widget) continue;
		// Without a pack the widgets get null, so they do not keep the rewards of an earlier
		// purchase.
		widget->populate(pack ? pack->get_reward_bundle(index) : nullptr);
		widget->prep_currency_flyoffs();
	}
}

// ---- Fly-offs

void PopupPurchaseSuccessful::on_wait_for_show_tweens_complete()
{
	PopupBase::on_wait_for_show_tweens_complete();
	const float start = UIHelper::get_duration(m_tweens_show);
	float vip = 0;
	float premium = 0;
	if (const std::optional<CurrencyDelta> delta = m_product_meta_data->CurrencyDelta()) {
		if (VIPManager::IsUnlocked())
			vip = FlyoffManager::show_flyoffs(this, CurrencyType::VIP, delta->Amount(),
			                                  start + m_flyoff_delay_step, m_flyoff_origin_vip,
			                                  /*show_text=*/true, /*add_duration_text=*/false);
		premium = FlyoffManager::show_flyoffs(this, *delta, start + 2 * m_flyoff_delay_step,
		                                      m_flyoff_origin_currency_premium, /*show_text=*/true,
		                                      /*add_duration_text=*/false);
	}
	// With a start of 0.5 and a step of 0.2, VIP leaves at 0.7, premium at 0.9 and the rewards
	// from 1.1. A group that is left out keeps its gap.
	const float rewards = show_reward_flyoffs(start + 3 * m_flyoff_delay_step);
	enable_input(this, std::max({vip, premium, rewards}));
}

float PopupPurchaseSuccessful::show_reward_flyoffs(float delay)
{
	float longest = 0;
	for (const engine::Ref<WidgetReward>& widget : m_widgets_reward) {
		const float end = widget ? widget->show_flyoffs(delay) : 0;
		// With a delay of 1.0 and a step of 0.2, a first widget that ends at 2.0 moves the next to
		// 1.2; if that one returns 0, the third also starts at 1.2.
		if (end <= delay) continue; // it had nothing to fly
		longest = std::max(longest, end);
		delay += m_flyoff_delay_step;
	}
	return longest;
}

// ---- Leaving

void PopupPurchaseSuccessful::on_dismiss_click()
{
	// A second click during the closing would otherwise present the rewards twice.
	if (IsDismissInProgress()) return;
	PopupBase::on_dismiss_click();
	const ProductPack* const pack = get_pack();
	if (!pack) return;
	for (const Ptr<RewardBundle>& bundle : pack->Rewards()) {
		// Bundles of one reward or none are passed over. For bundles of 1, 3 and 5 rewards, the
		// one with 3 is presented and the loop ends.
		if (!bundle || bundle->NumRewards() <= 1) continue;
		// With another celebration waiting, the rewards are handed over for later and no screen is
		// opened now.
		if (!m_waiting.empty()) return ScreenManager::defer_rewards(bundle, UISourceDismiss());
		return ScreenManager::show<ScreenRewards>({bundle, UISourceDismiss()});
	}
}

void PopupPurchaseSuccessful::send_events_on_dismiss()
{
	PopupBase::send_events_on_dismiss();
	if (m_waiting.empty()) return;
	// Moved into a local because pop_front() destroys the element, while show() still needs the
	// arguments and may queue them again.
	const Arguments next = std::move(m_waiting.front());
	m_waiting.pop_front();
	show(next);
}

// Only the counter of the bought currency is released by a fly-off.
void PopupPurchaseSuccessful::on_disable()
{
	PopupBase::on_disable();
	// The exchange empties the list, so a second disable does not unpause the same counters again.
	for (const engine::Ref<WidgetCurrency>& counter : std::exchange(m_paused_counters, {}))
		if (counter) counter->unpause(this);
}

} // namespace game
