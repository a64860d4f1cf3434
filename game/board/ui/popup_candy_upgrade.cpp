#include "game/board/ui/popup_candy_upgrade.h"

#include "game/ads/video_offer.h"
#include "game/board/ui/widget_candy_info.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

void PopupCandyUpgrade::show(const Arguments& arguments)
{
	if (arguments.empty()) return;
	m_video_offer = QuibHelper::get<VideoOfferCandyUpgrade>(arguments);
	PopupBase::show(arguments);
}

void PopupCandyUpgrade::on_show_start()
{
	// Placeholder: the product widget, the pending source Product, declining through the product, and
	// dismissal on purchase.
	PopupBase::on_show_start();
	if (!m_video_offer || !m_video_offer->Definition || !m_video_offer->DefinitionUpgrade)
		return dismiss(UISource::NullReference);
	const bool is_box = dynamic_cast<VideoOfferCandyBoxUpgrade*>(m_video_offer.get());
	if (m_widget_candy_info) m_widget_candy_info->populate(m_video_offer->Definition);
	UIHelper::populate(m_widgets_candy_info_upgrade, m_video_offer->DefinitionUpgrade,
	                   is_box ? m_video_offer->Amount : 1);
}

void PopupCandyUpgrade::on_claim_click()
{
	if (!m_video_offer) return;
	m_video_offer->decline();
	dismiss(UISource::PopupCandyUpgradeButtonDismiss);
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
