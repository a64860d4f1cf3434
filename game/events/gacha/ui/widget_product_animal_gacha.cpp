#include "game/events/gacha/ui/widget_product_animal_gacha.h"

#include "engine/content/texts.h"
#include "engine/values/format.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/economy/wallet/currency.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/ui_source.h"
#include "game/events/gacha/animal_gacha_manager.h"
#include "game/hud/alerts/widget_alert_type.h"
#include "game/resources/asset_bundle_manager.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_animal_gacha.h"
#include "game/text/sprite_helper.h"
#include "game/ui/downloads/popup_asset_bundle.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/widgets/widget_image.h"
#include "game/util/enum_helper.h"

namespace game {

using hadrix::ABVariables;

// ---- The product

UISource WidgetProductAnimalGacha::get_ui_source(const ProductBase* product)
{
	switch (product ? product->TierType() : game::TierType::Invalid) {
	case game::TierType::Bronze: return game::UISource::WidgetProductAnimalGachaBronze;
	case game::TierType::Silver: return game::UISource::WidgetProductAnimalGachaSilver;
	case game::TierType::Gold: return game::UISource::WidgetProductAnimalGachaGold;
	default: return game::UISource::Invalid;
	}
}

AlertType WidgetProductAnimalGacha::get_alert_type(const ProductBase* product)
{
	return product ? get_alert_type(product->TierType()) : AlertType::Invalid;
}

AlertType WidgetProductAnimalGacha::get_alert_type(game::TierType tier_type)
{
	switch (tier_type) {
	case game::TierType::Bronze: return AlertType::AnimalGachaBronze;
	case game::TierType::Silver: return AlertType::AnimalGachaSilver;
	case game::TierType::Gold: return AlertType::AnimalGachaGold;
	default: return AlertType::Invalid;
	}
}

bool WidgetProductAnimalGacha::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductAnimalGacha*>(product);
}

PurchaseType WidgetProductAnimalGacha::get_purchase_type() const
{
	const ProductAnimalGacha* const product = get_product<ProductAnimalGacha>();
	if (!product) return PurchaseType::Invalid;
	if (product->IsFree()) return PurchaseType::Free;
	return product->IsPriceToken() && product->IsAffordable() ? PurchaseType::Token : PurchaseType::Default;
}

ProductAnimalGacha* WidgetProductAnimalGacha::ProductFree() const { return m_product_free.get(); }

void WidgetProductAnimalGacha::refresh_price()
{
	if (ProductAnimalGacha* const product = get_product<ProductAnimalGacha>()) product->refresh_price();
}

// ---- Showing

void WidgetProductAnimalGacha::populate(ProductBase* product)
{
	WidgetProductStandard::populate(product);
	m_product_free = nullptr;
	for (const auto& badge : m_widgets_alert_type)
		if (badge) badge->populate(get_alert_type(product));
	const ProductAnimalGacha* const spin = get_product<ProductAnimalGacha>();
	if (!spin) return;
	if (m_icon_price && spin->IsPriceToken())
		m_icon_price->set_sprite(SpriteHelper::get_sprite_name(spin->PriceCurrencyType()));
	m_product_free = ProductManager::find<ProductAnimalGacha>(
	    [&](const ProductAnimalGacha& other) { return other.TierType() == TierType() && other.IsFree(); });
	if (m_rarity_min == game::Rarity::Invalid) read_rarity_range();
	show_rarity_range();
}

void WidgetProductAnimalGacha::refresh()
{
	WidgetProductStandard::refresh();
	show_rarity_range();
}

void WidgetProductAnimalGacha::read_rarity_range()
{
	const auto parse = &EnumHelper::parse_enum<game::Rarity>;
	if (TierType() == game::TierType::Bronze) {
		m_rarity_min = parse(ABVariables::GACHA_BRONZE_RARITY_MIN.Value());
		m_rarity_max = parse(ABVariables::GACHA_BRONZE_RARITY_MAX.Value());
	} else if (TierType() == game::TierType::Silver) {
		m_rarity_min = parse(ABVariables::GACHA_SILVER_RARITY_MIN.Value());
		m_rarity_max = parse(ABVariables::GACHA_SILVER_RARITY_MAX.Value());
	}
}

void WidgetProductAnimalGacha::show_rarity_range()
{
	if (m_rarity_min == game::Rarity::Invalid && m_rarity_max == game::Rarity::Invalid) return;
	UIHelper::set_value(m_label_description,
	                    engine::format("{0}-{1}", int32_t(m_rarity_min), int32_t(m_rarity_max)));
}

// ---- Buying

std::string WidgetProductAnimalGacha::get_nothing_to_draw_text()
{
	return engine::Texts::get(HabitatManager::is_last_acquired() ? "ERROR_GACHA_NOTHING_TO_DRAW_LAST"
	                                                             : "ERROR_GACHA_NOTHING_TO_DRAW");
}

// Returns false when the player owns all that could be drawn, so that the price would buy nothing.
bool WidgetProductAnimalGacha::is_anything_to_draw() const
{
	return AnimalGachaManager::IsWaitingForAssetBundle || IsPurchaseFree() ||
	       AnimalGachaManager::can_award_new(TierType());
}

void WidgetProductAnimalGacha::refresh_buttons()
{
	WidgetProductStandard::refresh_buttons();
	if (!is_anything_to_draw()) UIHelper::set_available(WidgetsButtonPurchase(), false);
}

// The button is also unavailable for a moment after a purchase. A tap then needs no answer.
void WidgetProductAnimalGacha::on_purchase_unavailable_click()
{
	if (!is_anything_to_draw()) show_unavailable_text(get_nothing_to_draw_text());
}

void WidgetProductAnimalGacha::on_purchase_click()
{
	if (!is_anything_to_draw()) return show_unavailable_text(get_nothing_to_draw_text());
	if (const CurrencyDelta price = get_price();
	    price.IsValid() && !price.IsFree() && !CurrencyManager::has_amount(price))
		show_not_enough_text(price);
	AssetBundleManager::check_asset_bundles();
	if (!AnimalGachaManager::IsWaitingForAssetBundle) return WidgetProductStandard::on_purchase_click();
	PopupAssetBundle::show_for(AssetBundleManager::get_missing_asset_bundles(), UISource());
}

// ---- Listening

void WidgetProductAnimalGacha::add_listeners()
{
	WidgetProductStandard::add_listeners();
	listen<&WidgetProductAnimalGacha::refresh>(Currency::on_currency_premium_changed_event);
	listen<&WidgetProductAnimalGacha::on_currency_token_changed_listener>(
	    Currency::on_currency_token_changed_event);
}

void WidgetProductAnimalGacha::on_currency_token_changed_listener(Currency& currency, double, CurrencySource)
{
	if (currency.IsTokenGacha()) refresh();
}

void WidgetProductAnimalGacha::on_time_available_changed_listener(ProductAnimalGacha& product)
{
	if (&product == Product()) refresh();
}

} // namespace game
