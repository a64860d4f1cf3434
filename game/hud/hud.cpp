/*
 * Treats the bottom bar, the top bar and the toaster as one unit: setup stores them in fixed
 * slots, and the later calls go through the slots and skip the empty ones.
 */
#include "game/hud/hud.h"

#include "game/ui/ui_base.h"
#include "game/ui/ui_helper_layout.h"

#include <algorithm>

namespace game {

void HUD::setup(UIBase* bottom, UIBase* top, UIBase* toaster, engine::SceneObject* parent)
{
	s_parts[0] = bottom;
	s_parts[1] = top;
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
	for (const auto& part : s_parts)
		if (part) part->dismiss(source);
}

bool HUD::is_visible()
{
	// An empty slot counts as visible, so the result is true when no part is set.
	return std::ranges::all_of(
	    s_parts, [](const auto& part) { return !part || (part->IsIdle() && !part->is_occluded_by_any()); });
}

void HUD::validate_disable_input_requests()
{
	for (const auto& part : s_parts)
		if (part) part->validate_disable_input_requests();
}

} // namespace game
