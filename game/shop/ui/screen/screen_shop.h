// The shop: gems, coins, animals, a rewarded video and the offerwall.
#pragma once

#include "game/enums/product_type.h"
#include "game/enums/product_type_iap.h"
#include "game/enums/purchase_type.h"
#include "game/shop/ui/screen/widget_scrollable_shop.h"
#include "game/ui/lists/screen_scrollable.h"

namespace game {

class ProductStandard;

// Shown with a UISource and, optionally, a target to jump to. In order of precedence that is a product, a
// ProductType, a ProductTypeIAP, a ShopCategory or a part of an offer's name.
class ScreenShop : public ScreenScrollable {
	COMPONENT(ScreenShop, ScreenScrollable)
	ACTIONS(on_animals_click, on_currency_soft_click, on_currency_premium_click,
	        on_currency_premium_pack_click, on_multiplier_click, on_vip_click)

	static constexpr ProductType HYPERLINK_CURRENCY_SOFT = ProductType::CurrencySoft;
	static constexpr const char* HYPERLINK_IAP_PACK = "Pack";
	static constexpr game::ProductTypeIAP HYPERLINK_IAP_VANILLA =
	    game::ProductTypeIAP::CurrencyPremium_08900_USD050;
	static constexpr float SCROLL_DELAY = 0.5f; // seconds

	// Raised by go_to() with the name of the ProductType or ProductTypeIAP that was asked for.
	static inline engine::Event<const std::string&> on_screen_shop_hyperlink_event;

	// ---- Moving to the first section that holds the target. Without such a section nothing happens.
	void go_to(ProductType type);          // scrolls at once
	void go_to(game::ProductTypeIAP type); // falls back to the gems
	void go_to(std::string_view text);     // falls back to the gems
	// The target is a product, a ProductStandard (for its type), a ProductType, a ShopCategory or a text.
	template<class Target> void scroll_to_data(const Target& target) { wait_to_scroll(find_section(target)); }
	template<class Target> void snap_to_data(const Target& target) { snap_to(find_section(target)); }
	// The store offer that go_to() last moved to, or Invalid.
	game::ProductTypeIAP ProductTypeIAP() const { return m_product_type_iap; }

	void on_animals_click() { go_to(ProductType::Animal); }
	void on_currency_soft_click() { go_to(HYPERLINK_CURRENCY_SOFT); }
	void on_currency_premium_click() { go_to(HYPERLINK_IAP_VANILLA); }
	void on_currency_premium_pack_click() { go_to(HYPERLINK_IAP_PACK); }
	void on_multiplier_click() { go_to(ProductType::ProfitMultiplier); }
	void on_vip_click();

	// ---- Widgets of the sections that are laid out; null if there is none
	WidgetProductBase* get_widget(const ProductBase* product) const;
	template<class T> T* get_widget(ShopCategory category) const
	{
		return dynamic_cast<T*>(get_row(category));
	}

	// Holds the counter of the currency that the product grants until its fly-offs arrive.
	void prep_purchase(const ProductBase* product);
	void on_purchase_complete(ProductBase* product, bool is_success) override;
	void refresh_for(const Arguments& arguments) override;
	game::IncentType IncentTypeOfferwall() const override { return game::IncentType::TapjoyShop; }
	game::IncentType IncentTypeVideo() const override { return game::IncentType::VideoShop; }
	bool on_incent_complete(game::IncentType type, int32_t points) override;

protected:
	bool SnapOnRefresh() const override { return false; }
	Entries build_data() override;
	Entry get_snap_to_data() override;
	void add_listeners() override;
	void on_show_start() override;
	void on_dismiss_start() override;
	void on_main_unpause_listener() override;

private:
	using Section = Ptr<WidgetScrollableShop::WidgetData>;

	std::vector<Section> sections() const;
	Section find_section(const ProductBase* product) const;
	Section find_section(const ProductStandard* product) const;
	Section find_section(ProductType type) const;
	Section find_section(game::ProductTypeIAP type) const;
	Section find_section(ShopCategory category) const;
	Section find_section(std::string_view text) const;
	Section find_target(const Arguments& arguments) const;
	WidgetShopRow* get_row(ShopCategory category) const;
	bool scroll_to(const Section& section); // returns false for null
	void snap_to(const Section& section);
	void wait_to_scroll(Section section);

	template<class Product, class... A> void listen_for_purchases(engine::Event<Product&, A...>& event);
	template<class Product, class... A> void on_product_purchased_listener(Product& product, A... data);
	void on_purchased(ProductBase& product, PurchaseType type);
	void on_points_changed_listener();
	void rebuild(); // at the end of the frame
	engine::Routine product_routine(engine::Ref<ProductBase> product, PurchaseType type);
	engine::Routine product_standard_routine(engine::Ref<ProductBase> product, PurchaseType type);
	engine::Routine video_claim_routine();

	std::string m_initial_hyperlink = HYPERLINK_IAP_PACK; // cleared once it has found a section
	game::ProductTypeIAP m_product_type_iap = game::ProductTypeIAP::Invalid;
	Section m_pending_scroll_target;
	engine::RoutineSlot m_coroutine_product;
	engine::RoutineSlot m_coroutine_video_claim;
	engine::RoutineSlot m_wait_to_scroll;
};

} // namespace game
