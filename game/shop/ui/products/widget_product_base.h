// Base of the widgets that show one product and sell it.
#pragma once

#include "game/enums/rarity.h"
#include "game/enums/tier_type.h"
#include "game/ui/base/widget_base.h"
#include "game/util/arguments.h"

namespace game {

class CurrencyDelta;
class ProductBase;
class WidgetFeatureInfo;
class WidgetFestivalDisplay;
class WidgetImage;
class WidgetLineageDisplay;
class WidgetRarity;
class WidgetTierType;
enum class UISource : int32_t;

// Every label, badge and button is optional. The purchase buttons are the WidgetButtons that call
// on_purchase_click. The enclosing screen or popup is the source of a purchase and is told how it ended.
class WidgetProductBase : public WidgetBase {
	COMPONENT(WidgetProductBase, WidgetBase)
	FIELDS(m_labels_price, m_widget_festival_display, m_widget_lineage_display, m_widget_rarity,
	       m_widget_tier_type, m_button_time_out, m_icon_price, m_icon_product, m_label_amount, m_label_bonus,
	       m_label_description, m_label_free, m_label_price, m_label_price_default, m_label_price_discount,
	       m_label_timer, m_label_title, m_label_unavailable, m_display_best_deal, m_display_coming_soon,
	       m_display_default, m_display_description, m_display_free, m_display_is_affected_by_perk,
	       m_display_is_affordable, m_display_maxed, m_display_most_popular, m_display_new,
	       m_display_unavailable, m_widget_button_discount, m_widget_button_free, m_widget_button_premium,
	       m_widget_button_soft, m_widget_button_tokens, m_widget_button_treat, m_widget_probability)
	ACTIONS(on_purchase_click, on_purchase_unavailable_click, on_sold_out_click, on_unavailable_click,
	        on_probability_click)

	static constexpr float TIME_OUT_MIN = 0.01f; // seconds
	static constexpr float TIME_OUT_MAX = 5;

	virtual void populate(ProductBase* product); // null dismisses the widget
	void refresh() override;
	virtual void refresh_buttons();
	void toggle_free(bool is_free);
	virtual bool is_product_valid(const ProductBase* product) const = 0; // whether the widget can show it
	virtual game::UISource UISource() const = 0;

	// ---- The product. Without one these are null, false or Invalid.
	ProductBase* Product() const;
	bool IsProductAvailable() const;
	bool IsProductAffordable() const;
	bool IsPurchaseFree() const;
	bool IsPurchaseDiscounted() const;
	game::Rarity Rarity() const;
	game::TierType TierType() const;

	Label LabelTimer() const { return m_label_timer; }
	List<WidgetButton> WidgetsButtonPurchase();
	engine::SceneObject* TransformButtonPurchase(); // the first active purchase button; null if there is none

	// ---- Buying
	virtual void on_purchase_click() = 0;
	virtual void on_purchase_unavailable_click() {}
	virtual void on_sold_out_click();
	virtual void on_unavailable_click();
	void on_probability_click();
	virtual void invoke_purchase() { purchase({}); } // what popups call to finish a purchase
	virtual void purchase(const Arguments& arguments);
	void show_unavailable_text(const std::string& text); // as a fly-off at the purchase button
	void show_unavailable_text(const CurrencyDelta& price);

protected:
	template<class T> T* get_product() const { return dynamic_cast<T*>(Product()); }
	// Returns the festival currency that one purchase earns.
	virtual double get_currency_festival() const;
	virtual std::string get_probability_info(bool /*hide_zero_weights*/) const { return {}; }
	// The one of the six button variants that is shown; null hides them all.
	virtual WidgetButton* get_button_variant() { return nullptr; }
	virtual void on_prep_purchase();
	virtual void set_price_text() {}
	void show_not_enough_text(const CurrencyDelta& price);
	static bool is_not_enough_popup_unlocked();
	bool has_countdown(); // The product's time runs out within a year.

	void add_listeners() override;
	void start_coroutines() override;
	double get_timer_seconds(Label label) override;
	void on_timer_complete(Label) override { refresh(); } // The offer may be over.

	Labels m_labels_price; // all show the current price
	engine::Ref<WidgetFestivalDisplay> m_widget_festival_display;
	engine::Ref<WidgetLineageDisplay> m_widget_lineage_display;
	engine::Ref<WidgetRarity> m_widget_rarity;
	engine::Ref<WidgetTierType> m_widget_tier_type;
	float m_button_time_out = 0; // seconds for which the purchase buttons are unusable after a purchase
	engine::Ref<WidgetImage> m_icon_price;
	engine::Ref<WidgetImage> m_icon_product;
	Label m_label_amount;
	Label m_label_bonus;
	Label m_label_description;
	Label m_label_free;
	Label m_label_price;
	Label m_label_price_default;
	Label m_label_price_discount;
	Label m_label_timer;
	Label m_label_title;
	Label m_label_unavailable;
	engine::Ref<engine::SceneObject> m_display_best_deal;
	engine::Ref<engine::SceneObject> m_display_coming_soon;
	engine::Ref<engine::SceneObject> m_display_default;
	engine::Ref<engine::SceneObject> m_display_description;
	engine::Ref<engine::SceneObject> m_display_free;
	engine::Ref<engine::SceneObject> m_display_is_affected_by_perk;
	engine::Ref<engine::SceneObject> m_display_is_affordable;
	engine::Ref<engine::SceneObject> m_display_maxed;
	engine::Ref<engine::SceneObject> m_display_most_popular;
	engine::Ref<engine::SceneObject> m_display_new;
	engine::Ref<engine::SceneObject> m_display_unavailable;
	engine::Ref<WidgetButton> m_widget_button_discount;
	engine::Ref<WidgetButton> m_widget_button_free;
	engine::Ref<WidgetButton> m_widget_button_premium;
	engine::Ref<WidgetButton> m_widget_button_soft;
	engine::Ref<WidgetButton> m_widget_button_tokens;
	engine::Ref<WidgetButton> m_widget_button_treat;
	engine::Ref<WidgetFeatureInfo> m_widget_probability;
	engine::Ref<UIBase> m_parent_ui; // found by populate()

private:
	void refresh_festival_display();
	void start_countdown();

	engine::Ref<ProductBase> m_product;
	engine::RoutineSlot m_wait_to_refresh_buttons;
};

} // namespace game
