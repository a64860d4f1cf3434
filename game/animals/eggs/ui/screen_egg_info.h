// Shows which animals an egg can hatch.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/screen_base.h"
#include "game/util/ptr.h"

namespace engine {
class UIGrid;
}

namespace game {

class Egg;
class WidgetAnimalInfo;

// Shown with an egg and a source. It pictures the three most common candidates and counts the rest.
class ScreenEggInfo : public ScreenBase {
	COMPONENT(ScreenEggInfo, ScreenBase)
	FIELDS(m_widget_animal_info_center, m_widget_animal_info_00, m_widget_animal_info_01, m_grid,
	       m_label_count)

	void show(const Arguments& arguments) override;
	void invoke_show(Ptr<Egg> egg, const Arguments& arguments);
	bool IsEggIdle() const; // The egg is neither incubating nor ready.
	UISource UISourceDismiss() const override { return UISource::ScreenEggInfoButtonDismiss; }

protected:
	void on_show_start() override;

private:
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info_center;
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info_00;
	engine::Ref<WidgetAnimalInfo> m_widget_animal_info_01;
	engine::Ref<engine::UIGrid> m_grid;
	Label m_label_count;

	Ptr<Egg> m_egg;
};

} // namespace game
