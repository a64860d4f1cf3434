/*
 * Shows a question in the game's window and reports the choice as a native message. Control runs
 * from show_native_dialog() through open(), which fills an instance of a template, to answer(),
 * which sends the message and removes the view. Without a window root the same send_answer() is
 * called at once, so the requester receives the result in the same form.
 */
#include "platform/device_utilities/native_dialog.h"

#include "engine/content/templates.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/label.h"
#include "engine/ui/root.h"
#include "platform/native_messages.h"
#include "platform/window.h"

namespace platform {

static constexpr float STRONG_FONT_SIZE = 34;

static void send_answer(int32_t request_id, bool is_positive)
{
	send_native_message(DIALOG_RECEIVER, is_positive ? DIALOG_POSITIVE_ACTION : DIALOG_NEGATIVE_ACTION,
	                    std::to_string(request_id));
}

void show_native_dialog(const NativeDialog& dialog)
{
	if (engine::UIRoot* const root = root_in_window())
		NativeDialogView::open(dialog, root->object());
	else
		send_answer(dialog.request_id, s_dialog_answer || dialog.button_negative.empty());
}

NativeDialogView& NativeDialogView::open(const NativeDialog& dialog, engine::SceneObject& ui_root)
{
	engine::SceneObject& object = engine::Templates::instantiate("NativeDialog", ui_root);
	// The template must carry this component, as the pointer is dereferenced directly.
	NativeDialogView& view = *object.get<NativeDialogView>();
	view.m_request_id = dialog.request_id;
	view.m_label_title->set_text(dialog.title);
	view.m_label_message->set_text(dialog.message);
	view.m_label_positive->set_text(dialog.button_positive);
	view.m_label_negative->set_text(dialog.button_negative);
	(dialog.should_negative_be_bold ? view.m_label_negative : view.m_label_positive)
	    ->set_font_size(STRONG_FONT_SIZE);
	view.m_button_negative->set_active(!dialog.button_negative.empty());
	// Activation comes after the texts and buttons are set.
	object.set_active(true);
	return view;
}

void NativeDialogView::answer(bool is_positive)
{
	send_answer(m_request_id, is_positive);
	object().set_active(false); // prevents a second click
	object().destroy();
}

} // namespace platform
