#include "game/shop/ui/toasts/toast_product_pack_shop.h"

#include "game/app/main.h"
#include "game/enums/ui_source.h"
#include "game/shop/product_manager.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

void ToastProductPackShop::setup()
{
	ToastBase::setup();
	m_is_new_session = true;
	m_is_shop_viewed = false;
	wait_for_new_products();
}

void ToastProductPackShop::wait_for_new_products()
{
	m_time_new_products = Main::CurrentTime() + ProductManager::PackCooldownSecondsRemaining();
}

bool ToastProductPackShop::is_relevant()
{
	if (m_remaining_wait > 0) return true;
	if (!ProductManager::IsPremiumPackAvailable()) return false;
	return m_is_shop_viewed ? Main::CurrentTime() > m_time_new_products : m_is_new_session;
}

void ToastProductPackShop::refresh() { start_timer(m_label_timer); }
double ToastProductPackShop::get_timer_seconds(Label)
{
	return ProductManager::PackCooldownSecondsRemaining();
}

void ToastProductPackShop::on_click()
{
	ToastBase::on_click();
	ScreenManager::show<ScreenShop>({std::string("Pack"), UISource::ToastShopPackStatus});
}

void ToastProductPackShop::on_dismiss_start()
{
	ToastBase::on_dismiss_start();
	m_is_new_session = false;
	wait_for_new_products();
}

void ToastProductPackShop::add_listeners()
{
	ToastBase::add_listeners();
	listen<&ToastProductPackShop::on_screen_dismiss_listener>(ScreenBase::on_screen_dismiss_event);
}

void ToastProductPackShop::on_screen_dismiss_listener(ScreenBase* screen)
{
	if (!screen || !screen->is_a(ScreenShop::CLASS_NAME)) return;
	m_is_shop_viewed = true;
	wait_for_new_products();
}

} // namespace game
