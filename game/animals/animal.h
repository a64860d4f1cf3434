// One animal that the player owns.
#pragma once

#include "game/base/saved_time.h"
#include "game/base/timed_effect.h"
#include "game/enums/animal_source.h"
#include "game/enums/animal_type.h"
#include "game/enums/habitat_type.h"
#include "game/enums/lineage_type.h"
#include "game/save/save_object_base.h"
#include "game/util/ptr.h"

#include <optional>
#include <vector>

namespace game {

class AnimalDefinition;
class Candy;
class LuckyEvent;
class LuckyEventTimedEffect;
class ResourceID;
enum class AnimalCategory : int32_t;
enum class AnimalEvolutionLine : int32_t;
enum class AssetBundleType : int32_t;
enum class FestivalType : int32_t;
enum class HabitatCategory : int32_t;
enum class LuckyEventType : int32_t;
enum class ProfitBoostSource : int32_t;
enum class Rarity : int32_t;

// The saved record of an animal; AnimalManager creates and owns them, one for each species at most. An animal
// earns in cycles: every Maturation() seconds it pays Profit(). Both values are cached, and recalculated by
// the next tick after anything marked them dirty. Times are seconds of the game clock.
class Animal : public SaveObjectBase, public std::enable_shared_from_this<Animal> {
public:
	static constexpr const char* SAVE_KEY_BASE = "Animal::";
	static constexpr double CONSTANT_THRESHOLD = 0.333; // A cycle this short counts as a constant flow.
	static constexpr double MIN_MATURATION = 1e-308;

	// Loads the animal saved in the slot. Its type is Invalid if the slot holds no known species.
	static Ptr<Animal> create(const std::string& hex);
	// Creates a new animal in the slot and raises on_animal_acquired_event.
	static Ptr<Animal> create(Ptr<AnimalDefinition> definition, const std::string& hex,
	                          game::AnimalSource source);

	std::string_view SaveKeyBase() const override { return SAVE_KEY_BASE; }
	void assign_definition(Ptr<game::DefinitionBase> definition, const std::string& hex = {}) override;
	void add_listeners() override;
	void destroy() override;

	// ---- The species. Without a definition these return Invalid, empty, 0 or false.
	const Ptr<AnimalDefinition>& Definition() const { return m_definition; }
	game::AnimalType AnimalType() const;
	game::AnimalCategory AnimalCategory() const;
	game::AnimalEvolutionLine AnimalEvolutionLine() const;
	game::Rarity Rarity() const;
	game::AssetBundleType AssetBundleType() const;
	game::FestivalType FestivalType() const; // Always Invalid: festivals have no species of their own.
	std::vector<game::AnimalType> BaseTypes() const;
	std::string PortraitName() const;
	std::string DefinitionDisplayName() const;
	const ResourceID* WorldObjectID() const;
	double MaturationBase() const;
	double ProfitBase() const;
	bool IsBaseType() const;
	bool IsHybrid() const;
	bool IsGacha() const;
	bool IsAvailableOnDisk() const; // Also true without a definition.

	// ---- Where it lives. Not to be called while the animals load: habitats are set up later.
	game::HabitatType HabitatType() const;
	game::HabitatCategory HabitatCategory() const;
	game::LineageType LineageType() const;
	int32_t SocketIndex() const { return m_socket_index; } // -1 without a socket
	// Returns false for an index outside 0 to 6 or equal to the current one. HabitatManager::assign_socket
	// also checks that the socket is free.
	bool assign_socket_index(int32_t socket_index);
	bool remove_socket_index();

	// ---- Origin and flags
	game::AnimalSource AnimalSource() const { return m_animal_source; }
	bool IsProductPack() const { return AnimalSource() == game::AnimalSource::ProductPack; }
	bool IsTournament() const { return AnimalSource() == game::AnimalSource::Tournament; }
	bool IsTutorial() const { return AnimalSource() == game::AnimalSource::Tutorial; }
	double BirthTime() const { return m_time_birth; }
	engine::Date Birthday() const { return m_birthday; }
	double SecondsAlive() const;
	bool IsFavorite() const { return m_is_favorite; }
	void set_favorite(bool is_favorite);
	bool IsNew() const { return m_is_new; }
	void set_viewed();

	// ---- Name
	std::string DisplayName() const; // The name of the species while none is saved.
	std::string DisplayNameLower() const;
	int32_t NumNameChanges() const { return m_num_name_changes; }
	// Renames for the player: trims, cuts to 13 characters, and ignores names of fewer than 2.
	void set_display_name(const std::string& name_new);

	// ---- Evolution
	bool is_evolvable(const Ptr<AnimalDefinition>& definition) const;
	// Changes the species and, if that lives in another habitat, moves into a free socket there.
	bool evolve(const Ptr<AnimalDefinition>& definition);

	// ---- Income
	double Maturation() const { return m_maturation; }
	double MaturationNoTimedBonus() const { return m_maturation_no_timed_bonus; }
	double Profit() const { return m_profit; }
	double ProfitNoTimedBonus() const { return m_profit_no_timed_bonus; }
	double ProfitPerSecond() const { return m_profit_per_second; }
	double ProfitPerSecondNoTimedBonus() const { return m_profit_per_second_no_timed_bonus; }
	double TimeOfMaturation() const { return m_time_of_maturation; } // When the running cycle began.
	void set_TimeOfMaturation(double time) { m_time_of_maturation = time; }
	double TimeMatureNext() const;
	double SecondsUntilMature() const;
	double get_seconds_until_mature(double time) const;
	bool IsConstant() const;
	bool IsMaxed() const;
	// Returns the soft currency earned up to that time, for at most the lineage's offline cap of seconds.
	double tick(double time, bool is_first_tick);
	void update_profit_and_maturation();
	// Return the value at the current time without caching it.
	double calculate_maturation();
	double calculate_profit() const;

