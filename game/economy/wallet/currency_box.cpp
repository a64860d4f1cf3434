/*
 * Creates board boxes whose content lives in save fields, with a CurrencyDelta built from them for
 * readers.
 */
#include "game/economy/wallet/currency_box.h"

#include "game/enums/currency_source.h"

namespace game {

std::shared_ptr<CurrencyBox> CurrencyBox::create(const std::string& hex)
{
	return create(game::CurrencyDelta::INVALID, hex);
}

std::shared_ptr<CurrencyBox> CurrencyBox::create(const game::CurrencyDelta& delta, const std::string& hex)
{
	auto box = std::make_shared<CurrencyBox>();
	// Must come first: assign_attributes() looks at the saved source to tell whether the slot is
	// already filled, in which case the passed delta is ignored.
	box->cache_save_keys(hex);
	box->assign_attributes(delta);
	box->m_currency_delta = {box->CurrencyType(), box->Amount(), box->CurrencySource()};
	return box;
}

void CurrencyBox::assign_attributes(const game::CurrencyDelta& delta)
{
	if (!delta.IsValid() || CurrencySource() != game::CurrencySource::Invalid) return;
	m_amount = delta.Amount();
	m_currency_type = delta.CurrencyType();
	m_currency_source = delta.CurrencySource();
}

} // namespace game
