/*
 * Works out what a lucky event pays and grants it if it is instant. Construction and each boost
 * change run cache(), which clears the old reward and rebuilds it from one rolled base amount, the
 * applied boost and the perks. The accessors and get_description() then read the cached result,
 * and claim() pays it out. A timed event is not granted here: its amount and duration are merely
 * stored for whoever runs it.
 */
#include "game/events/lucky/lucky_event.h"

#include "engine/content/texts.h"
#include "game/animals/eggs/egg_definition.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/board/board_manager.h"
#include "game/board/candy_manager.h"
#include "game/board/queue_manager.h"
#include "game/economy/player/perk_manager.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/player/vip_manager.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/enums/candy_source.h"
#include "game/enums/currency_source.h"
#include "game/enums/egg_source.h"
#include "game/enums/egg_type.h"
#include "game/enums/perk_type.h"
#include "game/events/lucky/lucky_event_definition.h"
#include "game/text/number_texts.h"
#include "game/text/timer_texts.h"
#include "game/util/enum_list.h"
#include "game/util/math_helper_quib.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace game {

using engine::Texts;

// Rewards are whole and at least 1: 0.2 becomes 1 and 2.1 becomes 3.
static double round_up(double value) { return std::max(1.0, std::ceil(value)); }

LuckyEvent::LuckyEvent(Ptr<LuckyEventDefinition> definition, game::LineageType lineage_type,
                       LuckyEventSource source)
    : m_definition(std::move(definition))
{
	if (!m_definition) return;
	m_lineage_type = lineage_type;
	m_source = source;
	cache();
}

// ---- The kind

LuckyEventType LuckyEvent::LuckyEventType() const
{
	return m_definition ? m_definition->LuckyEventType() : LuckyEventType::Invalid;
}

TierType LuckyEvent::TierType() const { return m_definition ? m_definition->TierType() : TierType::Invalid; }
std::string LuckyEvent::UniqueID() const { return m_definition ? m_definition->UniqueID() : std::string(); }
bool LuckyEvent::IsInstant() const { return m_definition && m_definition->IsInstant(); }
bool LuckyEvent::IsCandy() const { return m_definition && m_definition->IsCandy(); }
bool LuckyEvent::IsCurrency() const { return m_definition && m_definition->IsCurrency(); }
bool LuckyEvent::IsDeluxe() const { return m_definition && m_definition->IsDeluxe(); }

double LuckyEvent::InteractionCoefficient() const
{
	return m_definition ? m_definition->InteractionCoefficient() : 0;
}

double LuckyEvent::InteractionCooldownMin() const
{
	return m_definition ? m_definition->InteractionCooldownMin() : 0;
}

double LuckyEvent::InteractionCooldownMax() const
{
	return m_definition ? m_definition->InteractionCooldownMax() : 0;
}

// ---- Rolling the reward

void LuckyEvent::cache()
{
	// Everything is cleared first because cache() runs repeatedly; an instant event keeps the
	// duration of 0 set here.
	m_amount = m_duration = 0;
	m_currency_delta.reset();
	m_candy_definition.reset();
	m_egg_definition.reset();
	if (!m_definition) return;
	if (IsCandy()) cache_candy();
	if (IsCurrency()) cache_currency_delta();
	if (!IsInstant()) cache_duration();
	if (IsEgg()) cache_egg();
}

double LuckyEvent::roll_base_amount()
{
	// 0 means not rolled yet. Keeping the roll makes a boost scale the number the player has seen
	// instead of drawing another one.
	if (m_base_amount == 0)
		m_base_amount = LuckyEventType() == LuckyEventType::CandySingle ? 1 : m_definition->get_value();
	return m_base_amount;
}

void LuckyEvent::apply_perk_amount()
{
	const double perk = PerkManager::get_total_value(PerkType::LuckyEventAmount, LuckyEventType());
	// A perk can raise the amount but not lower it; a total of 1 or less is ignored.
	if (perk > 1) m_amount *= perk;
}

