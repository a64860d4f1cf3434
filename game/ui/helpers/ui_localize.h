// Sets a localized text on the label or sprite of the same object.
#pragma once

#include "engine/core/event.h"
#include "framework/runtime/lifecycle/coroutine_behaviour.h"
#include "game/base/listening.h"
#include "game/enums/localization_cache_type.h"

#include <map>
#include <string>
#include <vector>

namespace game {

// For texts with format placeholders; plain texts are authored on the label itself. Each placeholder takes
// the first available of: a fixed text, the text of another key, or a cached name such as the running
// festival's.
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
	std::vector<std::string> m_params;
	std::vector<std::string> m_params_key;
	std::vector<LocalizationCacheType> m_params_enum;
	std::vector<std::string> m_params_cached;
	bool m_is_started = false;
};

} // namespace game
