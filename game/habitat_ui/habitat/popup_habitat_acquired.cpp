#include "game/habitat_ui/habitat/popup_habitat_acquired.h"

#include "game/animals/habitats/habitat_definition.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/enums/ui_source.h"
#include "game/fx/effects/visual_effects_manager.h"
#include "game/rules/habitat_rules.h"
#include "game/text/string_cache.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

void PopupHabitatAcquired::show(const Arguments& arguments)
{
	if (arguments.size() >= 2)
		invoke_show(EnumHelper::get_enum(arguments, game::HabitatType::Invalid), arguments);
}

void PopupHabitatAcquired::invoke_show(game::HabitatType habitat_type, const Arguments& arguments)
{
	m_habitat_type = habitat_type;
	PopupBase::show(arguments);
}

void PopupHabitatAcquired::on_show_start()
{
	PopupBase::on_show_start();
	const Ptr<HabitatDefinition> definition = HabitatManager::get_definition(m_habitat_type);
	if (!definition || definition->HabitatType() == game::HabitatType::Invalid ||
	    HabitatManager::is_transition(definition->HabitatType()))
		return dismiss(UISource::NullReference);
	UIHelper::set_value(m_label_name, StringCache::DISPLAY_NAMES_HABITAT_TYPE[m_habitat_type]);
	if (m_widget_image) m_widget_image->set_sprite(definition->SpriteName());
	VisualEffectsManager::spawn(EnumHelper::get_visual_effect_type(m_habitat_type), SceneNode(m_fx_anchor));
}

} // namespace game
