#include "game/hud/bars/hud.h"

#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/toasts/toaster.h"
#include "game/ui/helpers/ui_helper_layout.h"

#include <algorithm>

namespace game {

static bool is_part_active(const UIBase* part)
{
	return part && (part->IsIdle() || part->IsShowInProgress());
}

HUDBottom* HUD::Bottom() { return s_bottom.get(); }
HUDTop* HUD::Top() { return s_top.get(); }
Toaster* HUD::Toaster() { return s_toaster.get(); }
std::array<UIBase*, 3> HUD::parts() { return {Bottom(), Top(), Toaster()}; }

void HUD::setup(HUDBottom* hud_bottom, HUDTop* hud_top, game::Toaster* toaster, engine::SceneObject* parent)
{
	s_bottom = hud_bottom;
	s_top = hud_top;
	s_toaster = toaster;
	for (UIBase* const part : parts()) UIHelper::set_parent(part, parent, /*reset_locals=*/true);
}

void HUD::show(UISource source)
{
	for (UIBase* const part : parts())
		if (part) part->show({source});
}

void HUD::dismiss(UISource source)
{
	for (UIBase* const part : parts())
		if (is_part_active(part)) part->dismiss(source);
}

void HUD::refresh()
{
	for (UIBase* const part : parts())
		if (part && part->IsIdle()) part->refresh();
}

bool HUD::is_active(std::string_view class_name)
{
	return std::ranges::any_of(parts(), [&](const UIBase* part) {
		return is_part_active(part) && part->class_name() == class_name;
	});
}

bool HUD::is_visible()
{
	return std::ranges::all_of(
	    parts(), [](UIBase* part) { return !part || (part->IsIdle() && !part->is_occluded_by_any()); });
}

// ---- Input locks

void HUD::disable_input(SceneNode requester)
{
	for (UIBase* const part : parts())
		if (is_part_active(part)) part->disable_input(requester);
}

void HUD::disable_input(const engine::Component* requester, engine::RoutineHandle routine)
{
	for (UIBase* const part : parts())
		if (is_part_active(part)) part->disable_input(requester, routine);
}

void HUD::enable_input(SceneNode requester)
{
	for (UIBase* const part : parts())
		if (is_part_active(part)) part->enable_input(requester);
}

void HUD::enable_input(const engine::Component* requester, engine::RoutineHandle routine)
{
	for (UIBase* const part : parts())
		if (is_part_active(part)) part->enable_input(requester, routine);
}

void HUD::validate_disable_input_requests()
{
	for (UIBase* const part : parts())
		if (part) part->validate_disable_input_requests();
}

// ---- Shortcuts

void HUD::toggle_board_overlay(bool is_visible)
{
	if (Bottom()) Bottom()->toggle_board_overlay(is_visible);
}

bool HUD::IsBoardBusy() { return Bottom() && Bottom()->IsBoardBusy(); }

} // namespace game
