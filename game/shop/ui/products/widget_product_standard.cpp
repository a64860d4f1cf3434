#include "game/shop/ui/products/widget_product_standard.h"

#include "engine/content/texts.h"
#include "engine/ui/label.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/events/festival/ui/widget_product_festival_reward_bundle.h"
#include "game/events/gacha/ui/widget_product_animal_gacha.h"
#include "game/events/gacha/ui/widget_product_token_gacha.h"
#include "game/shop/products/product_standard.h"
#include "game/shop/ui/popups/popup_confirmation_product.h"
#include "game/shop/ui/popups/popup_not_enough_currency_premium.h"
#include "game/shop/ui/popups/popup_not_enough_currency_soft.h"
#include "game/shop/ui/products/widget_product_reward_bundle.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/text/number_texts.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

using engine::Texts;
using UIHelper::set_displayed;

bool WidgetProductStandard::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductStandard*>(product);
}

UISource WidgetProductStandard::UISource() const
{
	using Source = game::UISource;
	const ProductStandard* const product = get_product<ProductStandard>();
	switch (product ? product->ProductType() : ProductType::Invalid) {
	case ProductType::Animal: return Source::WidgetProductAnimal;
	case ProductType::AnimalEvolve: return Source::WidgetProductAnimalEvolve;
	case ProductType::AnimalGacha: return WidgetProductAnimalGacha::get_ui_source(product);
	case ProductType::TokenGacha: return WidgetProductTokenGacha::get_ui_source(product);
	case ProductType::Candy:
		if (product->IsPricePremium()) return Source::WidgetProductCandyPremium;
		return product->IsPriceSoft() ? Source::WidgetProductCandySoft : Source::Invalid;
	case ProductType::CandyUpgrade: return Source::WidgetProductCandyUpgrade;
	case ProductType::CurrencySoft: return Source::WidgetProductCurrencySoft;
	case ProductType::CurrencySoftExchange: return Source::WidgetProductCurrencySoftExchange;
	case ProductType::CurrencyTreat: return Source::WidgetProductCurrencyTreat;
	case ProductType::Egg: return Source::WidgetProductEgg;
	case ProductType::EggAccelerate: return Source::WidgetProductEggAccelerate;
	case ProductType::EggHybrid: return Source::WidgetProductEggHybrid;
	case ProductType::FestivalRewardBundle:
		return WidgetProductFestivalRewardBundle::get_ui_source(product->TierType());
	case ProductType::Habitat: return Source::WidgetProductHabitatButtonSoft;
	case ProductType::HabitatSocket: return Source::WidgetProductHabitatSocket;
	case ProductType::LuckyEvent: return Source::WidgetProductLuckyEvent;
	case ProductType::ProfitMultiplier: return Source::WidgetProductProfitMultiplier;
	case ProductType::QuestRefresh: return Source::WidgetProductQuestRefresh;
	case ProductType::QuestSkip: return Source::WidgetProductQuestSkip;
	case ProductType::RewardBundle: return WidgetProductRewardBundle::get_ui_source(product);
	case ProductType::WelcomeBack: return Source::WidgetProductWelcomeBack;
	default: return Source::Invalid;
	}
}

// ---- Showing

void WidgetProductStandard::refresh()
{
	WidgetProductBase::refresh();
	if (!get_product<ProductStandard>()) return object().set_active(false);
	for (const auto& badge : {m_display_description, m_display_maxed, m_display_new})
		set_displayed(badge, false);
	if (m_label_description) {
		const std::string description = m_label_description->text(); // stop_timer() writes a dash
		stop_timer(m_label_description);
		m_label_description->set_text(description);
	}
}

CurrencyDelta WidgetProductStandard::get_price(bool* is_affected_by_perk)
{
	refresh_price();
	const ProductStandard* const product = get_product<ProductStandard>();
	if (is_affected_by_perk) *is_affected_by_perk = product && product->IsAffectedByPerk();
	return product ? product->Price() : CurrencyDelta::INVALID;
}

WidgetButton* WidgetProductStandard::get_button_variant()
{
	const CurrencyDelta price = get_price();
	if (price.CurrencyType() == CurrencyType::Invalid) return nullptr;
	if (price.IsFree()) return m_widget_button_free.get();
	if (Product()->IsDiscounted()) return m_widget_button_discount.get();
	if (price.IsCurrencyPremium()) return m_widget_button_premium.get();
	if (price.IsCurrencySoft()) return m_widget_button_soft.get();
	if (price.IsToken()) return m_widget_button_tokens.get();
	return price.IsCurrencyTreat() ? m_widget_button_treat.get() : nullptr;
}

