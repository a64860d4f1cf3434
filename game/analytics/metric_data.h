// The additional data of an analytics event, and the groups of keys that events share.
#pragma once

#include "engine/values/value.h"
#include "game/enums/currency_statistic_type.h"
#include "game/util/enum_helper.h"
#include "game/util/ptr.h"

#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <vector>

namespace game {

class Animal;
class AnimalDefinition;
class Candy;
class CandyBox;
class CandyDefinition;
class Egg;
class EggDefinition;
class LuckyEvent;
class PerkDefinition;
class PopupBase;
class ProductPack;
class Quest;
class RewardBase;
class RewardBundle;
class ScreenBase;
class ValidationBehavior;
class WidgetBase;
enum class AnimalType : int32_t;
enum class CandyBoxType : int32_t;
enum class CandyType : int32_t;
enum class CurrencyType : int32_t;
enum class EggType : int32_t;

//	MetricData().set(DATA_KEY_OPEN_TYPE, open_type).append_egg_data(egg)
// Keys keep the order in which they were first written; writing one again replaces its value. A builder adds
// nothing for a null object.
class MetricData {
public:
	const engine::ValueMap& Map() const { return m_map; }

	// ---- Single values. All but set_int() store text.
	MetricData& set(std::string key, std::string text);
	MetricData& set(std::string key, const char* text) { return set(std::move(key), std::string(text)); }
	MetricData& set(std::string key, bool value);   // "True" or "False"
	MetricData& set(std::string key, double value); // at most two decimals
	MetricData& set(std::string key, float value);
	template<engine::NamedEnum E> MetricData& set(std::string key, E member)
	{
		return set(std::move(key), EnumHelper::get_string(member));
	}
	MetricData& set(std::string key, int32_t value) = delete; // Choose one of the two forms below.
	MetricData& set_int(std::string key, int32_t value);
	MetricData& set_padded(std::string key, int32_t value); // "007"

	// ---- Game objects
	MetricData& append_animal_data(const Ptr<Animal>& animal);
	MetricData& append_animal_data(const Ptr<AnimalDefinition>& definition);
	MetricData& append_animal_data(AnimalType type);
	MetricData& append_egg_data(const Ptr<Egg>& egg);
	MetricData& append_egg_data(const Ptr<EggDefinition>& definition);
	MetricData& append_egg_data(EggType type);
	MetricData& append_candy_data(const Ptr<Candy>& candy);
	MetricData& append_candy_data(const Ptr<CandyDefinition>& definition);
	MetricData& append_candy_data(int32_t level, CandyType type);
	MetricData& append_candy_data(int32_t level);
	MetricData& append_candy_type(CandyType type);        // nothing for Default
	MetricData& append_candy_box_type(CandyBoxType type); // nothing for Default
	MetricData& append_candy_box_data(const Ptr<CandyBox>& box);
	MetricData& append_perk_data(const Ptr<PerkDefinition>& definition);
	MetricData& append_quest_data(const Ptr<Quest>& quest);
	MetricData& append_reward_data(const Ptr<RewardBase>& reward);
	MetricData& append_lucky_event_data(const Ptr<LuckyEvent>& lucky_event);
	MetricData& append_product_pack_data(const ProductPack* pack);

	// ---- The state of the game
	MetricData& append_festival_data(); // nothing while festivals are locked
	MetricData&
	append_tournament_data();         // nothing without a tournament; replaces a festival's "FeatureState"
	MetricData& append_league_data(); // nothing without an active league
	MetricData& append_sale_data();   // nothing outside the premium sale
	MetricData& append_sound_data();

	// ---- Currencies. `statistics` may combine flags. A currency that the player never acquired adds
	// nothing.
	MetricData& append_currency_data(CurrencyType type, CurrencyStatisticType statistics);
	MetricData& append_profit_per_second(CurrencyType type);
	// Writes the amount under the currency's key in one of MetricsManager's tables, if it has a key there.
	MetricData& set_currency(const std::map<CurrencyType, std::string>& keys, CurrencyType type,
	                         double amount);

	// ---- The interface
	MetricData& append_ui_data(); // the active popup and screen
	// Also describes `aux_source` under "AuxSource", unless it equals the active popup or the active screen.
	// A null one equals whichever of them is absent.
	MetricData& append_ui_data(const ValidationBehavior* aux_source);
	MetricData& append_popup_show_data(const PopupBase* popup);
	MetricData& append_popup_dismiss_data(const PopupBase* popup);
	MetricData& append_screen_show_data(const ScreenBase* screen);
	MetricData& append_screen_dismiss_data(const ScreenBase* screen);
	MetricData& append_widget_data(const WidgetBase* widget);

	// ---- Nested data, which an event stores as the text of build_json()
	static std::string build_json(const engine::Value& map_or_list);
	static engine::ValueMap build_animal_data(const Ptr<Animal>& animal);
	static engine::ValueMap build_currency_data();
	static engine::ValueMap build_xp_data();
	static engine::ValueList build_habitats_data();
	// These return a list of maps, or Nothing if there are no rewards.
	static engine::Value build_reward_data(const std::vector<Ptr<RewardBase>>& rewards);
	static engine::Value build_reward_data(const Ptr<RewardBundle>& bundle);
	// Adds a map for `count` equal candies in a row; nothing for a count below 1.
	static void append_candy_queue_entry(engine::ValueList& list, CandyType type, int32_t level,
	                                     int32_t count);

private:
	engine::ValueMap m_map;
};

} // namespace game
