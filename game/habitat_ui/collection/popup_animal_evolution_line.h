// Shows all stages of one evolution line side by side.
#pragma once

#include "game/enums/animal_evolution_line.h"
#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"

namespace engine {
class UILayoutContainer;
}

namespace game {

class WidgetAnimalInfo;

// Shown with an AnimalEvolutionLine and a UISource.
class PopupAnimalEvolutionLine : public PopupBase {
	COMPONENT(PopupAnimalEvolutionLine, PopupBase)
	FIELDS(m_grids, m_widgets_animal_info, m_label_title)

	void show(const Arguments& arguments) override;
	void invoke_show(game::AnimalEvolutionLine line, const Arguments& arguments);
	game::AnimalEvolutionLine AnimalEvolutionLine() const { return m_animal_evolution_line; }
	UISource UISourceDismiss() const override { return UISource::PopupAnimalEvolutionLineButtonDismiss; }

protected:
	void on_show_start() override;

private:
	List<engine::UILayoutContainer> m_grids;
	List<WidgetAnimalInfo> m_widgets_animal_info; // One for each stage.
	Label m_label_title;

	game::AnimalEvolutionLine m_animal_evolution_line = game::AnimalEvolutionLine::Invalid;
};

} // namespace game
