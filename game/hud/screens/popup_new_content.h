// Announces the content of an update, once for each install.
#pragma once

#include "game/save/saved.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/managers/pending_popups.h"

namespace game {

class PopupNewContent : public PopupBase {
	COMPONENT(PopupNewContent, PopupBase)

	static constexpr const char* SAVE_KEY_VERSION = "PopupNewContent::Version";
	static constexpr float VERSION = 2.29f; // the app version that brought the content

	static bool& IsPending() { return PendingPopups::flag<PopupNewContent>(); }
	static float VersionShown() { return s_version_shown; }
	static bool show_if_pending(UISource source); // returns whether it showed the popup

protected:
	void on_dismiss_start() override;

private:
	static inline Saved<float> s_version_shown{SAVE_KEY_VERSION};
	static inline const PendingPopups::Rule s_rule{CLASS_NAME, &show_if_pending};
};

} // namespace game
