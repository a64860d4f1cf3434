// Shows an amount of one currency: a price, a reward, the content of a pack.
#pragma once

#include "game/economy/wallet/currency_delta.h"
#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

#include <optional>

namespace game {

class RewardCurrency;
class RewardDefinitionCurrency;
class WidgetImage;

// Populating shows the widget; without a delta, or with the type Invalid, it dismisses the widget.
class WidgetCurrencyDelta : public WidgetBase {
	COMPONENT(WidgetCurrencyDelta, WidgetBase)
	FIELDS(m_widget_image, m_display_currency_festival, m_flyoff_origin, m_label_amount, m_label_timer,
	       m_label_vip, m_convert_to_time, m_show_name)

	double Amount() const { return m_currency_delta ? m_currency_delta->Amount() : 0; }
	game::CurrencyType CurrencyType() const;

	virtual void populate(const std::optional<CurrencyDelta>& delta, bool has_vip = false);
	void populate(game::CurrencyType type, double amount = 0); // An amount below 1 shows only the icon.
	void populate(const Ptr<RewardCurrency>& reward);
	void populate(const Ptr<RewardDefinitionCurrency>& definition);

	// Fly the amount to its counter after `delay` seconds. Return the seconds that takes, or 0.
	float show_flyoffs(float delay) { return show_flyoffs(this, delay); }
	float show_flyoffs(engine::Component* requester, float delay);

private:
	void update_labels(bool has_vip, std::optional<double> seconds_of_profit);

	engine::Ref<WidgetImage> m_widget_image;
	engine::Ref<engine::SceneObject> m_display_currency_festival;
	engine::Ref<engine::SceneObject> m_flyoff_origin; // Defaults to the widget's own object.
	Label m_label_amount;
	Label m_label_timer;            // Shows VIP time as a duration.
	Label m_label_vip;              // Replaces the amount label for an amount that includes a VIP bonus.
	bool m_convert_to_time = false; // Shows soft currency as the time it takes to earn.
	bool m_show_name = false;

	std::optional<CurrencyDelta> m_currency_delta;
};

} // namespace game
