// Opens when the player lacks coins for a purchase.
#pragma once

#include "game/base/saved_time.h"
#include "game/enums/ui_source.h"
#include "game/shop/ui/popups/popup_not_enough_currency.h"
#include "game/util/ptr.h"

namespace game {

class CandyDefinition;
class ProductCandy;
class VideoOfferCandy;
class WidgetCandyInfo;
class WidgetProductCandy;

// Offers the missing coins for gems, a coin bundle and, when available, a video or an offerwall. A remote
// variable makes it offer candies instead when the failed purchase was a candy.
class PopupNotEnoughCurrencySoft : public PopupNotEnoughCurrency {
	COMPONENT(PopupNotEnoughCurrencySoft, PopupNotEnoughCurrency)
	FIELDS(m_widgets_candy_info, m_widgets_product_candy, m_candy_amount_video, m_candy_level_subtrahend,
	       m_label_video_candy, m_label_video_currency_soft, m_displays_candy, m_displays_candy_video,
	       m_displays_currency_soft, m_displays_currency_soft_offerwall, m_displays_currency_soft_video)
	ACTIONS(on_shop_click)

	void on_shop_click();
	Ptr<game::CandyDefinition> CandyDefinition() const; // of the failed purchase; null if it was no candy
	bool IsCandy() const;
	bool IsVideoAvailable() const override;
	bool IsOfferwallAvailable() const;
	static double TimeAvailableVideo() { return s_time_available_video; } // on the game clock

	game::IncentType IncentTypeOfferwall() const override
	{
		return game::IncentType::TapjoyNotEnoughCurrencySoft;
	}
	game::IncentType IncentTypeVideo() const override { return game::IncentType::VideoNotEnoughCurrencySoft; }
	UISource UISourceDismiss() const override { return UISource::PopupNotEnoughCurrencySoftButtonDismiss; }
	UISource UISourceVideo() const override
	{
		return UISource::PopupNotEnoughCurrencySoftButtonWatchVideoUpgrade;
	}

protected:
	void cache(ProductBase* product, const std::optional<CurrencyDelta>& currency_delta,
	           engine::Callback callback) override;
	void clear() override;
	void cache_products() override;
	bool populate_widget(WidgetProductBase* widget, ProductBase* product) override;
	void on_show_start() override;
	bool on_video_complete(int32_t points) override;

private:
	using Displays = List<engine::SceneObject>;
	void show_displays();
	void show_texts();
	void show_candy_offer();

	// Saves in use have this key with a single colon.
	static SavedTime s_time_available_video;

	List<WidgetCandyInfo> m_widgets_candy_info;
	List<WidgetProductCandy> m_widgets_product_candy;
	int32_t m_candy_amount_video = 0;     // candies for one video; below 1 no video is offered at all
	int32_t m_candy_level_subtrahend = 0; // added to the player's highest candy level
	Label m_label_video_candy;
	Label m_label_video_currency_soft;
	Displays m_displays_candy;
	Displays m_displays_candy_video;
	Displays m_displays_currency_soft;
	Displays m_displays_currency_soft_offerwall;
	Displays m_displays_currency_soft_video;
	double m_price_exchange = 0; // gems for the shortfall
	List<ProductCandy> m_products_candy;
	Ptr<VideoOfferCandy> m_video_offer;
};

} // namespace game
