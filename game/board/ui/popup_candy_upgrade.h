// Offers a better candy for a video.
#pragma once

#include "game/enums/boost_source.h"
#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"

namespace game {

class VideoOfferCandyUpgrade;
class WidgetCandyInfo;
class WidgetProductCandyUpgrade;

// Takes a VideoOfferCandyUpgrade as its argument and stays open until the player chooses.
class PopupCandyUpgrade : public PopupBase {
	COMPONENT(PopupCandyUpgrade, PopupBase)
	FIELDS(m_widget_button_watch_video, m_widget_product_candy_upgrade, m_widgets_candy_info_upgrade,
	       m_widget_candy_info, m_label_description)
	ACTIONS(on_claim_click)

	void show(const Arguments& arguments) override;
	void on_claim_click(); // claims the candy without the upgrade
	bool navigate_backwards() override;
	bool on_incent_complete(game::IncentType type, int32_t points) override;

	bool IsDisssButtonRequired() const override { return false; }
	game::IncentType IncentTypeVideo() const override;
	UISource UISourceDismiss() const override { return UISource::PopupCandyUpgradeButtonDismiss; }
	UISource UISourceVideo() const override { return UISource::PopupCandyUpgradeButtonWatchVideoUpgrade; }

protected:
	void on_show_start() override;
	void add_listeners() override;

private:
	void on_product_candy_upgrade_purchased_listener()
	{
		dismiss(UISource::PopupCandyUpgradeProductPurchased);
	}

	Label m_label_description;
	engine::Ref<WidgetButton> m_widget_button_watch_video;
	engine::Ref<WidgetProductCandyUpgrade> m_widget_product_candy_upgrade;
	std::vector<engine::Ref<WidgetCandyInfo>> m_widgets_candy_info_upgrade;
	engine::Ref<WidgetCandyInfo> m_widget_candy_info;          // the candy before the upgrade
	BoostSource m_boost_source_pending = BoostSource::Invalid; // how the upgrade is paid for
	std::shared_ptr<VideoOfferCandyUpgrade> m_video_offer;
};

} // namespace game
