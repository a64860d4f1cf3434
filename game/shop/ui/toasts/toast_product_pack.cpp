#include "game/shop/ui/toasts/toast_product_pack.h"

#include "game/app/main.h"
#include "game/enums/ui_source.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/ui/popups/popup_product_pack.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

bool ToastProductPack::is_relevant()
{
	return m_remaining_wait > 0 || ProductManager::get_active_product_pack();
}

// Several popups in a row may greet a returning player. The toast's time begins when the last one has closed.
void ToastProductPack::on_wait()
{
	if (!PopupManager::is_any_active()) return;
	m_remaining_wait = SecondsActive();
	set_TimeShown(Main::CurrentTime());
}

void ToastProductPack::on_click()
{
	ToastBase::on_click();
	// The offer may have ended since the toast came.
	if (ProductPack* const pack = ProductManager::get_active_product_pack())
		PopupManager::show<PopupProductPack>({engine::Ref(pack), UISource::ToastPack});
}

} // namespace game
