// Opens when the player lacks gems for a purchase.
#pragma once

#include "game/enums/ui_source.h"
#include "game/shop/ui/popups/popup_not_enough_currency.h"
#include "game/ui/managers/pending_popups.h"
#include "game/util/ptr.h"

namespace game {

class RewardCurrency;
class WidgetOfferwall;
class WidgetBase;

// Offers the gem products that cover the shortfall and, to a player who has never watched one, a video. After
// the video the pending chain opens it again, only to hand out the reward.
class PopupNotEnoughCurrencyPremium : public PopupNotEnoughCurrency {
	COMPONENT(PopupNotEnoughCurrencyPremium, PopupNotEnoughCurrency)
	FIELDS(m_label_video, m_widget_offerwall, m_widget_video, m_display_no_products)
	ACTIONS(on_shop_click)

	static constexpr size_t NUM_PRODUCTS = 2;
	static constexpr double VIDEO_AMOUNT = 3;     // gems for the video
	static constexpr int32_t VIDEO_LIMIT = 1;     // it is offered until this many videos were ever watched
	static constexpr double VIDEO_SHORTFALL = 30; // and only up to this shortfall

	static bool IsPending() { return PendingPopups::flag(CLASS_NAME); }
	static bool show_if_pending(UISource source);
	void show(const Arguments& arguments) override;
	void refresh() override;
	void on_shop_click();

	double Shortfall() const { return calculate_shortfall(); }
	bool IsVideoAvailable() const override;
	bool IsOfferwallAvailable() const;

	game::IncentType IncentTypeVideo() const override
	{
		return game::IncentType::VideoNotEnoughCurrencyPremium;
	}
	UISource UISourceDismiss() const override { return UISource::PopupNotEnoughCurrencyPremiumButtonDismiss; }
	UISource UISourceOfferwall() const override
	{
		return UISource::PopupNotEnoughCurrencyPremiumButtonOfferwall;
	}
	UISource UISourceVideo() const override
	{
		return UISource::PopupNotEnoughCurrencyPremiumButtonWatchVideo;
	}

protected:
	void clear() override;
	void cache_products() override;
	void on_show_start() override;
	bool on_video_complete(int32_t points) override;

private:
	bool handle_reward();
	bool is_free_offer_available() const { return IsVideoAvailable() || IsOfferwallAvailable(); }

	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};

	Label m_label_video;
	engine::Ref<WidgetOfferwall> m_widget_offerwall;
	engine::Ref<WidgetBase> m_widget_video;
	engine::Ref<engine::SceneObject> m_display_no_products; // shown while no gems are for sale
	Ptr<RewardCurrency> m_video_reward;
	bool m_has_free_offer = false; // when the products were chosen
};

} // namespace game
