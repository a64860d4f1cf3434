#include "game/hud/flyoffs/flyoff_manager.h"

#include "engine/ui/widget.h"
#include "game/economy/ui/flyoff_currency.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/flyoffs/flyoff_texts.h"
#include "game/ui/helpers/ui_helper_layout.h"

#include <algorithm>
#include <cmath>

namespace game {

engine::SceneObject* FlyoffManager::get_transform(FlyoffDepth depth)
{
	if (!Data()) return nullptr;
	return depth == FlyoffDepth::UI      ? Data()->m_panel_transform_ui.get()
	       : depth == FlyoffDepth::World ? Data()->m_panel_transform_world.get()
	                                     : nullptr;
}

float FlyoffManager::play(FlyoffBase* flyoff, const FlyoffOptions& options)
{
	if (!flyoff) {
		if (options.on_finished) options.on_finished();
		return 0;
	}
	if (engine::SceneObject* const panel = get_transform(flyoff->Depth());
	    panel && panel != flyoff->object().parent())
		UIHelper::set_parent(flyoff, panel, true);
	flyoff->play(options);
	return options.show_delay + flyoff->RunTime();
}

float FlyoffManager::show_flyoff_text(const std::string& text, engine::SceneObject* origin)
{
	return show_flyoff<FlyoffTextUp>({.start = origin, .text = text});
}

// ---- Currencies

int32_t FlyoffManager::get_flyoff_count(double amount)
{
	constexpr double LINEAR_CAP = 5, EXPONENT = 0.55, MAX = 10;
	if (amount < LINEAR_CAP + 1) return int32_t(amount);
	return int32_t(
	    std::min(std::ceil(std::pow(std::floor(amount) - LINEAR_CAP, EXPONENT)) + LINEAR_CAP, MAX));
}

float FlyoffManager::show_flyoffs(CurrencyType type, double amount, SceneNode start, bool show_text)
{
	static const ResourceID s_id("UI/FlyoffCurrency", ResourceID::FILE_EXTENSION_TEMPLATE);
	const int32_t count = get_flyoff_count(amount);
	engine::SceneObject* const end = HUD::Top() ? HUD::Top()->get_flyoff_destination(type) : nullptr;
	if (count <= 0 || !end) return 0;
	float duration = 0;
	for (int32_t i = 0; i < count; ++i) {
		FlyoffCurrency* const flyoff = create<FlyoffCurrency>(&s_id);
		if (flyoff) flyoff->populate(type);
		duration = play(flyoff, {.start = start.get(), .end = end, .show_delay = float(i) * SPAWN_DELAY});
	}
	if (show_text) show_flyoff_text(StringHelper::build_string(type, amount, 1, 2, true), start.get());
	return duration;
}

float FlyoffManager::show_flyoffs(const CurrencyDelta& delta, SceneNode start, bool show_text)
{
	return show_flyoffs(delta.CurrencyType(), delta.Amount(), start, show_text);
}

bool FlyoffManager::is_active(CurrencyType type, FlyoffDepth depth)
{
	const engine::SceneObject* const panel = get_transform(depth);
	return panel && std::ranges::any_of(panel->children(), [&](const auto& child) {
		       const auto flyoff = child->template get<FlyoffCurrency>();
		       return flyoff && child->active_self() && flyoff->CurrencyType() == type;
	       });
}

// ---- Hiding. They fly on meanwhile.

void FlyoffManager::toggle_depth(FlyoffDepth depth, bool is_visible)
{
	engine::SceneObject* const panel = get_transform(depth);
	if (const auto widget = panel ? panel->get<engine::UIWidget>() : nullptr) widget->set_alpha(is_visible);
}

void FlyoffManager::toggle_all_depths(bool is_visible)
{
	toggle_depth(FlyoffDepth::UI, is_visible);
	toggle_depth(FlyoffDepth::World, is_visible);
}

} // namespace game
