/*
 * Sells candies for coins, for gems or for free, and puts them on the board or in its queue. A
 * candy has to be selected with set_price() first, because preparation, delivery and most
 * availability tests read m_definition. A successful delivery raises the counter of the priced
 * level, which feeds into that level's next coin price. The dynamic price coefficients are
 * recomputed whenever the main session changes.
 */
#include "game/shop/products/candies/product_candy.h"

#include "engine/content/texts.h"
#include "framework/services/variables/ab_variables.h"
#include "game/ads/incentivize_manager.h"
#include "game/app/main.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/queue_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/enums/candy_source.h"
#include "game/shop/product_manager.h"

namespace game {

void ProductCandy::setup()
{
	ProductStandard::setup();
	setup_dictionaries();
}

void ProductCandy::add_listeners()
{
	ProductStandard::add_listeners();
	listen<&ProductCandy::on_main_session_changed_listener>(Main::on_main_session_changed_event);
}

// A null definition clears the selection and gives a sort order of -1. A product that is priced in
// coins or visible in the shop is repriced for the new candy; otherwise it keeps the price it
// already has.
const CurrencyDelta& ProductCandy::set_price(const Ptr<CandyDefinition>& definition)
{
	m_definition = definition;
	m_sort_order = definition ? definition->Level() : -1;
	bool is_affected_by_perk = false;
	const CurrencyDelta price =
	    IsPriceSoft() || IsVisibleInShop()
	        ? get_price(definition, PriceCurrencyType(), m_amount, &is_affected_by_perk)
	        : m_price;
	return set_price_or_cached(price, is_affected_by_perk);
}

bool ProductCandy::IsAvailable() const
{
	bool is_offered = false;
	// Each way of paying has its own test, and a price of another type leaves the product
	// unavailable. A free candy must be the very definition that IncentivizeManager currently
	// offers.
	if (IsPriceSoft())
		is_offered = is_available(m_definition, CurrencyType::Soft);
	else if (IsPricePremium())
		is_offered = PriceAmount() > 0;
	else if (IsFree())
		is_offered = m_definition && m_definition == IncentivizeManager::get_definition_free_candy();
	return is_offered && ProductStandard::IsAvailable();
}

bool ProductCandyQuickBuy::IsAvailable() const
{
	return !PlayerManager::IsPendingLevelUp() && ProductCandy::IsAvailable();
}

int32_t ProductCandy::PlayerLevelRequirement() const
{
	return IsPriceSoft() ? 0 : hadrix::ABVariables::PRODUCT_CANDY_PLAYER_LEVEL_REQUIREMENT.Value();
}

std::string ProductCandy::get_confirm_description(int32_t num_candy)
{
	return num_candy == 1 ? engine::Texts::get("DESCRIPTION_CONFIRM_PURCHASE_CANDY")
	                      : engine::Texts::format("DESCRIPTION_CONFIRM_PURCHASE_CANDY_PLURAL", {num_candy});
}

bool ProductCandy::purchase_upgraded(const Ptr<CandyDefinition>& priced,
                                     const Ptr<CandyDefinition>& delivered, const Arguments& arguments)
{
	set_price(priced);
	m_definition_delivered = delivered;
	// deliver() hands out m_definition_delivered if it is set, but counts the purchase under the
	// priced candy. The field is cleared whether or not the purchase succeeds; otherwise the next
	// ordinary purchase would deliver this candy too.
	const bool is_success = purchase(arguments);
	m_definition_delivered = nullptr;
	return is_success;
}

bool ProductCandy::prepare_purchase(const Arguments& arguments)
{
	// deliver() passes this source on to the board, so a purchase that does not name one is
	// refused here.
	return m_definition && EnumHelper::get_enum(arguments, CandySource::Invalid) != CandySource::Invalid;
}

bool ProductCandy::deliver(const Arguments& arguments, Arguments& goods)
{
	const Ptr<CandyDefinition> definition = m_definition; // the board's listeners may select another candy
	if (ProductManager::is_queueing_available(this)) BoardManager::free_up_socket();
	// Read before the candies are created, for comparison afterwards. If none is placed and the
	// queue grows from 2 to 3, the purchase counts as delivered; if it stays at 2, delivery fails.
	const int32_t num_queued = QueueManager::NumQueued();
	const std::vector<Ptr<Candy>> placed =
	    BoardManager::create_candy(m_definition_delivered ? m_definition_delivered : definition, m_amount,
	                               EnumHelper::get_enum(arguments, CandySource::Invalid));
	// A candy that found no socket waits in the queue. It is the player's, so it must not be refunded.
	if (placed.empty() && QueueManager::NumQueued() <= num_queued) return false;
	increment_num_purchases(definition, PriceCurrencyType());
	if (!placed.empty()) goods.emplace_back(placed.front());
	return true;
}

void ProductCandy::send_product_purchased_event(const CurrencyDelta& price, ValidationBehavior* source,
                                                const Arguments& arguments)
{
	on_product_candy_purchased_event(*this, QuibHelper::get<Candy>(arguments), price,
	                                 get_purchase_type(arguments), source);
}

} // namespace game
