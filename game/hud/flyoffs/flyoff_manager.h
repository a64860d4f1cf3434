// Creates and plays fly-offs: currencies on their way to a counter, candies and eggs, short texts.
#pragma once

#include "engine/core/event.h"
#include "game/base/manager_singleton.h"
#include "game/base/scene_node.h"
#include "game/hud/flyoffs/flyoff_base.h"
#include "game/util/ptr.h"

#include <map>
#include <set>
#include <string_view>

namespace game {

class Animal;
class AnimalDefinition;
class CandyBox;
class CurrencyDelta;
class Egg;
class EggDefinition;
class Quest;
class RewardBase;
class RewardCurrency;
class WidgetCurrency;
enum class AnimalType : int32_t;
enum class CandyBoxType : int32_t;
enum class CurrencyType : int32_t;
enum class Rarity : int32_t;

// The show functions return the seconds that their fly-offs take, or 0 if nothing is shown. Delays are in
// seconds. If a fly-off cannot be created, the finished callbacks of its options run at once.
class FlyoffManager : public ManagerSingleton<FlyoffManager> {
	COMPONENT(FlyoffManager, ManagerSingleton<FlyoffManager>)
	FIELDS(m_panel_transform_ui, m_panel_transform_world)

	using Options = Choreography::Options;

	static constexpr float SPAWN_DELAY = 0.075f;   // seconds between two icons of one run
	static constexpr float BONUS_TEXT_DELAY = 1;   // seconds
	static constexpr int32_t COUNT_LINEAR_CAP = 5; // amounts up to this get one icon each
	static constexpr float COUNT_EXPONENT = 0.55f;
	static constexpr int32_t COUNT_MAX = 10;
	static constexpr engine::Vec3 HIDDEN_SCALE{0.0001f, 0.0001f, 0.0001f};

	// ---- Any class of fly-off
	template<class T> static float show_flyoff(const Options& options)
	{
		return play(T::CLASS_NAME, options).duration;
	}
	template<class T> static float show_flyoff(const Options& options, T*& flyoff) // sets null on failure
	{
		const Played played = play(T::CLASS_NAME, options);
		flyoff = static_cast<T*>(played.flyoff);
		return played.duration;
	}
	// Shows get_flyoff_count(count) fly-offs, one after the other.
	template<class T> static float show_flyoffs(const Options& options, int32_t count, float delay)
	{
		return play_run(T::CLASS_NAME, options, count, delay);
	}
	// Returns the seconds that `amount` fly-offs take, or -1 if the class has no template.
	template<class T> static float get_flyoff_duration(int32_t amount)
	{
		return get_flyoff_duration(T::CLASS_NAME, amount);
	}
	static int32_t get_flyoff_count(double amount); // the number of icons that stand for an amount
	static float show_flyoff_text(const std::string& text, SceneNode origin); // a FlyoffTextUp

	// ---- Currencies. The receiving counter is lifted above popups, and paused for the requester until the
	// first icon lands. `add_duration_text` adds the run time of the amount text to the result.
	static float show_flyoffs(SceneNode requester, CurrencyType currency_type, double amount, float delay,
	                          SceneNode start, bool show_text, bool add_duration_text);
	static float show_flyoffs(SceneNode requester, CurrencyType currency_type, double amount, SceneNode start,
	                          bool show_text, bool add_duration_text);
	static float show_flyoffs(SceneNode requester, const CurrencyDelta& delta, float delay, SceneNode start,
	                          bool show_text, bool add_duration_text);
	static float show_flyoffs(SceneNode requester, const CurrencyDelta& delta, SceneNode start,
	                          bool show_text, bool add_duration_text);
	static float show_flyoffs(SceneNode requester, const Ptr<RewardCurrency>& reward, float delay,
	                          SceneNode start, bool show_text, bool add_duration_text);
	static float show_flyoffs(SceneNode requester, const Ptr<RewardCurrency>& reward, SceneNode start,
	                          bool show_text, bool add_duration_text);
	static float show_flyoffs(SceneNode requester, const std::vector<CurrencyDelta>& deltas, float delay,
	                          SceneNode start, bool show_text, bool add_duration_text); // the longest run
	// Show and pause the receiving counter before the currency is granted, and return it (or null). The
	// caller releases the pause.
	static WidgetCurrency* prep_currency_flyoffs(SceneNode requester, CurrencyType currency_type);
	static WidgetCurrency* prep_currency_flyoffs(SceneNode requester, const CurrencyDelta& delta);
	static WidgetCurrency* prep_currency_flyoffs(SceneNode requester, const Ptr<RewardBase>& reward);
	static WidgetCurrency* get_widget(CurrencyType currency_type); // the receiving counter, or null
	static engine::SceneObject* get_flyoff_destination(CurrencyType currency_type);
	template<class T>
	static Options get_resource_text_options(const WidgetCurrency* widget, CurrencyType currency_type,
	                                         double amount, float delay)
	{
		return get_resource_text_options(T::CLASS_NAME, widget, currency_type, amount, delay);
	}

