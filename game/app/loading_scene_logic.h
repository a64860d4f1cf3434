// Initializes the framework while the loading screen is shown, then loads the main scene.
#pragma once

#include "framework/runtime/lifecycle/coroutine_behaviour.h"
#include "game/base/listening.h"

#include <string>

namespace engine {
class UILabel;
}

namespace game {

// Start-up waits in turn for the advertiser id, the remote variables and, where required, the player's
// consent. The first two waits time out, and the game then starts without them. A service that fails is
// reported and skipped.
class LoadingSceneLogic : public Listening<hadrix::CoroutineBehaviour> {
	COMPONENT(LoadingSceneLogic, hadrix::CoroutineBehaviour)
	FIELDS(m_scene_name, m_label_hints, m_advertiser_id_timeout, m_leanplum_sdk_network_timeout,
	       m_leanplum_local_timeout)

	static inline bool LoadingSceneShown = false; // since the process started

protected:
	void on_wake() override;
	void on_start() override;

private:
	static void init_core_tech();
	engine::Routine advertiser_id_timeout_routine();
	engine::Routine ui_routine();
	void change_hint_text();

	void on_advertiser_id_obtained_listener(const std::string& id);
	void init_ab_test();
	void init_leanplum();
	engine::Routine leanplum_timeout_routine();
	void track_leanplum_metrics(const std::string& key); // reports the time spent waiting

	void on_variables_updated_listener();
	void request_gdpr_permission();
	void on_gdpr_permission_obtained_listener(bool is_accepted);
	engine::Routine finalize_routine();

	void finalize(); // only the first call has an effect
	void init_metrics();
	void init_ad_system();
	void load_scene(const std::string& name);

	std::string m_scene_name;
	engine::Ref<engine::UILabel> m_label_hints;
	int32_t m_advertiser_id_timeout = 0;        // seconds
	int32_t m_leanplum_sdk_network_timeout = 0; // seconds
	int32_t m_leanplum_local_timeout = 0;       // seconds

	std::string m_advertiser_id;
	double m_leanplum_time_start = 0; // seconds since launch
	bool m_is_finalizing = false;
	engine::RoutineSlot m_coroutine_advertiser_id;
	engine::RoutineSlot m_coroutine_finalize;
	engine::RoutineSlot m_coroutine_leanplum;
	engine::RoutineSlot m_coroutine_ui;
	engine::RoutineSlot m_wait_to_request_gdpr_permission;
};

} // namespace game
