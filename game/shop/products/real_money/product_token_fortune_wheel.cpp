#include "game/shop/products/real_money/product_token_fortune_wheel.h"

#include "engine/content/texts.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"

namespace game {

std::string ProductTokenFortuneWheel::Description() const
{
	return engine::Texts::format("DESCRIPTION_PRODUCT_TOKEN_FORTUNE_WHEEL",
	                             {get_amount(/*include_vip=*/false)});
}

void ProductTokenFortuneWheel::on_purchase_successful()
{
	CurrencyManager::add_amount(CurrencyType(), get_amount(/*include_vip=*/false), game::CurrencySource::IAP);
	ProductIAP::on_purchase_successful();
}

void ProductTokenFortuneWheel::send_product_purchased_event(const CurrencyDelta& price,
                                                            ValidationBehavior* source,
                                                            const Arguments& arguments)
{
	on_product_token_fortune_wheel_purchased_event(*this, price, get_purchase_type(arguments), source);
}

} // namespace game
