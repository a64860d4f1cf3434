// Compares the save in the cloud with the device's and lets the player choose one.
#pragma once

#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"

namespace game {

// In automatic mode it offers a copy that has already arrived. Opened from the settings, it is in manual mode
// and waits for a copy first.
class PopupCloudSaveRestore : public PopupBase {
	COMPONENT(PopupCloudSaveRestore, PopupBase)
	FIELDS(m_display_auto, m_display_loading, m_display_manual, m_display_ready, m_label_animals_cloud,
	       m_label_animals_device, m_label_currency_cloud, m_label_currency_device, m_label_level_cloud,
	       m_label_level_device, m_label_date_cloud, m_label_date_device, m_label_time_cloud,
	       m_label_time_device)
	ACTIONS(on_cloud_click, on_local_click)

	static constexpr float INPUT_LOCK_SECONDS = 3; // time to read before anything can be touched

	static bool IsPending() { return PendingPopups::flag<PopupCloudSaveRestore>(); }
	static void set_IsPending(bool is_pending) { PendingPopups::flag<PopupCloudSaveRestore>() = is_pending; }
	static bool show_if_pending(UISource source);

	void refresh() override;
	bool navigate_backwards() override; // chooses the device's save
	void on_cloud_click();
	void on_local_click();

protected:
	void on_show_start() override;
	void on_dismiss_start() override;
	void add_listeners() override;

private:
	engine::Routine polling_routine();
	engine::Routine refresh_routine();
	void show_comparison();
	void fail(UISource source, const char* message_key);

	void on_header_info_load_success_listener();
	void on_header_info_load_failed_listener();
	void on_save_state_load_success_listener();
	void on_save_state_load_failed_listener();

	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};
	static inline bool s_is_automatic = false;

	engine::Ref<engine::SceneObject> m_display_auto;
	engine::Ref<engine::SceneObject> m_display_loading;
	engine::Ref<engine::SceneObject> m_display_manual;
	engine::Ref<engine::SceneObject> m_display_ready;
	Label m_label_animals_cloud;
	Label m_label_animals_device;
	Label m_label_currency_cloud;
	Label m_label_currency_device;
	Label m_label_level_cloud;
	Label m_label_level_device;
	Label m_label_date_cloud;
	Label m_label_date_device;
	Label m_label_time_cloud;
	Label m_label_time_device;

	engine::RoutineSlot m_coroutine_polling;
	engine::RoutineSlot m_coroutine_refresh;
};

} // namespace game
