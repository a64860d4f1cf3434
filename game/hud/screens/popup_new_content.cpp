/*
 * Tries the popup once for each time the pending flag is set, and saves VERSION on dismissal.
 */
#include "game/hud/screens/popup_new_content.h"

#include "framework/runtime/device/app_info.h"
#include "game/app/main.h"
#include "game/enums/ui_source.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_template_manager.h"

namespace game {

bool PopupNewContent::show_if_pending(UISource source)
{
	if (!std::exchange(IsPending(), false) || !UITemplateManager::has_template(CLASS_NAME)) return false;
	const float version = hadrix::AppInfo::Instance()->Version();
	// With 2.1 saved, app 2.3 passes and app 2.2 does not. Once 2.29 is saved, later app versions
	// are refused too.
	if (version <= VersionShown() || version < VERSION || VersionShown() == VERSION || Main::Session() <= 1)
		return false;
	PopupManager::show<PopupNewContent>({source});
	return true;
}

void PopupNewContent::on_dismiss_start()
{
	PopupBase::on_dismiss_start();
	s_version_shown = VERSION;
}

} // namespace game
