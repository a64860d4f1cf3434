/*
 * Explains treats in three steps: a message when a duplicate hatches, a pointer to the shop tab,
 * and a pointer to an animal the player can buy. The second step waits for its own moment on a
 * habitat screen, while the third directly follows the second. The third keeps the chosen product
 * in m_product, so that the top-up, the shop's position and the highlighted button all concern the
 * same animal.
 */
#include "game/tutorials/chains/tutorial_currency_treats.h"

#include "game/animals/eggs/egg.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/ui/products/widget_product_base.h"
#include "game/shop/ui/screen/screen_shop.h"
#include "game/tutorials/tutorial_trigger.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

static const TutorialSteps<TutorialCurrencyTreats_00, TutorialCurrencyTreats_01, TutorialCurrencyTreats_02>
    s_steps;

// The unnamed parameters are there to match the hatch event; only the duplicate flag and the
// shop's state decide.
static bool is_duplicate_due(const Ptr<Egg>&, const Ptr<Animal>&, bool is_duplicate)
{
	return is_duplicate && ProductManager::IsShopUnlocked();
}

void TutorialCurrencyTreats_00::register_step()
{
	if (TutorialManager::is_complete<Self, TutorialCurrencyTreats_02>()) return;
	TutorialTrigger<Self>::on<&is_duplicate_due>(Egg::on_egg_hatched_event);
}

void TutorialCurrencyTreats_00::add_listeners()
{
	TutorialBase::add_listeners();
	dismiss_on(ScreenBase::on_screen_dismiss_event);
}

// While the player owns every animal on sale, the steps wait for the next habitat: they promise a new one.
static bool is_shop_due()
{
	return ProductManager::IsShopUnlocked() && CurrencyManager::get_amount(CurrencyType::Treat) > 0 &&
	       !ProductManager::get_active_product_animals_unacquired().empty() && !TutorialManager::is_ui_busy();
}

void TutorialCurrencyTreats_01::register_step()
{
	TutorialTrigger<Self>::on_class<ScreenHabitat, &is_shop_due>(ScreenBase::on_screen_show_event);
}

// There is no condition here, so on_show_start has to check for itself that the shop is open and
// still has an animal to sell.
void TutorialCurrencyTreats_02::register_step() { TutorialTrigger<Self>::after<TutorialCurrencyTreats_01>(); }

void TutorialCurrencyTreats_02::on_show_start()
{
	TutorialInteraction::on_show_start();
	ScreenShop* const shop = ScreenManager::get<ScreenShop>();
	const std::vector<ProductAnimal*> products = ProductManager::get_active_product_animals_unacquired();
	if (!shop || products.empty()) return dismiss(UISource::NullReference);
	m_product = products.front();
	const CurrencyType currency_type = m_product->PriceCurrencyType();
	// The gift is in the currency of the product's price. At a price of 50, a player with 30 gets
	// 20; with 60 the difference is -10 and nothing is added.
	const double missing = m_product->PriceAmount() - CurrencyManager::get_amount(currency_type);
	if (missing > 0) CurrencyManager::add_amount(currency_type, missing, CurrencySource::Tutorial);
	// get_target_transform asks the shop for this product's widget, so the shop is moved to the
	// product first.
	shop->snap_to_data(m_product.get());
}

engine::SceneObject* TutorialCurrencyTreats_02::get_target_transform()
{
	ScreenShop* const shop = ScreenManager::get<ScreenShop>();
	WidgetProductBase* const widget = shop ? shop->get_widget(m_product.get()) : nullptr;
	return widget ? widget->TransformButtonPurchase() : nullptr;
}

void TutorialCurrencyTreats_02::add_listeners()
{
	TutorialInteraction::add_listeners();
	dismiss_on(ProductAnimal::on_product_animal_purchased_event);
	// Leaving the screen ends the step too, even if nothing was bought.
	dismiss_on(ScreenBase::on_screen_dismiss_event);
}

} // namespace game
