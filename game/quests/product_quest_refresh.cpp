/*
 * Prices and sells the end of a quest slot's waiting time. set_price() stores the slot and works
 * out its price, levy_price() takes the payment, and deliver() asks QuestManager to speed up the
 * stored slot. A token in the wallet takes precedence over premium currency in both the amount and
 * the price.
 */
#include "game/quests/product_quest_refresh.h"

#include "engine/content/texts.h"
#include "framework/services/variables/ab_variables.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/quests/quest_manager.h"

#include <algorithm>
#include <cmath>

namespace game {

using engine::Texts;
using hadrix::ABVariables;

const CurrencyDelta ProductQuestRefresh::PRICE_TOKEN{CurrencyType::TokenQuestRefresh, 1,
                                                     CurrencySource::ProductQuestRefresh};

void ProductQuestRefresh::localize_strings()
{
	ProductStandard::localize_strings();
	set_DisplayName(Texts::get("DISPLAY_NAME_PRODUCT_QUEST_REFRESH"));
}

bool ProductQuestRefresh::IsAvailable() const
{
	return QuestManager::IsUnlocked() && ProductStandard::IsAvailable();
}

std::string ProductQuestRefresh::ConfirmDescription_00() const
{
	return Texts::format("DESCRIPTION_CONFIRM_PURCHASE_QUEST_REFRESH", {DisplayName()});
}

// ---- The price

double ProductQuestRefresh::calculate_price_amount(int32_t index, bool* is_affected_by_perk)
{
	// Written first, so that the early returns below leave the caller's flag defined.
	if (is_affected_by_perk) *is_affected_by_perk = false;
	const double seconds = QuestManager::get_seconds_remaining(index);
	if (seconds <= 0 || seconds >= Quest::SECONDS_UNLIMITED) return 0;
	// A token pays for the slot whatever time is left, and perks don't change that.
	if (CurrencyManager::has_amount(PRICE_TOKEN)) return PRICE_TOKEN.Amount();
	// The lower bounds of 1 rule out a zero divisor and keep the root from growing faster than the
	// time. With an interval of 60, an exponent of 2 and 3600 seconds left, the root of 60 is
	// about 7.75, which becomes 8 if no perk applies and the maximum allows it.
	const double interval = std::max(1.0f, ABVariables::PRODUCT_QUEST_REFRESH_TIME_INTERVAL.Value());
	const double exponent = std::max(1.0f, ABVariables::PRODUCT_QUEST_REFRESH_PRICE_EXPONENT.Value());
	const double most = std::max(1.0f, ABVariables::PRODUCT_QUEST_REFRESH_PRICE_MAX.Value());
	const double amount = std::min(most, std::pow(seconds / interval, 1 / exponent));
	return std::ceil(apply_perk(amount, ProductType::QuestRefresh, is_affected_by_perk));
}

CurrencyDelta ProductQuestRefresh::get_price(int32_t index, bool* is_affected_by_perk)
{
	const double amount = calculate_price_amount(index, is_affected_by_perk);
	// Tested after the amount, because calculate_price_amount() also sets the perk flag.
	if (QuestManager::get_seconds_remaining(index) <= 0) return CurrencyDelta::INVALID;
	if (CurrencyManager::has_amount(PRICE_TOKEN)) return PRICE_TOKEN;
	return {CurrencyType::Premium, amount, CurrencySource::ProductQuestRefresh};
}

// The index stays stored for deliver(). With -1, prepare_purchase() turns the purchase down.
const CurrencyDelta& ProductQuestRefresh::set_price(int32_t index)
{
	m_index = index;
	bool is_affected_by_perk = false;
	const CurrencyDelta price = get_price(index, &is_affected_by_perk);
	return set_price_or_cached(price, is_affected_by_perk);
}

// ---- Buying

// Spending a token refreshes every slot's widget, and each of them prices the product for its own slot.
bool ProductQuestRefresh::levy_price(CurrencyDelta& price, const Arguments& arguments)
{
	// If slot 2 is being bought and the widgets price slots 0 to 3 in turn, m_index ends at 3.
	// Without the restored value, deliver() would speed up the wrong slot.
	const int32_t index = m_index;
	const bool is_paid = ProductStandard::levy_price(price, arguments);
	m_index = index;
	return is_paid;
}

bool ProductQuestRefresh::deliver(const Arguments&, Arguments&)
{
	return QuestManager::accelerate_quest_refresh(m_index);
}

void ProductQuestRefresh::send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
                                                       const Arguments& arguments)
{
	on_product_quest_refresh_purchased_event(*this, price, get_purchase_type(arguments), source);
}

} // namespace game