	// ---- Candies and eggs. Data is Candy, CandyDefinition, Egg or EggDefinition. A null `end` means the top
	// HUD's queue counter.
	template<class T, class Data> static float show_flyoff(const Ptr<Data>& data, const Options& options)
	{
		constexpr bool is_egg = std::is_same_v<Data, Egg> || std::is_same_v<Data, EggDefinition>;
		return show_candy_egg_flyoffs<T>(data, 1, is_egg ? 0 : options.ShowDelay, nullptr, nullptr, &options);
	}
	template<class T, class Data>
	static float show_flyoff(const Ptr<Data>& data, float delay, SceneNode start, SceneNode end)
	{
		return show_candy_egg_flyoffs<T>(data, 1, delay, start, end, nullptr);
	}
	template<class T, class Data>
	static float show_flyoffs(const Ptr<Data>& data, int32_t count, float delay, SceneNode start,
	                          SceneNode end)
	{
		return show_candy_egg_flyoffs<T>(data, count, delay, start, end, nullptr);
	}
	// If `options` is not null, it supplies the start and the end.
	template<class T>
	static float show_candy_egg_flyoffs(const engine::Value& data, int32_t count, float delay,
	                                    SceneNode start, SceneNode end, const Options* options)
	{
		return play_candy_egg_run(T::CLASS_NAME, data, count, delay, start, end, options);
	}
	static float show_flyoff(CandyBoxType candy_box_type, const Options& options);
	static float show_flyoff(const Ptr<CandyBox>& candy_box, const Options& options);
	static engine::SceneObject* get_flyoff_destination_candy();

	// ---- Other kinds
	static float show_flyoff(AnimalType animal_type, float delay, SceneNode start, SceneNode end);
	static float show_flyoff(const Ptr<AnimalDefinition>& definition, float delay, SceneNode start,
	                         SceneNode end);
	static float show_flyoff(const Ptr<Animal>& animal, float delay, SceneNode start, SceneNode end);
	static float show_flyoff_quest_complete(const Ptr<Quest>& quest, const Options& options);
	static float show_flyoff_maturation(Rarity rarity, bool is_feed_boost, const Options& options);

	// ---- Fly-offs in flight
	template<class T> static bool is_active(FlyoffDepth depth) { return is_active(T::CLASS_NAME, depth); }
	template<class... T> static bool is_any_active(FlyoffDepth depth) { return (... || is_active<T>(depth)); }
	static bool is_active(CurrencyType currency_type, FlyoffDepth depth);
	static void skip_all() { on_flyoff_skip_event(); } // makes every fly-off jump to its end
	static void skip_to(SceneNode end) { on_flyoff_skip_to_event(end.get()); } // only those that fly there
	static inline engine::Event<> on_flyoff_skip_event;
	static inline engine::Event<const engine::SceneObject* /*end*/> on_flyoff_skip_to_event;

	// ---- The two panels. Fly-offs keep running in a hidden panel.
	static engine::SceneObject* get_transform(FlyoffDepth depth);
	static void toggle_depth(FlyoffDepth depth, bool is_visible);
	static void toggle_all_depths(bool is_visible);
	static bool is_hidden(FlyoffDepth depth);

	// ---- What is known about a class. The first get_flyoff_duration() for it fills both in.
	static void register_bonus(std::string_view class_name);
	static void register_duration(std::string_view class_name, float seconds);

protected:
	void on_wake() override;

private:
	struct Played {
		FlyoffBase* flyoff = nullptr;
		float duration = 0;
	};
	static FlyoffBase* instantiate(std::string_view class_name);
	static void register_flyoff(std::string_view class_name);
	static float get_flyoff_duration(std::string_view class_name, int32_t amount);
	static bool is_active(std::string_view class_name, FlyoffDepth depth);
	static Played play(std::string_view class_name, const Options& options, const engine::Value& data = {});
	static float play_run(std::string_view class_name, Options options, int32_t count, float delay);
	static float play_candy_egg_run(std::string_view class_name, const engine::Value& data, int32_t count,
	                                float delay, SceneNode start, SceneNode end, const Options* options);
	static float play_currency_run(std::string_view class_name, SceneNode requester,
	                               CurrencyType currency_type, double amount, float delay, SceneNode start,
	                               bool show_text);
	static Options get_resource_text_options(std::string_view class_name, const WidgetCurrency* widget,
	                                         CurrencyType currency_type, double amount, float delay);
	static void wait_to_resolve_widgets(float delay);
	static void resolve_widgets();

	engine::Ref<engine::SceneObject> m_panel_transform_ui;
	engine::Ref<engine::SceneObject> m_panel_transform_world;

	static inline std::set<std::string, std::less<>> s_bonus_types;
	static inline std::map<std::string, float, std::less<>> s_durations; // seconds, by class name
	static inline std::map<FlyoffDepth, engine::Ref<engine::SceneObject>> s_panel_transforms;
	static inline std::vector<engine::Ref<WidgetCurrency>> s_resolve_widgets; // lifted counters to put back
	static inline double s_time_last_lift = 0; // loop time by which all delayed lifts have happened
	static inline engine::RoutineSlot s_wait_to_resolve_widgets;
};

} // namespace game
