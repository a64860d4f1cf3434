// A box on the board that holds an amount of one currency. CurrencyManager keeps them.
#pragma once

#include "game/board/board_object.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/enums/currency_source.h"

namespace game {

class CurrencyBox : public BoardObject {
public:
	// The first overload loads the box saved in slot `hex`; the second creates a new box there.
	static std::shared_ptr<CurrencyBox> create(const std::string& hex);
	static std::shared_ptr<CurrencyBox> create(const game::CurrencyDelta& delta, const std::string& hex);

	std::string_view SaveKeyBase() const override { return "CurrencyBox::"; }
	int32_t Level() const override { return -1; }

	const game::CurrencyDelta& CurrencyDelta() const { return m_currency_delta; } // the box's content
	bool IsCurrencyPremium() const { return m_currency_delta.IsCurrencyPremium(); }
	bool IsCurrencySoft() const { return m_currency_delta.IsCurrencySoft(); }

	double Amount() const { return m_amount; }
	void set_Amount(double amount) { m_amount = amount; }
	game::CurrencyType CurrencyType() const { return m_currency_type; }
	void set_CurrencyType(game::CurrencyType type) { m_currency_type = type; }
	game::CurrencySource CurrencySource() const { return m_currency_source; }
	void set_CurrencySource(game::CurrencySource source) { m_currency_source = source; }
	void assign_attributes(const game::CurrencyDelta& delta); // does not overwrite saved values

private:
	Saved<double> m_amount{this, "Amount"};
	Saved<game::CurrencyType> m_currency_type{this, "CurrencyType", game::CurrencyType::Invalid};
	Saved<game::CurrencySource> m_currency_source{this, "CurrencySource", game::CurrencySource::Invalid};
	game::CurrencyDelta m_currency_delta;
};

} // namespace game
