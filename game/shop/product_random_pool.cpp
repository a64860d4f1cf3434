/*
 * Draws one product of a random shop category by weight and keeps the result in saved values. The
 * constructor filters the products into entries and then looks up the saved id among them, so the
 * entries and the id must be declared ahead of the active product. Each entry gathers the state of
 * the game into a struct of factors, which yields the authored weight or 0 together with the
 * reasons. An entry weighs 0 until cache_weight() has run, and the draw works on these entries.
 */
#include "game/shop/product_random_pool.h"

#include "engine/values/format.h"
#include "game/animals/animal_manager.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/statistics/statistics.h"
#include "game/rules/shop_rules.h"
#include "game/shop/products/animals/product_animal.h"
#include "game/shop/products/animals/product_egg.h"
#include "game/shop/products/currencies/product_currency_treat.h"

namespace game {

// ---- Weights

int32_t ProductRandomEntryWeightFactors::calculate_weight(ProductRandomWeightReason& reason) const
{
	using enum ProductRandomWeightReason;
	reason = None;
	// Flags add up instead of stopping at the first one, so a caller sees the full list: a level
	// that is too low and an undefined egg give 32 | 4 = 36.
	const auto add = [&](ProductRandomWeightReason flag, bool applies) {
		if (applies) reason = ProductRandomWeightReason(int32_t(reason) | int32_t(flag));
	};
	add(PlayerLevelIsTooLow, PlayerLevel < PlayerLevelRequirement);
	// Each type is tested only against its own factors. The others keep their default of false, so
	// testing IsAnimalUnlocked for an egg would rule out every egg.
	if (ProductType == game::ProductType::Egg) {
		add(EggIsWaitingForAssetBundle, IsEggWaitingForAssetBundle);
		add(EggIsNotDefined, !IsEggDefined);
	} else if (ProductType == game::ProductType::CurrencyTreat) {
		add(EvolutionIsLocked, !IsEvolutionUnlocked);
		add(TreatIsNotAcquired, !IsTreatAcquired);
	} else if (ProductType == game::ProductType::Animal) {
		add(AnimalIsLocked, !IsAnimalUnlocked);
		add(AnimalIsNotAvailableOnDisk, !IsAnimalAvailableOnDisk);
	}
	// A single flag is enough to drop the weight. With a weight of 50 and a required level of 5,
	// level 4 gives 0 and level 5 gives 50.
	return reason == None ? Weight : 0;
}

int32_t ProductRandomEntryWeightFactors::calculate_weight() const
{
	ProductRandomWeightReason unused;
	return calculate_weight(unused);
}

ProductRandomEntry::ProductRandomEntry(ProductStandard* product) : m_product(product) {}
ProductStandard* ProductRandomEntry::Product() const { return m_product.get(); }

void ProductRandomEntry::cache_weight()
{
	// The cached weight is a snapshot: a new level or an unlocked habitat counts only after the
	// next call. The reasons are dropped here.
	ProductRandomWeightReason unused;
	m_weight = calculate_weight(unused);
}

int32_t ProductRandomEntry::calculate_weight(ProductRandomWeightReason& reason) const
{
	// Needs a product, which get_entries() ensures by leaving out null. Designated initializers
	// must keep the order in which the struct declares its fields.
	ProductRandomEntryWeightFactors factors{.IsEvolutionUnlocked = AnimalManager::IsEvolutionUnlocked(),
	                                        .PlayerLevel = PlayerManager::Level(),
	                                        .PlayerLevelRequirement = m_product->PlayerLevelRequirement(),
	                                        .ProductType = m_product->ProductType(),
	                                        .Weight = m_product->Weight()};
	// The casts give access to the species, the egg definition or the treat currency, while the
	// factors are judged by ProductType(). A product that reports Egg but is no ProductEgg keeps
	// IsEggDefined at false and so weighs 0.
	if (const auto* const animal = dynamic_cast<const ProductAnimal*>(Product())) {
		factors.IsAnimalAvailableOnDisk = AnimalManager::is_available_on_disk(animal->AnimalType());
		factors.IsAnimalUnlocked = HabitatManager::is_unlocked(animal->AnimalType());
	} else if (const auto* const egg = dynamic_cast<const ProductEgg*>(Product())) {
		factors.IsEggDefined = bool(egg->Definition());
		factors.IsEggWaitingForAssetBundle = EggManager::is_waiting_for_asset_bundle(egg->Definition());
	} else if (const auto* const treats = dynamic_cast<const ProductCurrencyTreat*>(Product()))
		factors.IsTreatAcquired = Statistics::get_num_acquired(treats->CurrencyType()) > 0;
	return factors.calculate_weight(reason);
}

// ---- The pool

ProductRandomPool::ProductRandomPool(game::ShopCategory category, std::span<ProductStandard* const> products)
    : m_shop_category(category),
      m_entries(get_entries(category, products)),
      m_num_purchases(engine::format(SAVE_KEY_NUM_PURCHASES, std::string(engine::name_of(category))), 0,
                      {.min = 0}),
      m_product_active_id(engine::format(SAVE_KEY_PRODUCT_ACTIVE_ID, std::string(engine::name_of(category)))),
      m_product_active(get_product_by_id(m_entries, m_product_active_id.get()))
{}

ProductRandomPool::Entries ProductRandomPool::get_entries(game::ShopCategory category,
                                                          std::span<ProductStandard* const> products)
{
	Entries entries;
	// Any other category leaves the pool without entries, and so without an active product.
	if (!EnumHelper::is_random(category)) return entries;
	for (ProductStandard* const product : products)
		if (product && product->ShopCategory() == category) entries.emplace_back(product);
	return entries;
}

ProductStandard* ProductRandomPool::get_product_by_id(const Entries& entries, const std::string& id)
{
	// The first match wins. Null comes back if the saved id belongs to no entry, for example after
	// a product has left the category.
	for (const ProductRandomEntry& entry : entries)
		if (entry.Product() && entry.Product()->UniqueID() == id) return entry.Product();
	return nullptr;
}

ProductStandard* ProductRandomPool::ProductActive() const { return m_product_active.get(); }

ProductStandard* ProductRandomPool::select_product_active()
{
	const ProductRandomEntry* const entry = WeightedObjectHelper::get_random_weighted_entry(m_entries);
	// Leaves before anything is written, so the previous product, its saved id and the purchase
	// count survive a failed draw.
	if (!entry) return nullptr;
	m_product_active = entry->Product();
	// The id is what a later pool uses to find this product again, so it must change together with
	// the pointer.
	m_product_active_id = m_product_active->UniqueID();
	m_num_purchases = 0;
	return ProductActive();
}

} // namespace game
