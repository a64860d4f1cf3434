// A slot of the shop that offers one of several products, drawn by weight.
#pragma once

#include "engine/objects/scene_object.h"
#include "game/enums/product_type.h"
#include "game/enums/shop_category.h"
#include "game/save/saved.h"
#include "game/util/weighted_object.h"

#include <span>
#include <string>
#include <vector>

namespace game {

class ProductStandard;

// Why a product cannot be drawn, as bit flags.
enum class ProductRandomWeightReason : int32_t {
	Invalid = -1,
	None = 0,
	AnimalIsLocked = 1,
	AnimalIsNotAvailableOnDisk = 2,
	EggIsNotDefined = 4,
	EggIsWaitingForAssetBundle = 8,
	EvolutionIsLocked = 16,
	PlayerLevelIsTooLow = 32,
	TreatIsNotAcquired = 64,
};

// Everything that decides a product's weight.
struct ProductRandomEntryWeightFactors {
	bool IsAnimalAvailableOnDisk = false;
	bool IsAnimalUnlocked = false;
	bool IsEggDefined = false;
	bool IsEggWaitingForAssetBundle = false;
	bool IsEvolutionUnlocked = false;
	bool IsTreatAcquired = false;
	int32_t PlayerLevel = 0;
	int32_t PlayerLevelRequirement = 0;
	game::ProductType ProductType = game::ProductType::Invalid;
	int32_t Weight = 0;

	// Return Weight, or 0 if any reason speaks against the product.
	int32_t calculate_weight(ProductRandomWeightReason& reason) const;
	int32_t calculate_weight() const;
};

class ProductRandomEntry : public IWeightedObject {
public:
	explicit ProductRandomEntry(ProductStandard* product);
	ProductStandard* Product() const;
	int32_t Weight() const override { return m_weight; } // 0 until it is cached
	void cache_weight() override;
	int32_t calculate_weight(ProductRandomWeightReason& reason) const;

private:
	engine::Ref<ProductStandard> m_product;
	int32_t m_weight = 0;
};

// Holds the products of one random category. The category is sold out from a purchase until the next draw.
class ProductRandomPool {
public:
	static constexpr const char* SAVE_KEY_NUM_PURCHASES = "ProductRandomPool::NumPurchases_{0}";
	static constexpr const char* SAVE_KEY_PRODUCT_ACTIVE_ID = "ProductRandomPool::ProductActiveID_{0}";
	using Entries = std::vector<ProductRandomEntry>;

	ProductRandomPool(game::ShopCategory category, std::span<ProductStandard* const> products);

	// Returns the products of a random category; empty for any other category.
	static Entries get_entries(game::ShopCategory category, std::span<ProductStandard* const> products);
	static ProductStandard* get_product_by_id(const Entries& entries, const std::string& id);

	game::ShopCategory ShopCategory() const { return m_shop_category; }
	ProductStandard* ProductActive() const; // the last one drawn, or null
	// Draws a product and resets the purchases. Returns null and changes nothing if no product has a weight.
	ProductStandard* select_product_active();
	int32_t NumPurchases() const { return m_num_purchases; } // since the last draw
	void set_NumPurchases(int32_t count) { m_num_purchases = count; }
	void increment_num_purchases() { m_num_purchases += 1; }

private:
	game::ShopCategory m_shop_category;
	Entries m_entries;
	Saved<int32_t> m_num_purchases;
	Saved<std::string> m_product_active_id;
	engine::Ref<ProductStandard> m_product_active;
};

} // namespace game
