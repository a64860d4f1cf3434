#include "game/shop/ui/toasts/toast_product_pack.h"

#include "game/app/main.h"
#include "game/enums/ui_source.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/real_money/product_pack.h"
#include "game/shop/ui/popups/popup_product_pack.h"
#include "game/ui/managers/popup_manager.h"

#include <algorithm>

namespace game {

bool ToastProductPack::is_relevant()
{
	return m_remaining_wait > 0 || ProductManager::get_active_product_pack();
}

float ToastProductPack::SecondsActive() const
{
	return m_seconds_left > 0 ? m_seconds_left : ToastBase::SecondsActive();
}

// Several popups in a row may greet a returning player. The toast's time begins when the last one has closed.
void ToastProductPack::on_wait()
{
	if (!PopupManager::is_any_active()) return;
	m_remaining_wait = SecondsActive();
	set_TimeShown(Main::CurrentTime());
}

// Opening another screen takes the toast away. That is no answer to the offer, which stands nowhere else, so
// the toast comes again for the rest of its time.
void ToastProductPack::on_dismiss_start()
{
	const bool is_cut_short =
	    DismissSource() != UISource::ToastBaseTap && m_remaining_wait > COOLDOWN_THRESHOLD;
	// Each return is at most half as long, so that quick changes of screen bring it back a few times only.
	m_seconds_left = is_cut_short ? std::min(m_remaining_wait, SecondsActive() / 2) : 0;
	ToastBase::on_dismiss_start();
	if (is_cut_short)
		set_TimeDismissed(0); // no cooldown yet
	else
		set_TimeShown(0); // A last stretch under two seconds would otherwise start no cooldown.
}

void ToastProductPack::on_click()
{
	ToastBase::on_click();
	// The offer may have ended since the toast came.
	if (ProductPack* const pack = ProductManager::get_active_product_pack())
		PopupManager::show<PopupProductPack>({engine::Ref(pack), UISource::ToastPack});
}

} // namespace game
