// Explains how the festival's currency is earned.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/base/screen_base.h"

namespace game {

class ScreenFestivalInfo : public ScreenBase {
	COMPONENT(ScreenFestivalInfo, ScreenBase)
	FIELDS(m_display_animal_gacha, m_display_prize, m_label_currency_festival_per_currency_premium)
	ACTIONS(on_animal_gacha_click, on_objectives_click)

	void on_animal_gacha_click();
	void on_objectives_click();

protected:
	void on_show_start() override;
	void add_listeners() override;

private:
	void on_festival_state_changed_listener() { dismiss(UISource::ScreenFestivalInfoFestivalStateChanged); }

	engine::Ref<engine::SceneObject> m_display_animal_gacha; // hidden while no draw can bring a new species
	engine::Ref<engine::SceneObject> m_display_prize;        // hidden once the last track is finished
	Label m_label_currency_festival_per_currency_premium;
};

} // namespace game
