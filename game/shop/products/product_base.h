// Base of everything that is for sale.
#pragma once

#include "engine/objects/scene_object.h"
#include "game/base/listening.h"
#include "game/base/saved_time.h"
#include "game/base/validation_behavior.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/enums/lineage_type.h"
#include "game/enums/purchase_type.h"
#include "game/enums/rarity.h"
#include "game/enums/shop_category.h"
#include "game/enums/tier_type.h"
#include "game/save/saved.h"
#include "game/util/arguments.h"
#include "game/util/sortable.h"
#include "game/util/weighted_object.h"

#include <optional>

namespace game {

// A product is a component of the main scene, listed and set up by ProductManager. This class holds its
// identity, its place in the shop and its saved purchase counters. ProductStandard adds prices in game
// currency, ProductIAP prices in real money.
class ProductBase : public Listening<ValidationBehavior>,
                    public IUnique,
                    public ISortable,
                    public IWeightedObject {
	COMPONENT(ProductBase, ValidationBehavior)
	FIELDS(m_editor_display_name, m_save_key_base, m_unique_id, m_shop_category, m_sprite_name,
	       m_player_level_requirement, m_sort_order, m_weight, m_best_deal, m_is_coming_soon,
	       m_is_confirmation_required, m_most_popular)

	virtual void setup(); // may be called repeatedly
	virtual void refresh() { localize_strings(); }
	virtual void localize_strings() {}

	// ---- Identity and order
	bool IsCustomNamed() const override { return true; }
	const std::string& EditorDisplayName() const override { return m_editor_display_name; }
	const std::string& UniqueID() const override { return m_unique_id; }
	const std::string& SaveKeyBase() const { return m_save_key_base; }
	int32_t SortOrder() const override { return m_sort_order; }
	int32_t get_sort_int(SortType type) const override;
	std::string get_sort_string(SortType type) const override;
	int32_t Weight() const override { return m_weight; }
	void cache_weight() override {}

	// ---- What widgets show
	virtual std::string DisplayName() const { return m_display_name; }
	void set_DisplayName(std::string name) { m_display_name = std::move(name); }
	virtual std::string Description() const { return m_description; }
	void set_Description(std::string text) { m_description = std::move(text); }
	virtual std::string DisplayPrice() const = 0;
	virtual std::string DisplayBonus() const { return {}; }
	virtual std::string SpriteName() const { return m_sprite_name; }
	virtual game::LineageType LineageType() const { return game::LineageType::Invalid; }
	virtual game::Rarity Rarity() const { return game::Rarity::Invalid; }
	virtual game::TierType TierType() const { return game::TierType::Invalid; }
	virtual double SecondsRemaining() const { return 0; }
	game::ShopCategory ShopCategory() const { return m_shop_category; }
	bool IsVisibleInShop() const { return m_shop_category != game::ShopCategory::Invalid; }
	bool IsBestDeal() const { return m_best_deal; }
	void set_IsBestDeal(bool is_best_deal) { m_best_deal = is_best_deal; }
	bool IsPopular() const { return m_most_popular; }
	void set_IsPopular(bool is_popular) { m_most_popular = is_popular; }
	bool IsComingSoon() const { return m_is_coming_soon; }
	bool IsAffectedByPerk() const { return m_is_affected_by_perk; } // a perk lowered the current price
	virtual std::string get_free_text() const;
	virtual std::string get_probability_info(bool /*hide_zero_weights*/) const { return {}; }
	virtual std::string get_sold_out_text() const;
	virtual std::string get_unavailable_text() const;
	virtual std::string get_unavailable_text_flyoff() const;

	// ---- Buying
	virtual bool IsAvailable() const;
	virtual bool IsAffordable() const = 0;
	virtual bool IsFree() const = 0;
	virtual bool IsDiscounted() const { return false; }
	virtual bool IsConfirmationRequired() const { return m_is_confirmation_required; }
	virtual int32_t PlayerLevelRequirement() const { return m_player_level_requirement; }
	virtual void toggle_free(bool is_free) = 0;
	// Returns true on success. The arguments may hold a PurchaseType, the UI that started the purchase (the
	// first ValidationBehavior among them), a CurrencyDelta that overrides the price, and what the kind
	// needs.
	virtual bool purchase(const Arguments& arguments) = 0;

	// ---- Saved counters. Times are seconds on the game clock; 0 means never.
	int32_t NumPurchases() const { return m_purchases.Count(); }
	int32_t NumPurchasesFree() const { return m_purchases_free.Count(); }
	int32_t NumPurchasesSale() const { return m_purchases_sale.Count(); }
	double TimePurchased() const { return m_purchases.time; }
	double TimePurchasedFree() const { return m_purchases_free.time; }
	double TimePurchasedSale() const { return m_purchases_sale.time; }

protected:
	// Completes a purchase whose goods have been delivered: counts it and raises the kind's event.
	bool purchase(const CurrencyDelta& price, const Arguments& arguments);
	virtual void increment_num_purchases(PurchaseType type);
	// Raises the kind's static purchased event. The price is invalid for real money; `source` may be null.
	virtual void send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
	                                          const Arguments& arguments) = 0;
	static PurchaseType get_purchase_type(const Arguments& arguments); // Default if they name no type

	virtual void add_listeners() { remove_listeners(); } // overrides call the base first
	virtual void remove_listeners() { stop_listening(); }

	std::string m_editor_display_name;
	std::string m_save_key_base; // prefix of its saved keys, and its name in the purchase history
	std::string m_unique_id;
	game::ShopCategory m_shop_category = game::ShopCategory::Invalid;
	std::string m_sprite_name;
	int32_t m_player_level_requirement = 0;
	int32_t m_sort_order = 0;
	int32_t m_weight = 0;
	bool m_best_deal = false;
	bool m_is_coming_soon = false;
	bool m_is_confirmation_required = false;
	bool m_most_popular = false;
	bool m_is_affected_by_perk = false;

private:
	struct Counter {
		Saved<int32_t> count;
		SavedTime time{"", in_past};
		int32_t Count() const { return std::max(0, count.get()); }
		void set_keys(const std::string& base, const char* suffix);
		void increment();
	};

	std::string m_display_name;
	std::string m_description;
	Counter m_purchases;
	Counter m_purchases_free;
	Counter m_purchases_sale;
};

} // namespace game
