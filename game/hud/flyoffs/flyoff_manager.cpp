#include "game/hud/flyoffs/flyoff_manager.h"

#include "game/animals/animal.h"
#include "game/animals/animal_definition.h"
#include "game/board/candy_box.h"
#include "game/board/ui/flyoff_candy.h"
#include "game/economy/ui/flyoff_currency.h"
#include "game/enums/rarity.h"
#include "game/habitat_ui/habitat/flyoff_animal_info.h"
#include "game/habitat_ui/habitat/flyoff_text_up_maturation.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/flyoffs/flyoff_stub.h"
#include "game/hud/flyoffs/flyoff_texts.h"
#include "game/quests/quest.h"
#include "game/quests/ui/flyoff_quest_complete.h"
#include "game/resources/resource_manager.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/managers/ui_template_manager.h"
#include "game/util/math_helper_quib.h"

#include <algorithm>
#include <cmath>

namespace game {

// ---- The two panels

void FlyoffManager::on_wake()
{
	ManagerSingleton::on_wake();
	s_panel_transforms[FlyoffDepth::UI] = m_panel_transform_ui;
	s_panel_transforms[FlyoffDepth::World] = m_panel_transform_world;
}

engine::SceneObject* FlyoffManager::get_transform(FlyoffDepth depth)
{
	const auto at = s_panel_transforms.find(depth);
	return at == s_panel_transforms.end() ? nullptr : at->second.get();
}

void FlyoffManager::toggle_depth(FlyoffDepth depth, bool is_visible)
{
	if (engine::SceneObject* const panel = get_transform(depth))
		panel->set_scale(is_visible ? engine::Vec3{1, 1, 1} : HIDDEN_SCALE);
}

void FlyoffManager::toggle_all_depths(bool is_visible)
{
	toggle_depth(FlyoffDepth::UI, is_visible);
	toggle_depth(FlyoffDepth::World, is_visible);
}

bool FlyoffManager::is_hidden(FlyoffDepth depth)
{
	const engine::SceneObject* const panel = get_transform(depth);
	return panel && panel->scale() == HIDDEN_SCALE;
}

template<class Test> static bool is_any_in_flight(FlyoffDepth depth, Test test)
{
	const engine::SceneObject* const panel = FlyoffManager::get_transform(depth);
	return panel && std::ranges::any_of(panel->children(), [&](const auto& child) {
		       const auto flyoff = child->active_self() ? child->template get<FlyoffBase>() : nullptr;
		       return flyoff && test(*flyoff);
	       });
}

bool FlyoffManager::is_active(std::string_view class_name, FlyoffDepth depth)
{
	return is_any_in_flight(depth, [&](const FlyoffBase& flyoff) { return flyoff.is_a(class_name); });
}

bool FlyoffManager::is_active(CurrencyType currency_type, FlyoffDepth depth)
{
	return is_any_in_flight(depth, [&](const FlyoffBase& flyoff) {
		const auto* const icon = dynamic_cast<const FlyoffCurrency*>(&flyoff);
		return icon && icon->CurrencyType() == currency_type;
	});
}

// ---- Creating and measuring

FlyoffBase* FlyoffManager::instantiate(std::string_view class_name)
{
	const ResourceID* const id = UITemplateManager::get_resource_id(class_name);
	engine::SceneObject* const panel_ui = get_transform(FlyoffDepth::UI);
	if (!id || !panel_ui) return nullptr;
	auto* const flyoff = ResourceManager::create<FlyoffBase>(*id, panel_ui, /*reset_transform=*/true);
	if (engine::SceneObject* const panel = flyoff ? get_transform(flyoff->Depth()) : nullptr)
		UIHelper::set_parent(flyoff, panel, /*reset_locals=*/true);
	return flyoff;
}

void FlyoffManager::register_bonus(std::string_view class_name) { s_bonus_types.emplace(class_name); }

void FlyoffManager::register_duration(std::string_view class_name, float seconds)
{
	s_durations[std::string(class_name)] = seconds;
}

void FlyoffManager::register_flyoff(std::string_view class_name)
{
	FlyoffBase* const flyoff = instantiate(class_name);
	if (!flyoff) return;
	if (const auto* const icon = dynamic_cast<FlyoffCurrency*>(flyoff); icon && icon->IsBonus())
		register_bonus(class_name);
	register_duration(class_name, flyoff->calculate_duration());
	flyoff->return_to_pool(/*send_to_recycling=*/false);
}

float FlyoffManager::get_flyoff_duration(std::string_view class_name, int32_t amount)
{
	if (!s_durations.contains(class_name)) register_flyoff(class_name);
	const auto at = s_durations.find(class_name);
	return at == s_durations.end() ? -1 : float(amount) * SPAWN_DELAY + at->second;
}

int32_t FlyoffManager::get_flyoff_count(double amount)
{
	const int32_t count = MathHelperQuib::to_int(amount);
	if (count <= COUNT_LINEAR_CAP) return count;
	const float extra = std::ceil(std::pow(float(count - COUNT_LINEAR_CAP), COUNT_EXPONENT));
	return std::min(int32_t(extra) + COUNT_LINEAR_CAP, COUNT_MAX);
}

// ---- Playing

FlyoffManager::Played FlyoffManager::play(std::string_view class_name, const Options& options,
                                          const engine::Value& data)
{
	FlyoffBase* const flyoff = instantiate(class_name);
	if (!flyoff) {
		Options(options).BezierOptions.execute_on_finished_event();
		return {};
	}
	flyoff->play(options);
	if (!data.is_nothing()) flyoff->populate(data);
	return {flyoff, get_flyoff_duration(class_name, 1)};
}

float FlyoffManager::play_run(std::string_view class_name, Options options, int32_t count, float delay)
{
	count = get_flyoff_count(count);
	for (int32_t i = 0; i < count; ++i) {
		options.ShowDelay = delay + float(i) * SPAWN_DELAY;
		play(class_name, options);
	}
	return get_flyoff_duration(class_name, count);
}

float FlyoffManager::show_flyoff_text(const std::string& text, SceneNode origin)
{
	return show_flyoff<FlyoffTextUp>({.BezierOptions = {.Start = origin}, .Text = text});
}

// ---- Candies and eggs

float FlyoffManager::play_candy_egg_run(std::string_view class_name, const engine::Value& data, int32_t count,
                                        float delay, SceneNode start, SceneNode end, const Options* options)
{
	if (!end && HUD::Top()) end = HUD::Top()->FlyoffDestinationQueuedObjects();
	Options each = options ? *options : Options{.BezierOptions = {.Start = start, .End = end}};
	for (int32_t i = 0; i < count; ++i) {
		each.ShowDelay = delay + float(i) * SPAWN_DELAY;
		play(class_name, each, data);
	}
	const float duration = get_flyoff_duration(class_name, 1);
	wait_to_resolve_widgets(duration);
	return duration;
}

float FlyoffManager::show_flyoff(CandyBoxType candy_box_type, const Options& options)
{
	if (candy_box_type == CandyBoxType::Invalid) return play({}, options).duration; // runs the callbacks
	return show_candy_egg_flyoffs<FlyoffCandyBox>(candy_box_type, 1, 0, nullptr, nullptr, &options);
}

float FlyoffManager::show_flyoff(const Ptr<CandyBox>& candy_box, const Options& options)
{
	return show_flyoff(candy_box ? candy_box->CandyBoxType() : CandyBoxType::Invalid, options);
}

engine::SceneObject* FlyoffManager::get_flyoff_destination_candy()
{
	if (ScreenManager::is_active<ScreenHabitat>())
		return HUD::Top() ? HUD::Top()->FlyoffDestinationQueuedObjects() : nullptr;
	return HUD::Bottom() ? HUD::Bottom()->TransformButtonMap() : nullptr;
}

// ---- Other kinds

float FlyoffManager::show_flyoff(AnimalType animal_type, float delay, SceneNode start, SceneNode end)
{
	if (animal_type == AnimalType::Invalid) return 0;
	const Options options{.BezierOptions = {.Start = start, .End = end}, .ShowDelay = delay};
	return play(FlyoffAnimalInfo::CLASS_NAME, options, animal_type).duration;
}

float FlyoffManager::show_flyoff(const Ptr<AnimalDefinition>& definition, float delay, SceneNode start,
                                 SceneNode end)
{
	return definition ? show_flyoff(definition->AnimalType(), delay, start, end) : 0;
}

float FlyoffManager::show_flyoff(const Ptr<Animal>& animal, float delay, SceneNode start, SceneNode end)
{
	return animal ? show_flyoff(animal->AnimalType(), delay, start, end) : 0;
}

float FlyoffManager::show_flyoff_quest_complete(const Ptr<Quest>& quest, const Options& options)
{
	if (!quest || quest->RewardTierType() == TierType::Invalid) return 0;
	return play(FlyoffQuestComplete::CLASS_NAME, options, quest->RewardTierType()).duration;
}

// A text that starts while its panel is hidden, as when a habitat has just loaded, would be thrown to the
// edge of the view when the panel returns.
float FlyoffManager::show_flyoff_maturation(Rarity rarity, bool is_feed_boost, const Options& options)
{
	if (rarity == Rarity::Invalid || is_hidden(FlyoffDepth::World)) return 0;
	const std::string_view class_name =
	    is_feed_boost ? FlyoffTextUpMaturationFeedBoost::CLASS_NAME : FlyoffTextUpMaturation::CLASS_NAME;
	return play(class_name, options, rarity).duration;
}

} // namespace game
