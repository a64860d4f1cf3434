// Base of the popups that open when the player cannot pay a price.
#pragma once

#include "game/economy/wallet/currency_delta.h"
#include "game/shop/ui/popups/popup_products.h"

namespace engine {
class UITable;
}

namespace game {

// Shown with the unpaid price, a source and, optionally, the product and a callback that repeats its
// purchase. It lists products that cover the shortfall; buying one runs the callback and closes the popup.
class PopupNotEnoughCurrency : public PopupProducts {
	COMPONENT(PopupNotEnoughCurrency, PopupProducts)
	FIELDS(m_grid, m_pos_x)

	static constexpr int32_t OFFERWALL_REQUIREMENT = 3; // completed offers before an offerwall is suggested

	void show(const Arguments& arguments) override;
	void refresh() override;
	void on_dismiss_click() override;
	void on_purchase_complete(ProductBase* product, bool is_success) override;
	bool on_incent_complete(game::IncentType type, int32_t points) override;

	bool IsDeclined() const { return m_is_declined; } // closed by its dismiss button
	const std::vector<std::string>& OffersDisplayed() const { return m_offers_displayed; } // for metrics
	virtual bool IsVideoAvailable() const = 0;

protected:
	void invoke_show(ProductBase* product, const std::optional<CurrencyDelta>& currency_delta,
	                 engine::Callback callback, const Arguments& arguments);
	virtual void cache(ProductBase* product, const std::optional<CurrencyDelta>& currency_delta,
	                   engine::Callback callback);
	virtual void clear();
	virtual bool on_video_complete(int32_t points) = 0; // returns whether the reward was granted
	void populate_widgets_product() override;
	void reposition_grid();
	double calculate_shortfall() const; // against the current balance; 0 without a price
	bool is_offerwall_available(int32_t player_level_requirement) const;
	void set_description_shortfall(CurrencyType type, double shortfall);

	std::optional<CurrencyDelta> m_currency_delta; // the unpaid price
	std::vector<std::string> m_offers_displayed;
	engine::Ref<ProductBase> m_product; // whose purchase failed
	double m_shortfall = 0;             // when the popup opened

private:
	engine::Ref<engine::UITable> m_grid;
	std::vector<float> m_pos_x; // world x of the grid's first children before it lays them out
	engine::Callback m_callback;
	bool m_is_declined = false;
};

} // namespace game
