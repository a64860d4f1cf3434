// A lucky event taken from its box, with its rolled reward and its boost.
#pragma once

#include "game/economy/wallet/currency_delta.h"
#include "game/enums/boost_source.h"
#include "game/enums/lineage_type.h"
#include "game/enums/lucky_event_source.h"
#include "game/enums/lucky_event_type.h"
#include "game/util/ptr.h"

#include <optional>
#include <string>

namespace game {

class CandyDefinition;
class EggDefinition;
class LuckyEventDefinition;
enum class TierType : int32_t;

// It is never saved. The base amount is rolled once, so offering or applying a boost only scales it; an egg
// is drawn anew each time. An event without a definition has no reward and reads as Invalid, 0 or false.
class LuckyEvent : public engine::Record {
public:
	LuckyEvent(Ptr<LuckyEventDefinition> definition, game::LineageType lineage_type, LuckyEventSource source);

	// ---- The kind
	game::LuckyEventType LuckyEventType() const;
	game::TierType TierType() const;
	std::string UniqueID() const;
	game::LineageType LineageType() const { return m_lineage_type; } // active when the box was opened
	LuckyEventSource Source() const { return m_source; }
	bool IsInstant() const;
	bool IsCandy() const;
	bool IsCurrency() const;
	bool IsEgg() const { return LuckyEventType() == game::LuckyEventType::Egg; }
	bool IsDeluxe() const;
	double InteractionCoefficient() const;
	double InteractionCooldownMin() const;
	double InteractionCooldownMax() const;

	// ---- The reward
	// Candies or eggs, currency before rounding, or the coefficient of a timed event.
	double Amount() const { return m_amount; }
	double Duration() const { return m_duration; } // seconds; 0 for an instant event
	const std::optional<game::CurrencyDelta>& CurrencyDelta() const { return m_currency_delta; }
	const Ptr<game::CandyDefinition>& CandyDefinition() const { return m_candy_definition; }
	const Ptr<game::EggDefinition>& EggDefinition() const { return m_egg_definition; }
	std::string get_description() const;
	void cache(); // Recomputes the reward from the base amount, the boost and the perks.
	// Grants an instant event once. Returns false for any other, and if the queue has room for no candy.
	bool claim();
	bool IsClaimed() const { return m_is_claimed; }

	// ---- Boosts. They multiply an amount or a duration, or replace the egg.
	game::BoostSource BoostSource() const { return m_boost_source; }
	game::BoostSource BoostSourcePending() const { return m_boost_source_pending; } // offered, not applied
	bool IsBoosted() const { return m_boost_source != game::BoostSource::Invalid; }
	bool IsDeluxeReady() const { return m_is_deluxe_ready; } // a deluxe event has been paid for
	double CoefficientBoost() const { return get_coefficient(m_boost_source); }
	double CoefficientBoostPending() const { return get_coefficient(m_boost_source_pending); }
	double CoefficentProduct() const;
	double CoefficentVideo() const;
	void set_pending(game::BoostSource boost_source);
	void apply_boost();                               // applies the pending boost
	void apply_boost(game::BoostSource boost_source); // ignored by a deluxe event
	void apply_incent(bool is_video);
	void ready_deluxe();

private:
	double get_coefficient(game::BoostSource boost_source) const;
	double roll_base_amount();
	void apply_perk_amount();
	void cache_candy();
	void cache_currency_delta();
	void cache_duration();
	void cache_egg();
	bool enqueue_candies() const;

	Ptr<LuckyEventDefinition> m_definition;
	game::LineageType m_lineage_type = game::LineageType::Invalid;
	LuckyEventSource m_source = LuckyEventSource::Invalid;
	game::BoostSource m_boost_source = game::BoostSource::Invalid;
	game::BoostSource m_boost_source_pending = game::BoostSource::Invalid;
	double m_base_amount = 0; // 0 until it is rolled
	double m_amount = 0;
	double m_duration = 0;
	std::optional<game::CurrencyDelta> m_currency_delta;
	Ptr<game::CandyDefinition> m_candy_definition;
	Ptr<game::EggDefinition> m_egg_definition;
	Ptr<game::EggDefinition> m_egg_definition_previous; // the egg that a boost is replacing
	bool m_is_claimed = false;
	bool m_is_deluxe_ready = false;
};

} // namespace game
