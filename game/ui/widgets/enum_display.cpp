#include "game/ui/widgets/enum_display.h"

#include "engine/objects/scene_object.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_motion.h"

namespace game {

void EnumDisplayBase::set_text(const std::string& text) { UIHelper::set_value(m_labels, text); }

void EnumDisplayBase::set_loc(const std::string& localization_key, const engine::ValueList& arguments)
{
	UIHelper::set_loc(m_labels, localization_key, arguments);
}

void EnumDisplayBase::show_targets()
{
	for (const auto& target : m_targets)
		if (target) target->set_active(true);
	UIHelper::play(m_tweens);
	UIHelper::play(m_tween_controllers, true);
}

void EnumDisplayBase::dismiss()
{
	for (const auto& target : m_targets)
		if (target) target->set_active(false);
	UIHelper::stop(m_tweens);
	UIHelper::stop(m_tween_controllers);
}

} // namespace game
