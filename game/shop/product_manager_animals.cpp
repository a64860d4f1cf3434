// Look-ups of the products that sell animals.
#include "game/shop/product_manager.h"

#include "game/animals/animal_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/shop/products/animals/product_animal.h"

#include <algorithm>

namespace game {

// Only the categories Animal_00 and Animal_01 count here. An animal sold solely in another
// category gives null, and has to be asked for with the overload that takes a category.
ProductAnimal* ProductManager::get_product(AnimalType animal_type)
{
	return find<ProductAnimal>([&](const ProductAnimal& product) {
		const ShopCategory category = product.ShopCategory();
		return product.AnimalType() == animal_type &&
		       (category == ShopCategory::Animal_00 || category == ShopCategory::Animal_01);
	});
}

ProductAnimal* ProductManager::get_product(AnimalType animal_type, ShopCategory category)
{
	return find<ProductAnimal>([&](const ProductAnimal& product) {
		return product.AnimalType() == animal_type && product.ShopCategory() == category;
	});
}

// Follows the type order of the furthest habitat acquired. Types without a product in the two main
// categories are left out, so the list holds no null entries and can be shorter than the habitat's
// list.
std::vector<ProductAnimal*> ProductManager::get_active_product_animals()
{
	std::vector<ProductAnimal*> products;
	for (const AnimalType animal_type : HabitatManager::get_animal_types(HabitatManager::FurthestAcquired()))
		if (ProductAnimal* const product = get_product(animal_type)) products.push_back(product);
	return products;
}

std::vector<ProductAnimal*> ProductManager::get_active_product_animals(ShopCategory category)
{
	// The starting list holds Animal_00 and Animal_01 products alone, so asking for any other
	// category gives an empty list.
	std::vector<ProductAnimal*> products = get_active_product_animals();
	std::erase_if(products,
	              [&](const ProductAnimal* product) { return product->ShopCategory() != category; });
	return products;
}

std::vector<ProductAnimal*> ProductManager::get_active_product_animals_unacquired()
{
	std::vector<ProductAnimal*> products = get_active_product_animals();
	std::erase_if(products, [](const ProductAnimal* product) {
		return AnimalManager::is_acquired(product->AnimalType());
	});
	return products;
}

bool ProductManager::can_buy_new_animal()
{
	// One and the same product must be both available and affordable. An empty list gives false.
	return std::ranges::any_of(get_active_product_animals_unacquired(), [](const ProductAnimal* product) {
		return product->IsAvailable() && product->IsAffordable();
	});
}

bool ProductManager::is_product_available(AnimalType animal_type)
{
	// The found pointer becomes the answer: true once a product for this animal exists, in
	// whatever category. Its IsAvailable() is not asked.
	return find<ProductStandard>([&](const ProductStandard& product) {
		const auto* const animal = dynamic_cast<const ProductAnimal*>(&product);
		return animal && animal->AnimalType() == animal_type;
	});
}

bool ProductManager::is_product_available(const Ptr<AnimalDefinition>& definition)
{
	return definition && is_product_available(definition->AnimalType());
}

} // namespace game
