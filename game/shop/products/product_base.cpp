/*
 * Supplies the defaults that products share for sorting, texts and availability, and keeps their
 * saved purchase counters. A completed purchase is counted first, then announced through the
 * kind's event, and last the free state is switched off.
 */
#include "game/shop/products/product_base.h"

#include "game/app/main.h"
#include "game/economy/player/lock_texts.h"
#include "game/economy/player/player_manager.h"
#include "game/shop/product_manager.h"

namespace game {

using engine::Texts;

void ProductBase::Counter::set_keys(const std::string& base, const char* suffix)
{
	// With base "Abc" and suffix "Free" the keys are "AbcNumPurchasesFree" and
	// "AbcLastPurchaseDateFree"; changing either part loses touch with the saved values.
	count.set_key(base + "NumPurchases" + suffix);
	time.set_key(base + "LastPurchaseDate" + suffix);
}

void ProductBase::Counter::increment()
{
	// Capped before adding, so a count at INT32_MAX stays there instead of overflowing.
	count = std::min(Count(), INT32_MAX - 1) + 1;
	time = Main::CurrentTime();
}

void ProductBase::setup()
{
	add_listeners();
	m_purchases.set_keys(m_save_key_base, "");
	m_purchases_free.set_keys(m_save_key_base, "Free");
	m_purchases_sale.set_keys(m_save_key_base, "Sale");
}

int32_t ProductBase::get_sort_int(SortType type) const
{
	return type == SortType::SortOrder ? m_sort_order : 0;
}

std::string ProductBase::get_sort_string(SortType type) const
{
	if (type == SortType::DisplayName) return DisplayName();
	return type == SortType::UniqueID ? m_unique_id : std::string();
}

std::string ProductBase::get_free_text() const { return Texts::get("LABEL_FREE"); }
std::string ProductBase::get_sold_out_text() const { return Texts::get("PHRASE_ALREADY_PURCHASED"); }

std::string ProductBase::get_unavailable_text() const
{
	return StringHelper::get_error_locked(PlayerLevelRequirement());
}

// The qualified call skips overrides, so a kind that rewords get_unavailable_text() keeps the
// plain level message here.
std::string ProductBase::get_unavailable_text_flyoff() const { return ProductBase::get_unavailable_text(); }

bool ProductBase::IsAvailable() const
{
	if (m_is_coming_soon || ProductManager::is_sold_out(m_shop_category)) return false;
	return PlayerManager::Level() >= PlayerLevelRequirement();
}

PurchaseType ProductBase::get_purchase_type(const Arguments& arguments)
{
	return EnumHelper::get_enum(arguments, PurchaseType::Default);
}

bool ProductBase::purchase(const CurrencyDelta& price, const Arguments& arguments)
{
	increment_num_purchases(get_purchase_type(arguments));
	send_product_purchased_event(price, QuibHelper::get<ValidationBehavior>(arguments).get(), arguments);
	// Comes after the counting and the event, since both may depend on the price state under which
	// the sale was made.
	toggle_free(false);
	return true;
}

void ProductBase::increment_num_purchases(PurchaseType type)
{
	m_purchases.increment();
	// A free purchase during a sale counts as free, not as a sale; the total includes it either
	// way.
	if (type == PurchaseType::Free)
		m_purchases_free.increment();
	else if (IsDiscounted())
		m_purchases_sale.increment();
}

} // namespace game