void LuckyEvent::cache_candy()
{
	// With a highest level of 12 and an aux value of 2, CandySingle aims at level 14 and the other
	// candy kinds at level 10.
	const int32_t offset = int32_t(std::floor(m_definition->ValueAux()));
	const int32_t level = PlayerManager::get_candy_level_max() +
	                      (LuckyEventType() == LuckyEventType::CandySingle ? offset : -offset);
	// Rounding comes before the perk, so the amount may end up fractional: 3 candies boosted by 2
	// give 6, and a perk of 1.25 makes 7.5. Readers of m_amount have to round down themselves.
	m_amount = round_up(roll_base_amount() * CoefficientBoost());
	apply_perk_amount();
	m_candy_definition = CandyManager::get_definition_clamped(level);
}

void LuckyEvent::cache_currency_delta()
{
	const bool is_premium = LuckyEventType() == LuckyEventType::CurrencyPremium;
	const CurrencyType currency = is_premium ? CurrencyType::Premium : LineageManager::ActiveCurrencySoft();
	// Without a valid currency there is no delta, and m_amount stays 0.
	if (currency == CurrencyType::Invalid) return;
	// m_amount keeps its fraction while the delta is rounded up: a base of 5, a boost of 2 and a
	// perk of 1.25 give 12.5 here and 13 in the delta.
	m_amount = roll_base_amount() * CoefficientBoost();
	apply_perk_amount();
	m_currency_delta.emplace(currency, round_up(m_amount), CurrencySource::LuckyEvent);
}

void LuckyEvent::cache_duration()
{
	m_amount = roll_base_amount();
	// The boost multiplies the duration if there is one, otherwise the amount. A duration of 60
	// with 30 VIP seconds and a boost of 2 becomes 180, and the amount stays as rolled.
	m_duration = m_definition->Duration() + VIPManager::SecondsLuckyEvent();
	(m_duration > 0 ? m_duration : m_amount) *= CoefficientBoost();
	apply_perk_amount();
	// Perk seconds are added after the boost so that it does not multiply them: 180 plus 10 gives
	// 190. A negative total is ignored.
	m_duration += std::max(0.0, PerkManager::get_total_value(PerkType::LuckyEventDuration, LuckyEventType()));
	m_amount = round_up(m_amount);
	m_duration = round_up(m_duration);
}

void LuckyEvent::cache_egg()
{
	// Taking the previous egg out limits the comparison to this one call; a later cache() draws
	// freely.
	const Ptr<game::EggDefinition> previous = std::exchange(m_egg_definition_previous, nullptr);
	// A replacement gets as many draws as there are egg types. If none of them differs, the last
	// draw stands, so a different egg is likely but not guaranteed.
	const size_t num_draws = previous ? EnumList::all<EggType>().size() : 1;
	m_amount = 1;
	for (size_t draw = 0; draw < num_draws; ++draw) {
		m_egg_definition = EggManager::get_definition_random(AnimalCategory::Invalid);
		if (!previous || (m_egg_definition && m_egg_definition->UniqueID() != previous->UniqueID())) break;
	}
}

