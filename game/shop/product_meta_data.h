// A purchase on its way: what is bought, and where the player asked for it.
#pragma once

#include "engine/core/class.h"
#include "engine/core/living.h"
#include "game/enums/ui_source.h"
#include "game/shop/products/product_iap.h"

#include <string>

namespace game {

class ProductMetaData : public engine::Record {
public:
	ProductMetaData(ProductIAP* product, game::UISource source) : m_product(product), m_source(source) {}
	ProductIAP* Product() const { return m_product.get(); }
	game::UISource UISource() const { return m_source; }
	std::string OfferID() const { return m_product ? m_product->OfferID() : std::string(); }
	bool IsSubscription() const { return m_product && m_product->is_a("ProductSubscription"); }

private:
	engine::Ref<ProductIAP> m_product;
	game::UISource m_source;
};

} // namespace game
