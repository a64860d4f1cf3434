#include "game/events/gacha/ui/widget_product_token_gacha.h"

#include "game/shop/products/currencies/product_token_gacha.h"

namespace game {

UISource WidgetProductTokenGacha::get_ui_source(const ProductBase* product)
{
	using enum game::UISource;
	static constexpr struct {
		double amount;
		game::UISource bronze;
		game::UISource silver;
		game::UISource gold;
	} SOURCES[] = {{1, WidgetProductTokenGachaBronze_01, WidgetProductTokenGachaSilver_01,
	                WidgetProductTokenGachaGold_01},
	               {3, WidgetProductTokenGachaBronze_03, WidgetProductTokenGachaSilver_03,
	                WidgetProductTokenGachaGold_03},
	               {5, WidgetProductTokenGachaBronze_05, WidgetProductTokenGachaSilver_05,
	                WidgetProductTokenGachaGold_05},
	               {10, WidgetProductTokenGachaBronze_10, WidgetProductTokenGachaSilver_10,
	                WidgetProductTokenGachaGold_10}};
	const auto* const tokens = dynamic_cast<const ProductTokenGacha*>(product);
	for (const auto& row : SOURCES) {
		if (!tokens || tokens->CurrencyAmount() != row.amount) continue;
		if (tokens->TierType() == game::TierType::Bronze) return row.bronze;
		if (tokens->TierType() == game::TierType::Silver) return row.silver;
		if (tokens->TierType() == game::TierType::Gold) return row.gold;
	}
	return Invalid;
}

bool WidgetProductTokenGacha::is_product_valid(const ProductBase* product) const
{
	return dynamic_cast<const ProductTokenGacha*>(product);
}

} // namespace game
