#include "game/board/ui/popup_candy_upgrade.h"

#include "game/ads/video_offer.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/enums/ui_source.h"
#include "game/shop/product_manager.h"
#include "game/shop/products/candies/product_candy_upgrade.h"
#include "game/shop/ui/products/widget_product_candy_upgrade.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

void PopupCandyUpgrade::show(const Arguments& arguments)
{
	if (arguments.empty()) return;
	m_video_offer = QuibHelper::get<VideoOfferCandyUpgrade>(arguments);
	PopupBase::show(arguments);
}

static ProductCandyUpgrade* find_premium_product()
{
	return ProductManager::find<ProductCandyUpgrade>([](const ProductCandyUpgrade& product) {
		return product.PriceCurrencyType() == CurrencyType::Premium;
	});
}

void PopupCandyUpgrade::on_show_start()
{
	PopupBase::on_show_start();
	if (!m_video_offer || !m_video_offer->Definition || !m_video_offer->DefinitionUpgrade)
		return dismiss(UISource::NullReference);
	const auto box_offer = std::dynamic_pointer_cast<VideoOfferCandyBoxUpgrade>(m_video_offer);
	const int32_t amount = box_offer ? box_offer->Amount : 1;
	ProductCandyUpgrade* const product = find_premium_product();
	const bool is_sold = box_offer && product && product->IsAvailable();
	m_boost_source_pending = is_sold ? BoostSource::Product : BoostSource::Video;
	if (is_sold) product->set_definitions(box_offer->Definition, box_offer->DefinitionUpgrade, amount);

	UIHelper::set_loc(m_label_description,
	                  amount > 1 ? "DESCRIPTION_CANDY_UPGRADE_AMOUNT" : "DESCRIPTION_CANDY_UPGRADE_LEVEL",
	                  Arguments{amount});
	if (m_widget_candy_info) m_widget_candy_info->populate(m_video_offer->Definition);
	UIHelper::populate(m_widgets_candy_info_upgrade, m_video_offer->DefinitionUpgrade, amount);
	if (m_widget_product_candy_upgrade) m_widget_product_candy_upgrade->populate(product, box_offer);
	UIHelper::set_displayed(m_widget_button_watch_video, !is_sold);
	UIHelper::set_displayed(m_widget_product_candy_upgrade, is_sold);
}

void PopupCandyUpgrade::add_listeners()
{
	PopupBase::add_listeners();
	listen<&PopupCandyUpgrade::on_product_candy_upgrade_purchased_listener>(
	    ProductCandyUpgrade::on_product_candy_upgrade_purchased_event);
}

void PopupCandyUpgrade::on_claim_click()
{
	if (!m_video_offer || m_boost_source_pending == BoostSource::Invalid) return;
	if (m_boost_source_pending == BoostSource::Product) {
		const auto box_offer = std::dynamic_pointer_cast<VideoOfferCandyBoxUpgrade>(m_video_offer);
		if (ProductCandyUpgrade* const product = find_premium_product(); product && box_offer)
			product->decline_box_upgrade(box_offer->CandyBox, box_offer->Definition);
		m_video_offer->cancel();
	} else {
		m_video_offer->decline();
	}
	dismiss(UISource::PopupCandyUpgradeButtonDismiss);
}

// The back key declines a box's offer: a box that stayed on the board would open this popup again at once.
bool PopupCandyUpgrade::navigate_backwards()
{
	if (!PopupBase::navigate_backwards()) return false;
	if (std::dynamic_pointer_cast<VideoOfferCandyBoxUpgrade>(m_video_offer)) on_claim_click();
	return true;
}

game::IncentType PopupCandyUpgrade::IncentTypeVideo() const
{
	return m_video_offer ? m_video_offer->IncentType : game::IncentType::Invalid;
}

bool PopupCandyUpgrade::on_incent_complete(game::IncentType type, int32_t points)
{
	return type != game::IncentType::Invalid && points > 0 && m_video_offer &&
	       m_video_offer->complete(points);
}

} // namespace game
