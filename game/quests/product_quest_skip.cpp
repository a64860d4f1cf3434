/*
 * Prices and sells the completion of a quest. set_price() stores the quest and the price to show;
 * at payment levy_price() works out a fresh price and records how it is paid, and deliver() passes
 * that on to the quest. A token in the wallet takes precedence over premium currency. The static
 * price methods rely on the authored price that setup() copies, so setup() has to run before them.
 */
#include "game/quests/product_quest_skip.h"

#include "engine/content/texts.h"
#include "framework/services/variables/ab_variables.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/currency_source.h"
#include "game/quests/quest.h"

#include <algorithm>
#include <cmath>

namespace game {

using engine::Texts;

const CurrencyDelta ProductQuestSkip::PRICE_TOKEN{CurrencyType::TokenQuestSkip, 1,
                                                  CurrencySource::ProductQuestSkip};

void ProductQuestSkip::setup()
{
	// The base goes first, since PriceCached() is read right after it.
	ProductStandard::setup();
	s_price_cahced = PriceCached();
}

void ProductQuestSkip::localize_strings()
{
	ProductStandard::localize_strings();
	set_DisplayName(Texts::get("DISPLAY_NAME_PRODUCT_QUEST_REFRESH")); // both quest products share the name
}

int32_t ProductQuestSkip::PlayerLevelRequirement() const
{
	return hadrix::ABVariables::PRODUCT_QUEST_SKIP_PLAYER_LEVEL_REQUIREMENT.Value();
}

std::string ProductQuestSkip::ConfirmDescription_00() const
{
	return Texts::format("DESCRIPTION_CONFIRM_PURCHASE_QUEST_SKIP", {DisplayName()});
}

QuestType ProductQuestSkip::QuestType() const { return m_quest ? m_quest->QuestType() : QuestType::Invalid; }

// ---- The price

double ProductQuestSkip::calculate_price_amount(const Ptr<game::Quest>& quest, bool* is_affected_by_perk)
{
	// Written first, so that a null quest or a token also leaves the caller's flag defined.
	if (is_affected_by_perk) *is_affected_by_perk = false;
	if (!quest) return 0;
	if (CurrencyManager::has_amount(PRICE_TOKEN)) return PRICE_TOKEN.Amount();
	// The amount for a quest that is complete already, before any perk.
	double amount = 1;
	if (!quest->IsComplete()) {
		// Counted from where the quest started: from 10 towards 50, a progress of 20 is 10 of 40,
		// or 0.25. An authored price of 20 then becomes 15. The lower bound of 1 avoids division
		// by zero when start and goal coincide.
		const double done = (quest->Progress() - quest->ProgressInitial()) /
		                    std::max(1.0, quest->Goal() - quest->ProgressInitial());
		amount = std::ceil((1 - done) * s_price_cahced.Amount());
	}
	return std::ceil(apply_perk(amount, ProductType::QuestSkip, is_affected_by_perk));
}

CurrencyDelta ProductQuestSkip::get_price(const Ptr<game::Quest>& quest, bool* is_affected_by_perk,
                                          CompletionType* completion_type)
{
	const double amount = calculate_price_amount(quest, is_affected_by_perk);
	// Each exit goes through here, so the completion type can't disagree with the price returned.
	const auto paid_with = [=](CompletionType type, const CurrencyDelta& price) {
		if (completion_type) *completion_type = type;
		return price;
	};
	if (!quest) return paid_with(CompletionType::Invalid, CurrencyDelta::INVALID);
	if (CurrencyManager::has_amount(PRICE_TOKEN)) return paid_with(CompletionType::Token, PRICE_TOKEN);
	return paid_with(CompletionType::CurrencyPremium,
	                 {CurrencyType::Premium, amount, CurrencySource::ProductQuestSkip});
}

const CurrencyDelta& ProductQuestSkip::set_price(const Ptr<game::Quest>& quest)
{
	m_quest = quest;
	bool is_affected_by_perk = false;
	const CurrencyDelta price = get_price(quest, &is_affected_by_perk);
	return set_price_or_cached(price, is_affected_by_perk);
}

// ---- Buying

// The quest may have advanced since it was priced, so the price is worked out again.
bool ProductQuestSkip::levy_price(CurrencyDelta& price, const Arguments& arguments)
{
	// This also fills m_completion_type, which deliver() hands to the quest. prepare_purchase()
	// demands a quest, and the lines below rely on that.
	const auto current = std::make_shared<CurrencyDelta>(get_price(m_quest, nullptr, &m_completion_type));
	const Ptr<game::Quest> quest = m_quest;
	// Taken before the payment, as the payment may itself complete the quest and deliver() must
	// tell the two cases apart.
	m_was_complete = quest->IsComplete();
	const bool is_paid = ProductStandard::levy_price(price, {current, arguments});
	m_quest = quest; // a widget that hears of the payment may have priced the product for another quest
	return is_paid;
}

// The payment itself may complete a quest about spending. That skip has worked and is not refunded.
bool ProductQuestSkip::deliver(const Arguments&, Arguments&)
{
	// The result depends on the state before payment, not on what skip() did: a quest that was
	// open then counts as delivered.
	m_quest->skip(m_completion_type);
	return !m_was_complete;
}

void ProductQuestSkip::send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
                                                    const Arguments& arguments)
{
	on_product_quest_skip_purchased_event(*this, price, get_purchase_type(arguments), source);
}

} // namespace game