std::string LuckyEvent::get_description() const
{
	if (!m_definition) return "NULL";
	if (IsCandy() && m_amount == 1) return Texts::get("DESCRIPTION_YOU_GET_CANDY");
	if (IsCandy() && m_amount > 1)
		return Texts::format("DESCRIPTION_YOU_GET_CANDY_PLURAL",
		                     {MathHelperQuib::to_int(std::floor(m_amount))});
	// Tests the cached delta rather than the kind, so a currency event that found no valid
	// currency falls through to its display name.
	if (m_currency_delta)
		return Texts::format("DESCRIPTION_YOU_GET", {StringHelper::build_string(*m_currency_delta, 0)});
	if (m_egg_definition) return Texts::get("DESCRIPTION_YOU_GET_EGG");

	const std::string timer = StringHelper::build_timer(m_duration);
	switch (LuckyEventType()) {
	case LuckyEventType::AnimalProfit:
		return Texts::format("DESCRIPTION_YOU_GET_PROFIT_MULTIPLIER",
		                     {StringHelper::to_string(m_amount), timer});
	case LuckyEventType::CandyRush: return Texts::format("DESCRIPTION_YOU_GET_CANDY_RUSH", {timer});
	case LuckyEventType::AutoMerge: return Texts::format("DESCRIPTION_YOU_GET_AUTO_MERGE", {timer});
	default: return m_definition->DisplayName();
	}
}

// ---- Granting

// Queues as many of the candies as fit, and returns whether any did.
bool LuckyEvent::enqueue_candies() const
{
	int32_t count = 0;
	// Comparing count + 1 with the amount grants whole candies: 7.5 queues seven. The loop ends at
	// the first refusal, and the candies left over are not kept for later.
	while (count + 1 <= m_amount && QueueManager::enqueue(m_candy_definition, CandySource::LuckyEvent))
		++count;
	return count > 0;
}

bool LuckyEvent::claim()
{
	if (!IsInstant() || m_is_claimed) return false;
	// Candies go first because a full queue makes the claim fail. Returning before m_is_claimed is
	// set lets the player try again.
	if (IsCandy() && !enqueue_candies()) return false;
	if (m_currency_delta) CurrencyManager::add_amount(*m_currency_delta);
	if (IsEgg()) BoardManager::create_egg_box(m_egg_definition, int32_t(m_amount), EggSource::LuckyEvent);
	m_is_claimed = true;
	return true;
}

// ---- Boosts

double LuckyEvent::CoefficentProduct() const { return m_definition ? m_definition->CoefficentProduct() : 1; }
double LuckyEvent::CoefficentVideo() const { return m_definition ? m_definition->CoefficentVideo() : 1; }

double LuckyEvent::get_coefficient(game::BoostSource boost_source) const
{
	if (boost_source == BoostSource::Invalid) return 1;
	// The definition's coefficients are 0 until they are set, so the floor of 1 keeps a boost from
	// wiping out the reward.
	return std::max(1.0, boost_source == BoostSource::Video ? CoefficentVideo() : CoefficentProduct());
}

void LuckyEvent::set_pending(game::BoostSource boost_source)
{
	if (m_is_claimed) return; // another egg would no longer be the one that was granted
	m_boost_source_pending = boost_source;
	// The amounts do not change here, since cache() uses the applied boost and not the pending
	// one; an egg, however, is drawn again.
	cache();
}

void LuckyEvent::apply_boost()
{
	// The pending boost is used up. Calling this again without a new pending boost would set
	// Invalid and take the boost away.
	m_boost_source = std::exchange(m_boost_source_pending, BoostSource::Invalid);
	// Must be set before cache(), where cache_egg() compares its draws with it.
	m_egg_definition_previous = m_egg_definition;
	cache();
}

// Does not go through set_pending(): that would draw an egg, and the boost must replace the one on display.
void LuckyEvent::apply_boost(game::BoostSource boost_source)
{
	if (IsDeluxe()) return;
	m_boost_source_pending = boost_source;
	apply_boost();
}

void LuckyEvent::apply_incent(bool is_video)
{
	// One of the two calls takes effect: a deluxe event becomes ready and ignores the boost, while
	// an ordinary one ignores ready_deluxe() and is boosted. Without a video, an ordinary event
	// loses any boost it had.
	if (is_video) ready_deluxe();
	apply_boost(is_video ? BoostSource::Video : BoostSource::Invalid);
}

void LuckyEvent::ready_deluxe()
{
	if (IsDeluxe()) m_is_deluxe_ready = true;
}

} // namespace game
