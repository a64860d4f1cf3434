// Screenshot samples of the frame's popups.
#include "app/samples.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/hud/screens/popup_version_updated.h"

namespace game {

static Arguments version_updated()
{
	hadrix::ABVariables::POPUP_VERSION_UPDATED_REWARD->var_value_changed_listener(std::string("Premium,50"));
	return {};
}
static const Sample s_version_updated{PopupVersionUpdated::CLASS_NAME, &version_updated};

} // namespace game
