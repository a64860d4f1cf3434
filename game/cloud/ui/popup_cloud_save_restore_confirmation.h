// Asks the player to confirm the choice between the cloud's save and the device's, and carries it out.
#pragma once

#include "game/enums/cloud_restore_type.h"
#include "game/ui/base/popup_base.h"

namespace game {

// Shown with a CloudRestoreType and a UISource.
class PopupCloudSaveRestoreConfirmation : public PopupBase {
	COMPONENT(PopupCloudSaveRestoreConfirmation, PopupBase)
	FIELDS(m_display_auto, m_display_manual, m_display_device, m_label_description_00, m_label_description_01)
	ACTIONS(on_confirm_click)

	static constexpr float INPUT_LOCK_SECONDS = 3; // time to read before anything can be touched

	void show(const Arguments& arguments) override;
	void invoke_show(CloudRestoreType restore_type, const Arguments& arguments);
	void on_confirm_click();

protected:
	void on_show_start() override;

private:
	engine::Ref<engine::SceneObject> m_display_auto;
	engine::Ref<engine::SceneObject> m_display_manual;
	engine::Ref<engine::SceneObject> m_display_device;
	Label m_label_description_00; // about the save that is kept
	Label m_label_description_01; // about the save that is given up

	CloudRestoreType m_restore_type = CloudRestoreType::Invalid;
};

} // namespace game
