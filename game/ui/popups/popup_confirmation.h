// A question that the player answers with yes or no.
#pragma once

#include "game/enums/ui_source.h"
#include "game/ui/popups/popup_generic_message.h"

namespace game {

// Takes PopupGenericMessage's arguments plus a confirm callback and, optionally, a decline callback.
class PopupConfirmation : public PopupGenericMessage {
	COMPONENT(PopupConfirmation, PopupGenericMessage)
	FIELDS(m_widgets_button_confirm, m_widgets_button_decline, m_dismiss_on_confirm)
	ACTIONS(on_confirm_click, on_decline_click)

	CLASS_ENUM(State, Invalid = -1, Confirmed, Declined)

	State DecisionState() const { return m_decision_state; }
	void set_DecisionState(State state) { m_decision_state = state; } // the confirm callback may change it
	bool DismissOnConfirm() const { return m_dismiss_on_confirm; } // if true, the callback runs on dismissal
	engine::SceneObject* TransformButtonConfirm() const;           // the active confirm button
	engine::SceneObject* TransformButtonDecline() const;
	bool IsDisssButtonRequired() const override { return false; }
	virtual UISource UISourceConfirm() const { return UISource::PopupConfirmationButtonConfirm; }
	virtual UISource UISourceDecline() const { return UISource::PopupConfirmationButtonDecline; }

	void show(const Arguments& arguments) override;
	bool navigate_backwards() override;
	virtual void on_confirm_click();
	virtual void on_decline_click();
	void invoke_callback();

	// Raised only while GameplayAutomation is active.
	static inline engine::Event<> editor_on_popup_confirmation_confirm_event;
	static inline engine::Event<> editor_on_popup_confirmation_decline_event;

protected:
	void invoke_show(engine::Callback on_confirm, engine::Callback on_decline, const Arguments& arguments);
	void on_dismiss_start() override;
	virtual void clear_callbacks();

	std::vector<engine::Ref<WidgetButton>> m_widgets_button_confirm;
	std::vector<engine::Ref<WidgetButton>> m_widgets_button_decline;
	bool m_dismiss_on_confirm = false;

private:
	State m_decision_state = State::Invalid;
	engine::Callback m_on_confirm;
	engine::Callback m_on_decline;
};

} // namespace game
