#include "game/hud/bars/hud.h"

#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/ui/helpers/ui_helper_layout.h"

#include <algorithm>

namespace game {

HUDBottom* HUD::Bottom() { return s_bottom.get(); }
HUDTop* HUD::Top() { return s_top.get(); }
// Placeholder: the Toaster class and its entry in the UIManager scene.
UIBase* HUD::Toaster() { return s_parts[2].get(); }

void HUD::setup(UIBase* bottom, UIBase* top, UIBase* toaster, engine::SceneObject* parent)
{
	s_parts[0] = s_bottom = dynamic_cast<HUDBottom*>(bottom);
	s_parts[1] = s_top = dynamic_cast<HUDTop*>(top);
	s_parts[2] = toaster;
	for (const auto& part : s_parts) UIHelper::set_parent(part, parent, true);
}

void HUD::show(UISource source)
{
	for (const auto& part : s_parts)
		if (part) part->show({source});
}

void HUD::dismiss(UISource source)
{
	// Placeholder: the test whether a part is active.
	for (const auto& part : s_parts)
		if (part) part->dismiss(source);
}

void HUD::refresh()
{
	for (const auto& part : s_parts)
		if (part && part->IsIdle()) part->refresh();
}

void HUD::toggle_board_overlay(bool is_visible)
{
	if (Bottom()) Bottom()->toggle_board_overlay(is_visible);
}

bool HUD::IsBoardBusy() { return Bottom() && Bottom()->IsBoardBusy(); }

bool HUD::is_visible()
{
	return std::ranges::all_of(
	    s_parts, [](const auto& part) { return !part || (part->IsIdle() && !part->is_occluded_by_any()); });
}

void HUD::validate_disable_input_requests()
{
	// Placeholder: disable_input(), enable_input() and is_active<T>().
	for (const auto& part : s_parts)
		if (part) part->validate_disable_input_requests();
}

} // namespace game
