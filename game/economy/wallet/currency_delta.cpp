/*
 * Implements an amount tied to a currency type and a source, with checked arithmetic. The
 * operators between two deltas test is_compatible() first, then hand over to the versions that
 * take a number. Those build a new delta through the constructor, so each result passes the type
 * mapping and the amount cap again.
 */
#include "game/economy/wallet/currency_delta.h"

#include "game/enums/currency_source.h"
#include "game/rules/currency_rules.h"
#include "game/util/enum_list.h"

namespace game {

void CurrencyDelta::visit_fields(engine::FieldVisitor& visitor)
{
	Base::visit_fields(visitor);
	// The string names the members in the order of the arguments, so both lists have to change
	// together.
	visitor.visit("m_currency_type, m_amount, m_currency_source", m_currency_type, m_amount,
	              m_currency_source);
}

static std::map<CurrencyType, CurrencyDelta> make_empty_deltas()
{
	std::map<CurrencyType, CurrencyDelta> deltas;
	// The type is passed twice: as the map key and as the first constructor argument.
	for (const CurrencyType type : EnumList::all<CurrencyType>())
		deltas.try_emplace(type, type, 0, CurrencySource::Invalid);
	return deltas;
}

const CurrencyDelta CurrencyDelta::INVALID;
const std::map<CurrencyType, CurrencyDelta> CurrencyDelta::EMPTY = make_empty_deltas();

CurrencyDelta::CurrencyDelta(game::CurrencyType type, double amount, game::CurrencySource source)
    : m_currency_type(EnumHelper::get_currency_type(type, source)), m_currency_source(source)
{
	// Goes through the setter for its upper cap: 1.5e308 becomes 1e308. Negative amounts are kept.
	set_Amount(amount);
}

bool CurrencyDelta::IsValid() const
{
	// Zero and negative amounts fail here, so INVALID and the entries of EMPTY are not valid.
	return m_amount > 0 && m_currency_source != game::CurrencySource::Invalid &&
	       m_currency_type != game::CurrencyType::Invalid;
}

bool CurrencyDelta::IsCurrencyPremium() const { return EnumHelper::is_currency_premium(m_currency_type); }
bool CurrencyDelta::IsCurrencySoft() const { return EnumHelper::is_currency_soft(m_currency_type); }
bool CurrencyDelta::IsQuest() const { return EnumHelper::is_quest(m_currency_type); }
bool CurrencyDelta::IsToken() const { return EnumHelper::is_token(m_currency_type); }
bool CurrencyDelta::IsTokenGacha() const { return EnumHelper::is_token_gacha(m_currency_type); }

bool CurrencyDelta::is_compatible(const CurrencyDelta& other) const
{
	// The identity test means that d + d gives INVALID, while d * 2 doubles the amount.
	return this != &other && m_currency_type == other.m_currency_type &&
	       m_currency_source == other.m_currency_source;
}

CurrencyDelta CurrencyDelta::operator+(const CurrencyDelta& other) const
{
	return is_compatible(other) ? *this + other.m_amount : INVALID;
}
CurrencyDelta CurrencyDelta::operator-(const CurrencyDelta& other) const
{
	// Taking 8 from 5 gives a delta of -3, not INVALID, though IsValid() is false for it.
	return is_compatible(other) ? *this - other.m_amount : INVALID;
}
CurrencyDelta CurrencyDelta::operator*(const CurrencyDelta& other) const
{
	return is_compatible(other) ? *this * other.m_amount : INVALID;
}
CurrencyDelta CurrencyDelta::operator/(const CurrencyDelta& other) const
{
	return is_compatible(other) ? *this / other.m_amount : INVALID;
}

} // namespace game
