/*
 * Binds one shop product to a widget and carries a purchase from the tap to its feedback.
 * Populating sets what belongs to the product, while a refresh updates the price, displays, texts
 * and buttons that can change under it. Festival and product events lead to that same refresh. A
 * purchase blocks the buttons for a short time-out, asks the product to buy, flies festival
 * currency on success and reports the result to the owning UI.
 */
#include "game/shop/ui/products/widget_product_base.h"
#include "game/economy/wallet/currency_texts.h"

#include "engine/content/texts.h"
#include "framework/services/variables/ab_variables.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/festival/ui/widget_festival_display.h"
#include "game/habitat_ui/habitat/widget_lineage_display.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/product_base.h"
#include "game/text/number_texts.h"
#include "game/ui/base/ui_base.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/widgets/widget_button.h"
#include "game/ui/widgets/widget_feature_info.h"
#include "game/ui/widgets/widget_image.h"
#include "game/ui/widgets/widget_rarity.h"
#include "game/ui/widgets/widget_tier_type.h"

namespace game {

using engine::Texts;
using UIHelper::set_displayed;

// 365 times 86,400 seconds. The limit is inclusive; a product with 400 days left, which is
// 34,560,000 seconds, shows no countdown.
static constexpr double SECONDS_COUNTDOWN_MAX = 31'536'000; // 365 days

// ---- The product

ProductBase* WidgetProductBase::Product() const { return m_product.get(); }
bool WidgetProductBase::IsProductAvailable() const { return m_product && m_product->IsAvailable(); }
bool WidgetProductBase::IsProductAffordable() const { return m_product && m_product->IsAffordable(); }
// The availability test also covers a null product, so m_product can be used after it.
bool WidgetProductBase::IsPurchaseFree() const { return IsProductAvailable() && m_product->IsFree(); }

bool WidgetProductBase::IsPurchaseDiscounted() const
{
	return IsProductAvailable() && m_product->IsDiscounted();
}

Rarity WidgetProductBase::Rarity() const { return m_product ? m_product->Rarity() : game::Rarity::Invalid; }

TierType WidgetProductBase::TierType() const
{
	return m_product ? m_product->TierType() : game::TierType::Invalid;
}

// Does not ask whether a step still needs the currency, because a purchase pays it in any case.
double WidgetProductBase::get_currency_festival() const
{
	return FestivalManager::IsActive() ? FestivalManager::get_currency_festival_per_product(Product()) : 0;
}

double WidgetProductBase::get_timer_seconds(Label /*label*/)
{
	return m_product ? m_product->SecondsRemaining() : 0;
}

// ---- Showing

void WidgetProductBase::populate(ProductBase* product)
{
	m_product = product;
	// Null clears the slot: the old product has already been dropped when the widget closes.
	if (!product) return dismiss();
	set_displayed(m_display_best_deal, product->IsBestDeal());
	set_displayed(m_display_coming_soon, product->IsComingSoon());
	set_displayed(m_display_most_popular, product->IsPopular());
	// Hidden at first; refresh_festival_display() below shows it again if there is an amount.
	set_displayed(m_widget_festival_display, false);
	// Kept for purchase(), which reports its result to this UI.
	m_parent_ui = get_ui_base();

	UIHelper::set_value(m_label_description, product->Description());
	if (m_icon_product) m_icon_product->set_sprite(product->SpriteName());
	refresh_festival_display();
	if (m_widget_rarity) m_widget_rarity->populate(Rarity());
	if (m_widget_tier_type) m_widget_tier_type->populate(TierType());
	start_countdown();
	// Undoes a free state that an earlier show left on the product. It refreshes the widget only
	// if the product was free.
	toggle_free(false);
	show();
}

bool WidgetProductBase::has_countdown()
{
	const double seconds = get_timer_seconds(m_label_timer);
	return seconds > 0 && seconds <= SECONDS_COUNTDOWN_MAX;
}

void WidgetProductBase::start_countdown()
{
	if (has_countdown()) return start_timer(m_label_timer);
	stop_timer(m_label_timer);
	// The label is emptied too, since a widget that is populated anew may still show the time of
	// its last product.
	UIHelper::set_value(m_label_timer, std::string());
}

// A countdown cannot run while the widget is hidden, as it often is when it is populated.
void WidgetProductBase::start_coroutines()
{
	WidgetBase::start_coroutines();
	if (m_product) start_countdown();
}

void WidgetProductBase::refresh()
{
	if (!m_product) return;
	// The product goes first, because everything below reads its state.
	m_product->refresh();
	set_price_text();

	const bool is_available = m_product->IsAvailable();
	set_displayed(m_display_default, is_available && !m_product->IsFree() && !m_product->IsDiscounted());
	set_displayed(m_display_unavailable, !is_available);
	set_displayed(m_display_is_affected_by_perk, m_product->IsAffectedByPerk());
	if (m_display_is_affordable) m_display_is_affordable->set_active(IsProductAffordable());

	UIHelper::set_value(m_label_bonus, m_product->DisplayBonus());
	UIHelper::set_value(m_label_title, m_product->DisplayName());
	// Checked here so that the text is not built for a template without this label.
	if (m_label_unavailable) UIHelper::set_value(m_label_unavailable, m_product->get_unavailable_text());
	refresh_buttons();

	refresh_festival_display();
	if (!m_widget_lineage_display) return;
	if (m_product->LineageType() == LineageType::Invalid)
		m_widget_lineage_display->dismiss();
	else
		m_widget_lineage_display->show(m_product->LineageType());
}

void WidgetProductBase::refresh_festival_display()
{
	if (!m_widget_festival_display) return;
	// An amount of zero, which is also the result outside a festival, closes the display.
	if (const double amount = get_currency_festival(); amount > 0)
		m_widget_festival_display->populate("+" + StringHelper::to_string(amount));
	else
		m_widget_festival_display->dismiss();
}

void WidgetProductBase::toggle_free(bool is_free)
{
	if (!m_product || m_product->IsFree() == is_free) return;
	m_product->toggle_free(is_free);
	refresh();
}

void WidgetProductBase::add_listeners()
{
	WidgetBase::add_listeners();
	// The pointer names a virtual method, so a subclass's own refresh() runs.
	listen<&WidgetProductBase::refresh>(FestivalManager::on_festival_state_changed_event);
	listen<&WidgetProductBase::refresh>(FestivalManager::on_perk_changed_event);
	listen<&WidgetProductBase::refresh>(ProductManager::on_product_reward_bundle_free_available_event);
}

// ---- Buttons

WidgetProductBase::List<WidgetButton> WidgetProductBase::WidgetsButtonPurchase()
{
	// The string must match the action's name, since the buttons are found by it and not through
	// their fields.
	const std::vector<WidgetButton*> buttons = get_widgets_button("on_purchase_click");
	return {buttons.begin(), buttons.end()};
}

engine::SceneObject* WidgetProductBase::TransformButtonPurchase()
{
	return QuibHelper::get_active_transform(WidgetsButtonPurchase());
}

// A variant that stays is never switched off and on again, which would cancel a press on it.
void WidgetProductBase::refresh_buttons()
{
	const WidgetButton* const shown = get_button_variant();
	for (const auto& variant : {m_widget_button_discount, m_widget_button_free, m_widget_button_premium,
	                            m_widget_button_soft, m_widget_button_tokens, m_widget_button_treat})
		set_displayed(variant, variant.get() == shown);
	// A running time-out keeps the buttons off even for an available product, so a refresh in the
	// meantime does not bring them back early.
	UIHelper::set_available(WidgetsButtonPurchase(), IsProductAvailable() && !m_wait_to_refresh_buttons);
}

void WidgetProductBase::on_probability_click()
{
	if (m_widget_probability)
		m_widget_probability->set_info(get_probability_info(/*hide_zero_weights=*/true));
}

// ---- Refusals

void WidgetProductBase::on_sold_out_click()
{
	show_unavailable_text(m_product ? m_product->get_sold_out_text()
	                                : Texts::get("PHRASE_ALREADY_PURCHASED"));
}

void WidgetProductBase::on_unavailable_click()
{
	show_unavailable_text(m_product ? m_product->get_unavailable_text_flyoff()
	                                : Texts::get("ERROR_NULL_PRODUCT"));
}

void WidgetProductBase::show_unavailable_text(const std::string& text)
{
	engine::SceneObject* const button = TransformButtonPurchase();
	// With no active purchase button, the text starts from the widget itself.
	show_flyoff_text(text, SceneNode(button ? button : &object()));
}

void WidgetProductBase::show_unavailable_text(const CurrencyDelta& price)
{
	// The cases are tried in order: no valid price, then too little currency while the player's
	// level is below the popup's requirement, then the product's own reason. From that level on, a
	// short balance therefore falls into the last case.
	if (price.CurrencyType() == CurrencyType::Invalid)
		show_unavailable_text(Texts::get("ERROR_NULL_PRICE"));
	else if (!is_not_enough_popup_unlocked() && !CurrencyManager::has_amount(price))
		show_not_enough_text(price);
	else if (m_product)
		show_unavailable_text(m_product->get_unavailable_text_flyoff());
}

void WidgetProductBase::show_not_enough_text(const CurrencyDelta& price)
{
	show_unavailable_text(Texts::format("ERROR_NOT_ENOUGH_CURRENCY",
	                                    {StringHelper::build_name_within_text(price.CurrencyType())}));
}

bool WidgetProductBase::is_not_enough_popup_unlocked()
{
	// A player exactly at the required level passes.
	return PlayerManager::Level() >= hadrix::ABVariables::PRODUCTS_NOT_ENOUGH_CURRENCY_LEVEL_REQUIREMENT;
}

// ---- Buying

void WidgetProductBase::purchase(const Arguments& arguments)
{
	// Copied, because the purchase's listeners may populate this widget anew.
	const engine::Ref<ProductBase> product = m_product;
	const engine::Ref<UIBase> ui = m_parent_ui;
	if (!product) return;
	// Without an owning UI there is neither a time-out nor a report, yet the purchase goes ahead.
	if (ui) on_prep_purchase();
	// A free product overrides whatever type the arguments carry. This is settled before buying,
	// since the purchase may end the free state.
	const PurchaseType type =
	    IsPurchaseFree() ? PurchaseType::Free : EnumHelper::get_enum(arguments, PurchaseType::Default);
	// The amount of this class, not of an override: that for crates adds the currency among their rewards,
	// which flies when those are collected.
	const double currency_festival = WidgetProductBase::get_currency_festival();

	const bool is_success = product->purchase({ui, type, arguments});
	// Uses the amount read before the purchase, which may change what this widget shows. A failed
	// purchase flies nothing.
	if (is_success && currency_festival > 0)
		FlyoffManager::show_flyoffs(this, CurrencyType::Festival, currency_festival,
		                            TransformButtonPurchase(),
		                            /*show_text=*/true, /*add_duration_text=*/false);
	if (ui) ui->on_purchase_complete(product.get(), is_success);
}

void WidgetProductBase::on_prep_purchase()
{
	// A hidden widget cannot run the wait that would turn the buttons on again, so they are not
	// turned off.
	if (!object().active_in_hierarchy()) return;
	if (m_button_time_out <= 0) m_button_time_out = std::clamp(m_button_time_out, TIME_OUT_MIN, TIME_OUT_MAX);
	UIHelper::set_available(WidgetsButtonPurchase(), false);
	const auto end_time_out = [this] {
		// Stopped first, because refresh_buttons() keeps the buttons off as long as this wait is
		// set.
		m_wait_to_refresh_buttons.stop();
		refresh_buttons();
	};
	wait_to_call(end_time_out, m_wait_to_refresh_buttons, m_button_time_out);
}

} // namespace game
