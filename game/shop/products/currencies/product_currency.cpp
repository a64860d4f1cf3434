/*
 * Grants the amount in m_currency_delta on delivery and builds the texts that show it. Subclasses
 * supply that amount through refresh_currency_delta(), which runs on every refresh and again while
 * a purchase is prepared.
 */
#include "game/shop/products/currencies/product_currency.h"

#include "engine/content/texts.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/economy/wallet/currency_texts.h"

namespace game {

void ProductCurrency::refresh()
{
	// Comes first, so that the base refresh already finds the new amount.
	refresh_currency_delta();
	ProductStandard::refresh();
}

void ProductCurrency::localize_strings()
{
	ProductStandard::localize_strings();
	set_DisplayName(get_currency_text());
}

std::string ProductCurrency::get_currency_text() const
{
	return StringHelper::build_string(m_currency_delta, 0);
}

std::string ProductCurrency::ConfirmDescription_01() const
{
	return engine::Texts::format("DESCRIPTION_CONFIRM_PURCHASE_GENERIC_01", {get_currency_text()});
}

void ProductCurrency::set_currency_amount(double amount)
{
	m_currency_delta = {CurrencyType(), amount, CurrencySource()};
}

bool ProductCurrency::prepare_purchase(const Arguments& /*arguments*/)
{
	refresh_currency_delta();
	return m_currency_delta.IsValid();
}

bool ProductCurrency::deliver(const Arguments& /*arguments*/, Arguments& /*goods*/)
{
	CurrencyManager::add_amount(m_currency_delta);
	return true;
}

} // namespace game
