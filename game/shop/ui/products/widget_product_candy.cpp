#include "game/shop/ui/products/widget_product_candy.h"

#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/ads/video_offer.h"
#include "game/base/scene_helpers.h"
#include "game/board/board_manager.h"
#include "game/board/candy_definition.h"
#include "game/board/queue_manager.h"
#include "game/board/ui/flyoff_candy.h"
#include "game/board/ui/popup_candy_upgrade.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/economy/player/lock_texts.h"
#include "game/economy/player/player_manager.h"
#include "game/enums/ui_source.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/shop/products/candies/product_candy_upgrade.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/popup_manager.h"

namespace game {

int32_t WidgetProductCandy::Level() const { return m_definition ? m_definition->Level() : 0; }

bool WidgetProductCandy::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductCandy*>(product);
}

void WidgetProductCandy::populate(ProductBase* product)
{
	const auto* const candy_product = dynamic_cast<const ProductCandy*>(product);
	m_definition = candy_product ? candy_product->Definition() : nullptr;
	WidgetProductStandard::populate(product);
	if (!m_definition) return dismiss();

	UIHelper::stop(m_tweens_selected);
	UIHelper::stop(m_fx_selected, /*clear=*/true);
	const int32_t amount = candy_product->Amount();
	UIHelper::set_loc(m_label_amount, amount > 1 ? "PHRASE_X_CANDY_PLURAL" : "PHRASE_X_CANDY",
	                  Arguments{amount});
	UIHelper::set_value(m_label_player_level_requirement,
	                    StringHelper::build_player_level_requirement(Level()));
	UIHelper::set_loc(m_label_level_verbose, "LABEL_LEVEL_X", Arguments{Level()});
	if (m_widget_candy_info) m_widget_candy_info->populate(candy_product);
}

void WidgetProductCandy::refresh_price()
{
	if (ProductCandy* const product = get_product<ProductCandy>(); product && m_definition)
		product->set_price(m_definition);
}

// ---- Buying

// Returns true, and tells the player, if a new candy would have nowhere to go.
bool WidgetProductCandy::refuse_without_room()
{
	refresh_price();
	const bool is_queueing = ProductManager::is_queueing_available(get_product<ProductCandy>());
	if (is_queueing ? !QueueManager::IsMaxed() : BoardManager::has_empty_socket()) return false;
	show_unavailable_text(
	    engine::Texts::get(is_queueing ? "ERROR_CANDY_QUEUE_MAX" : "ERROR_MERGE_BOARD_FULL"));
	return true;
}

void WidgetProductCandy::on_purchase_click()
{
	if (refuse_without_room()) return;
	if (const auto offer =
	        IncentivizeManager::begin_video_offer_product_candy_upgrade(this, m_definition, CandySource()))
		return PopupManager::show<PopupCandyUpgrade>({offer, UISource()});
	WidgetProductStandard::on_purchase_click();
}

void WidgetProductCandy::purchase(const Arguments& arguments)
{
	WidgetProductStandard::purchase({m_definition, CandySource(), arguments});
	set_price_text();
}

// ---- Listening

void WidgetProductCandy::add_listeners()
{
	WidgetProductStandard::add_listeners();
	listen<&WidgetProductCandy::on_product_candy_purchased_listener>(
	    ProductCandy::on_product_candy_purchased_event);
	listen<&WidgetProductCandy::on_product_candy_upgrade_purchased_listener>(
	    ProductCandyUpgrade::on_product_candy_upgrade_purchased_event);
}

void WidgetProductCandy::on_product_candy_purchased_listener(ProductCandy& product, const Ptr<Candy>& candy,
                                                             const CurrencyDelta&, PurchaseType,
                                                             ValidationBehavior* source)
{
	if (!m_definition || product.Definition() != m_definition) return;
	set_price_text();
	if (!source || source != m_parent_ui.get()) return;

	if (PlayerManager::Level() <= hadrix::ABVariables::XP_MAX_LEVEL_FLYOFFS)
		FlyoffManager::show_flyoffs(this, CurrencyType::XP, product.PriceAmount(), this, /*show_text=*/false,
		                            /*add_duration_text=*/false);
	if (!candy && HUD::Top() && QuibHelper::is_active(HUD::Top()->FlyoffDestinationQueuedObjects()))
		FlyoffManager::show_flyoff<FlyoffCandyQueue>(m_definition, 0, m_widget_candy_info, nullptr);
}

void WidgetProductCandy::on_product_candy_upgrade_purchased_listener(ProductCandyUpgrade& product,
                                                                     const CurrencyDelta&, PurchaseType,
                                                                     ValidationBehavior*)
{
	if (m_definition && product.Definition() == m_definition) set_price_text();
}

} // namespace game