	bool IsDirty() const { return m_is_profit_dirty || m_is_maturation_dirty; }
	void set_dirty();
	void set_dirty(game::LineageType lineage_type, LuckyEventType lucky_event_type);
	void set_dirty_profit();
	void set_dirty_maturation();

	// True if the profit per second changed since save_previous_tick.
	bool IsPreviousDirty() const { return m_is_previous_dirty; }
	double PreviousTickProfitPerSecond() const { return m_previous_tick_profit; }
	void save_previous_tick();

	// ---- Feeding
	// The lowest candy level that it accepts; 0 before the first goal, -1 between a meal and the next goal.
	int32_t FeedGoal() const { return m_feed_goal; }
	int32_t FeedGoalPrevious() const { return m_feed_goal_previous; }
	void assign_feed_goal(); // Draws one that differs from the previous goal, if possible.
	void assign_feed_goal(int32_t candy_level);
	bool accepts(const Ptr<Candy>& candy) const; // False for null, and between a meal and the next goal.
	// Takes the candy off the board and starts or extends the feed boost. Returns false if it is refused.
	bool feed(Ptr<Candy> candy);
	TimedEffect* FeedBoost() { return m_feed_boost ? &*m_feed_boost : nullptr; } // Null once destroyed.
	bool IsFeedBoostActive() const { return SecondsRemainingFeedBoost() > 0; }
	double SecondsRemainingFeedBoost() const { return m_feed_boost ? m_feed_boost->SecondsRemaining() : 0; }

	// ---- Events
	template<class... A> using Event = engine::Event<const Ptr<Animal>&, A...>;
	static inline Event<> on_animal_acquired_event; // Raised before AnimalManager lists the animal.
	static inline Event<game::AnimalType /*previous*/, game::AnimalType> on_animal_evolved_event;
	static inline Event<const Ptr<Candy>&> on_animal_feed_event;
	static inline Event<int32_t /*candy level*/> on_animal_feed_goal_event;
	static inline Event<> on_animal_favorite_event;
	static inline Event<> on_animal_maturation_event; // A tick paid at least one cycle.
	static inline Event<> on_animal_maturation_changed_event;
	static inline Event<const std::string& /*old*/, const std::string&> on_animal_name_changed_event;
	static inline Event<> on_animal_profit_changed_event;
	static inline Event<> on_animal_socket_changed_event;
	static inline Event<> on_animal_viewed_event;

private:
	void assign_attributes(game::AnimalSource source);
	void set_DisplayName(const std::string& name);
	void cache_habitat_lineage() const;

	double calculate_maturation(double time, double& maturation_no_time_bonus);
	double calculate_profit(double time, bool is_first_tick, double& profit_no_time_bonus) const;
	double apply_lucky_event(const LuckyEventTimedEffect* timed_effect, double value, double time) const;
	void validate_maturation(double time);
	void update_maturation(double time, bool is_first_tick);
	void update_profit(double time, bool is_first_tick);
	void update_profit_per_second();
	void update_feed_boost(const Ptr<Candy>& candy);
	void clear_profit();
	void clear_maturation();

	void on_lineage_changed_listener() { set_dirty(); }
	void on_lucky_event_claimed_listener(const Ptr<LuckyEvent>& lucky_event);
	void on_lucky_event_changed_listener(const Ptr<LuckyEventTimedEffect>& timed_effect);
	void on_player_level_changed_listener();
	void on_profit_boost_activated_listener(game::LineageType lineage_type, ProfitBoostSource source);
	void on_profit_boost_changed_listener(game::LineageType lineage_type);

	Saved<game::AnimalSource> m_animal_source{this, "AnimalSource", game::AnimalSource::Invalid};
	Saved<game::AnimalType> m_animal_type{this, "AnimalType", game::AnimalType::Invalid};
	SavedTime m_time_birth{this, "TimeBirth", in_past};
	SavedDate m_birthday{this, "Birthday", in_past};
	Saved<std::string> m_display_name{this, "DisplayName"};
	Saved<int32_t> m_feed_goal{this, "FeedGoal", 0, {.min = -1}};
	Saved<int32_t> m_feed_goal_previous{this, "FeedGoalPrevious"};
	Saved<bool> m_is_favorite{this, "IsFavorite"};
	Saved<bool> m_is_new{this, "IsNew"};
	SavedTime m_time_of_maturation{this, "Mature", in_past};
	Saved<int32_t> m_num_name_changes{this, "NumNameChanges", 0, {.min = 0}};
	Saved<double> m_previous_tick_profit{this, "PreviousTickProfit", 0, {.min = 0}};
	Saved<int32_t> m_socket_index{this, "SocketIndex", -1};
	std::optional<TimedEffect> m_feed_boost;

	Ptr<AnimalDefinition> m_definition;

	// Cached on first use.
	mutable game::HabitatType m_habitat_type = game::HabitatType::Invalid;
	mutable game::LineageType m_lineage_type = game::LineageType::Invalid;
	mutable double m_seconds_cap = 0; // The longest time that one tick pays for.

	double m_maturation = 0;
	double m_maturation_no_timed_bonus = 0;
	double m_profit = 0;
	double m_profit_no_timed_bonus = 0;
	double m_profit_per_second = 0;
	double m_profit_per_second_no_timed_bonus = 0;
	bool m_is_profit_dirty = true;
	bool m_is_maturation_dirty = true;
	bool m_is_previous_dirty = false;
};

} // namespace game
