#include "game/ui/popups/popup_confirmation.h"

#include "game/base/scene_helpers.h"
#include "game/qa/gameplay_automation.h"
#include "game/ui/widgets/widget_button.h"

namespace game {

engine::SceneObject* PopupConfirmation::TransformButtonConfirm() const
{
	return QuibHelper::get_active_transform(m_widgets_button_confirm);
}

engine::SceneObject* PopupConfirmation::TransformButtonDecline() const
{
	return QuibHelper::get_active_transform(m_widgets_button_decline);
}

void PopupConfirmation::show(const Arguments& arguments)
{
	if (arguments.size() < 2) return;
	invoke_show(QuibHelper::get<engine::Callback>(arguments, 0),
	            QuibHelper::get<engine::Callback>(arguments, 1), arguments);
}

void PopupConfirmation::invoke_show(engine::Callback on_confirm, engine::Callback on_decline,
                                    const Arguments& arguments)
{
	finish_dismiss(); // runs the confirm callback of the previous question, if that is still due
	m_decision_state = State::Invalid;
	m_on_confirm = std::move(on_confirm);
	m_on_decline = std::move(on_decline);
	PopupGenericMessage::show(arguments);
}

void PopupConfirmation::on_confirm_click()
{
	m_decision_state = State::Confirmed;
	if (m_dismiss_on_confirm)
		dismiss(UISourceConfirm()); // The popup manager runs the callback after the dismissal.
	else
		invoke_callback();
	if (GameplayAutomation::IsActive()) editor_on_popup_confirmation_confirm_event();
}

void PopupConfirmation::on_decline_click()
{
	m_decision_state = State::Declined;
	invoke_callback();
	if (m_decision_state == State::Declined) dismiss(UISourceDecline()); // The callback may have asked again.
	if (GameplayAutomation::IsActive()) editor_on_popup_confirmation_decline_event();
}

void PopupConfirmation::invoke_callback()
{
	// Clear the callbacks before running one: it may show this popup again with new callbacks.
	const engine::Callback on_confirm = m_on_confirm, on_decline = m_on_decline;
	clear_callbacks();
	if (m_decision_state == State::Confirmed && on_confirm) on_confirm();
	if (m_decision_state == State::Declined && on_decline) on_decline();
}

void PopupConfirmation::clear_callbacks()
{
	m_on_confirm = {};
	m_on_decline = {};
}

bool PopupConfirmation::navigate_backwards()
{
	if (!PopupGenericMessage::navigate_backwards()) return false;
	on_decline_click();
	return true;
}

void PopupConfirmation::on_dismiss_start()
{
	PopupGenericMessage::on_dismiss_start();
	if (!m_dismiss_on_confirm) clear_callbacks();
}

} // namespace game
