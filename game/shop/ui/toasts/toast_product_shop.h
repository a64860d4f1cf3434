// Advertises one of several sections of the shop.
#pragma once

#include "game/enums/product_type.h"
#include "game/hud/toasts/toast_base.h"
#include "game/util/ptr.h"
#include "game/util/weighted_object.h"

namespace game {

// One thing that the toast can advertise.
class ShopOffer : public engine::Record, public IWeightedObject {
	RECORD(ShopOffer, engine::Record)
	FIELDS(m_product_type, m_display, m_weight)

	static constexpr int32_t WEIGHT_MIN = 10;
	static constexpr int32_t WEIGHT_MAX = 100;

	game::ProductType ProductType() const { return m_product_type; }
	int32_t Weight() const override { return m_cached_weight; }
	void cache_weight() override { m_cached_weight = is_timely() ? m_weight : 0; }
	bool is_timely() const; // what the offer says is true now
	void change_weight(int32_t delta);
	void set_active(bool is_active);

private:
	game::ProductType m_product_type = game::ProductType::Invalid;
	std::vector<engine::Ref<engine::SceneObject>> m_display;
	int32_t m_weight = 0;
	int32_t m_cached_weight = 0;
};

// Each showing draws one of the timely offers by weight and then shifts the weights, which are not saved.
class ToastProductShop : public ToastBase {
	COMPONENT(ToastProductShop, ToastBase)
	FIELDS(m_weight_delta, m_offers)

	static constexpr const char* SAVE_KEY_TIME_DISMISSED = "ToastShopOffer::TimeDismissed";

	std::string SaveKeyTimeDismissed() const override { return SAVE_KEY_TIME_DISMISSED; }
	bool is_relevant() override;
	void on_click() override;

protected:
	void on_show_start() override;

private:
	int32_t m_weight_delta = 0; // gained by the drawn offer and lost by the others
	std::vector<Ptr<ShopOffer>> m_offers;
	Ptr<ShopOffer> m_active_offer;
};

} // namespace game
