// Announces a newly acquired habitat.
#pragma once

#include "game/enums/habitat_type.h"
#include "game/enums/ui_source.h"
#include "game/ui/base/popup_base.h"

namespace game {

class WidgetImage;

// Show arguments: the HabitatType and the UISource; with fewer than two it stays closed.
class PopupHabitatAcquired : public PopupBase {
	COMPONENT(PopupHabitatAcquired, PopupBase)
	FIELDS(m_label_name, m_widget_image, m_fx_anchor)

	game::HabitatType HabitatType() const { return m_habitat_type; }
	void show(const Arguments& arguments) override;
	void invoke_show(game::HabitatType habitat_type, const Arguments& arguments);
	UISource UISourceDismiss() const override { return UISource::PopupHabitatUnlockedButtonDismiss; }
	bool IsDisssButtonRequired() const override { return false; }

protected:
	void on_show_start() override;

private:
	Label m_label_name;
	engine::Ref<WidgetImage> m_widget_image;
	engine::Ref<engine::SceneObject> m_fx_anchor;

	game::HabitatType m_habitat_type = game::HabitatType::Invalid;
};

} // namespace game
