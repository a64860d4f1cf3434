// Writes a text of the player's language on the label or sprite beside it.
#pragma once

#include "engine/core/event.h"
#include "framework/runtime/lifecycle/coroutine_behaviour.h"
#include "game/base/listening.h"
#include "game/enums/localization_cache_type.h"

#include <map>
#include <string>
#include <vector>

namespace game {

// For texts with places to fill: plain ones stand on the label itself. A place gets a fixed text, the text of
// another key or a current name, such as that of the running festival; the first that is there.
class UILocalize : public Listening<hadrix::CoroutineBehaviour> {
	COMPONENT(UILocalize, hadrix::CoroutineBehaviour)
	FIELDS(key, m_params, m_params_key, m_params_enum)

	static inline std::map<LocalizationCacheType, std::string> s_cache;
	static inline engine::Event<> on_localization_cache_changed_event;
	static void invoke_localization_cache_changed_event() { on_localization_cache_changed_event(); }

	void OnLocalize();
	void set_value(const std::string& text); // an empty one changes nothing

protected:
	void on_start() override;
	void on_enable() override;

private:
	void on_localization_cache_changed_listener();
	void build_params();

	std::string key;
	std::vector<std::string> m_params, m_params_key;
	std::vector<LocalizationCacheType> m_params_enum;
	std::vector<std::string> m_params_cached;
	bool m_is_started = false;
};

} // namespace game
