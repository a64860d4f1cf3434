#include "game/tutorials/chains/tutorial_shop.h"

#include "game/enums/shop_category.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/save/save_system.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/currencies/product_currency_soft.h"
#include "game/shop/ui/products/widget_product_currency_soft.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/text/number_texts.h"
#include "game/tutorials/tutorial_trigger.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_manager.h"

namespace game {

static const TutorialSteps<TutorialShop_00, TutorialShopLevelUp_00, TutorialShopLevelUp_01> s_steps;

engine::SceneObject* TutorialShopTab::get_target_transform() { return HUD::Bottom()->TransformButtonShop(); }

void TutorialShopTab::add_listeners()
{
	TutorialInteraction::add_listeners();
	dismiss_on(ScreenBase::on_screen_dismiss_event);
}

static bool is_shop_due() { return ProductManager::IsShopUnlocked() && !TutorialManager::is_ui_busy(); }

void TutorialShop_00::register_step()
{
	TutorialTrigger<Self>::on_class<ScreenHabitat, &is_shop_due>(ScreenBase::on_screen_show_event);
}

// ---- Shop levels

template<class Step> static const std::string& get_save_key_is_viewed()
{
	static std::map<int32_t, std::string> s_save_keys_is_viewed;
	return StringHelper::get_save_key(s_save_keys_is_viewed, ProductManager::ShopLevel(),
	                                  Step::SAVE_KEY_IS_VIEWED);
}

template<class Step> static bool is_level_due()
{
	return ProductManager::ShopLevel() >= 1 && !SaveSystem::get_bool(get_save_key_is_viewed<Step>());
}

static void show_tab_step()
{
	if (!ScreenManager::is_active<ScreenHabitat>()) return;
	TutorialManager::skip<TutorialShop_00>();
	TutorialManager::show<TutorialShopLevelUp_00>();
}

void TutorialShopLevelUp_00::register_step()
{
	using Trigger = TutorialTrigger<Self>;
	constexpr auto show_tutorial = &Trigger::when_free<&is_level_due<Self>, &show_tab_step>;
	TutorialManager::register_repeatable<Self>();
	Trigger::listen_to_class<ScreenHabitat, show_tutorial>(ScreenBase::on_screen_show_event);
}

void TutorialShopLevelUp_00::on_show_start()
{
	TutorialShopTab::on_show_start();
	WidgetProductCurrencySoft::set_preview_level(ProductManager::ShopLevel() - 1);
}

void TutorialShopLevelUp_00::on_dismiss_start()
{
	TutorialShopTab::on_dismiss_start();
	SaveSystem::set_bool(get_save_key_is_viewed<Self>(), true);
}

static void show_reveal_step()
{
	if (ScreenManager::is_active<ScreenShop>()) TutorialManager::show<TutorialShopLevelUp_01>();
}

void TutorialShopLevelUp_01::register_step()
{
	using Trigger = TutorialTrigger<Self>;
	constexpr auto show_tutorial = &Trigger::when_free<&is_level_due<Self>, &show_reveal_step>;
	TutorialManager::register_repeatable<Self>();
	Trigger::listen_to_class<ScreenShop, show_tutorial>(ScreenBase::on_screen_show_event);
}

void TutorialShopLevelUp_01::on_show_start()
{
	TutorialBase::on_show_start();
	if (!IsDismissInProgress()) start_coroutine(animation_routine(), m_coroutine_animation);
}

engine::Routine TutorialShopLevelUp_01::animation_routine()
{
	co_await engine::next_frame;
	const engine::Ref<ScreenShop> shop = ScreenManager::get<ScreenShop>();
	if (!shop) co_return dismiss(UISource::NullReference);
	shop->scroll_to_data(ShopCategory::CurrencySoft_00);
	co_await engine::after(0.5);
	do co_await UIManager::WAIT_FOR_UI_REFRESH;
	while (shop->IsScrollableBusy());

	const auto products = ProductManager::get<ProductCurrencySoft>();
	for (auto each = products.rbegin(); each != products.rend(); ++each) {
		ProductCurrencySoft* const product = *each;
		const engine::Ref<WidgetProductCurrencySoft> widget =
		    product ? dynamic_cast<WidgetProductCurrencySoft*>(shop->get_widget(product)) : nullptr;
		if (!widget) continue;
		const bool is_free = product->is_free_available(ProductManager::ShopLevel());
		co_await engine::after(is_free ? m_delay_animation_free : m_delay_animation);
		if (!widget) continue;
		is_free ? widget->play_animation_clip_level_up_free() : widget->play_animation_clip_level_up();
	}
	dismiss(UISource::TutorialCoroutine);
}

void TutorialShopLevelUp_01::add_listeners()
{
	TutorialBase::add_listeners();
	dismiss_on(ScreenBase::on_screen_dismiss_event);
}

void TutorialShopLevelUp_01::on_dismiss_start()
{
	TutorialBase::on_dismiss_start();
	SaveSystem::set_bool(get_save_key_is_viewed<Self>(), true);
}

} // namespace game
