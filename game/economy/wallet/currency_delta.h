// An amount of one currency with the reason for it: a grant, a price, a receipt, what a widget shows.
#pragma once

#include "engine/objects/class.h"
#include "game/enums/currency_type.h"
#include "game/enums/invalid_member.h"

#include <algorithm>
#include <map>

namespace game {

enum class CurrencySource : int32_t;

// Passed by value; use std::optional where it may be absent. In an Arguments list, pass it as a shared_ptr,
// because receivers look records up by class.
class CurrencyDelta : public engine::Record {
	RECORD(CurrencyDelta, engine::Record)
	void visit_fields(engine::FieldVisitor& visitor) override; // visits the three members

	static constexpr double MAX_AMOUNT = 1e308;
	static const CurrencyDelta INVALID;                             // result of combining incompatible deltas
	static const std::map<game::CurrencyType, CurrencyDelta> EMPTY; // a zero delta for each type

	CurrencyDelta() = default;
	// A premium type is replaced by the premium bucket that belongs to `source`.
	CurrencyDelta(game::CurrencyType type, double amount, game::CurrencySource source);

	game::CurrencyType CurrencyType() const { return m_currency_type; }
	game::CurrencySource CurrencySource() const { return m_currency_source; }
	double Amount() const { return m_amount; }
	void set_CurrencyType(game::CurrencyType type) { m_currency_type = type; }
	void set_CurrencySource(game::CurrencySource source) { m_currency_source = source; }
	void set_Amount(double amount) { m_amount = std::min(amount, MAX_AMOUNT); }

	bool IsValid() const;
	bool IsCurrencyPremium() const;
	bool IsCurrencySoft() const;
	bool IsCurrencyTreat() const { return m_currency_type == game::CurrencyType::Treat; }
	bool IsFree() const { return m_currency_type == game::CurrencyType::Free; }
	bool IsQuest() const;
	bool IsToken() const;
	bool IsTokenGacha() const;

	CurrencyDelta operator+(double number) const { return with(m_amount + number); }
	CurrencyDelta operator-(double number) const { return with(m_amount - number); }
	CurrencyDelta operator*(double number) const { return with(m_amount * number); }
	CurrencyDelta operator/(double number) const { return with(m_amount / number); }

	// Deltas are compatible if they are distinct objects of the same type and source. Arithmetic on
	// incompatible deltas returns INVALID.
	static bool is_compatible(const CurrencyDelta& a, const CurrencyDelta& b) { return a.is_compatible(b); }
	bool is_compatible(const CurrencyDelta& other) const;
	CurrencyDelta operator+(const CurrencyDelta& other) const;
	CurrencyDelta operator-(const CurrencyDelta& other) const;
	CurrencyDelta operator*(const CurrencyDelta& other) const;
	CurrencyDelta operator/(const CurrencyDelta& other) const;

private:
	CurrencyDelta with(double amount) const { return {m_currency_type, amount, m_currency_source}; }

	game::CurrencyType m_currency_type = game::CurrencyType::Invalid;
	game::CurrencySource m_currency_source = INVALID_MEMBER<game::CurrencySource>;
	double m_amount = 0;
};

} // namespace game
