// Screenshot samples of the frame's popups.
#include "app/samples.h"
#include "engine/content/texts.h"
#include "framework/services/variables/ab_variable.h"
#include "framework/services/variables/ab_variables.h"
#include "game/hud/screens/popup_version_updated.h"
#include "game/hud/toasts/toast_message.h"

namespace game {

// Gives the version popup a reward through its variable, and the message toast a text through its
// fill function, as neither is passed any arguments.
static Arguments version_updated()
{
	// Currency and amount share one string, separated by a comma, here 50 Premium.
	hadrix::ABVariables::POPUP_VERSION_UPDATED_REWARD->var_value_changed_listener(std::string("Premium,50"));
	return {};
}
static const Sample s_version_updated{PopupVersionUpdated::CLASS_NAME, &version_updated};

static void say_something(engine::SceneObject& toast)
{
	toast.get<ToastMessage>()->request(engine::Texts::get("PHRASE_SPIN_READY"), /*wait_duration=*/0, {});
}
static const Sample s_message{ToastMessage::CLASS_NAME, nullptr, &say_something};

} // namespace game