void WidgetProductStandard::set_price_text()
{
	const ProductStandard* const product = get_product<ProductStandard>();
	if (!product) return;
	bool is_affected_by_perk = false;
	const CurrencyDelta price = get_price(&is_affected_by_perk);
	set_displayed(m_display_is_affected_by_perk, is_affected_by_perk);

	const bool is_free = IsPurchaseFree();
	const auto text_of = [&](const CurrencyDelta& delta) -> std::string {
		if (is_free) return product->get_free_text();
		if (price.CurrencyType() == CurrencyType::Invalid) return {};
		return (price.IsCurrencySoft() ? "$" : "") + StringHelper::to_string(delta.Amount());
	};
	if (is_free) UIHelper::set_value(m_label_free, text_of(price));
	UIHelper::set_value(m_label_price, text_of(price));
	UIHelper::set_value(m_labels_price, text_of(price));
	UIHelper::set_value(m_label_price_default, text_of(product->PriceDefault()));
	UIHelper::set_value(m_label_price_discount, text_of(product->PriceDiscount()));
}

// ---- Buying

void WidgetProductStandard::on_purchase_click()
{
	refresh_price();
	ProductStandard* const product = get_product<ProductStandard>();
	if (!product || !product->IsAvailable() || product->IsComingSoon()) return;
	if (!UIHelper::is_any_available(WidgetsButtonPurchase())) return;
	product->set_WasAvailable(true);
	confirm_purchase();
}

void WidgetProductStandard::on_purchase_unavailable_click()
{
	const ProductStandard* const product = get_product<ProductStandard>();
	if (!product || !product->IsAvailable() || product->IsComingSoon()) return;
	const bool is_animal = product->ProductType() == ProductType::Animal;
	show_unavailable_text(Texts::get(is_animal ? "PHRASE_ANIMAL_ALREADY_FOUND" : "PHRASE_ALREADY_PURCHASED"));
}

void WidgetProductStandard::on_coming_soon_click()
{
	show_unavailable_text(Texts::get("PHRASE_COMING_SOON"));
}

void WidgetProductStandard::confirm_purchase()
{
	const CurrencyDelta price = get_price();
	ProductStandard* const product = get_product<ProductStandard>();
	if (!product) return;
	if (!IsPurchaseFree()) {
		if (!CurrencyManager::has_amount(price)) return show_popup_not_enough_currency(*product, price);
		if (product->IsConfirmationRequired()) return show_popup_confirmation(*product, price);
	}
	purchase({});
}

// The shop may be rebuilt behind the popup that runs the callback, and the widget then shows another product.
engine::Callback WidgetProductStandard::get_purchase_callback()
{
	return [widget = engine::Ref<WidgetProductBase>(this), product = engine::Ref(Product())] {
		if (!product) return;
		if (widget && widget->Product() == product.get()) return widget->invoke_purchase();
		const ScreenShop* const shop = ScreenManager::get<ScreenShop>();
		if (WidgetProductBase* const seller = shop ? shop->get_widget(product.get()) : nullptr)
			seller->invoke_purchase();
	};
}

void WidgetProductStandard::show_popup_confirmation(ProductStandard& product, const CurrencyDelta& price)
{
	std::string title = product.ConfirmTitle();
	if (title.empty()) title = Texts::get("TITLE_PURCHASE");
	std::string description = product.ConfirmDescription_00();
	if (description.empty())
		description = Texts::format("DESCRIPTION_CONFIRM_PURCHASE_GENERIC_00",
		                            {product.DisplayName(), StringHelper::build_string(price, 0)});
	PopupManager::show<PopupConfirmationProduct>({title, description, product.ConfirmDescription_01(),
	                                              engine::Ref(&product), get_purchase_callback(),
	                                              UISource()});
}

void WidgetProductStandard::show_popup_not_enough_currency(ProductStandard& product,
                                                           const CurrencyDelta& price)
{
	if (!is_not_enough_popup_unlocked()) return show_unavailable_text(price);
	const Arguments arguments{engine::Ref(&product), std::make_shared<CurrencyDelta>(price),
	                          get_purchase_callback(), UISource()};
	if (price.IsCurrencyPremium())
		PopupManager::show<PopupNotEnoughCurrencyPremium>(arguments);
	else if (price.IsCurrencySoft())
		PopupManager::show<PopupNotEnoughCurrencySoft>(arguments);
	else if (price.IsCurrencyTreat())
		show_not_enough_text(price);
}

void WidgetProductStandard::purchase(const Arguments& arguments)
{
	const CurrencyDelta price = get_price(); // also sets this widget's target on a shared product
	const PurchaseType by_price = price.IsToken()  ? PurchaseType::Token
	                              : price.IsFree() ? PurchaseType::Free
	                                               : PurchaseType::Default;
	WidgetProductBase::purchase({EnumHelper::get_enum(arguments, by_price), arguments});
}

void WidgetProductStandard::on_prep_purchase()
{
	WidgetProductBase::on_prep_purchase();
	if (ScreenShop* const shop = ScreenManager::get<ScreenShop>()) shop->prep_purchase(Product());
}

} // namespace game
