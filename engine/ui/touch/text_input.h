// A single-line text field.
#pragma once

#include "engine/objects/callback_list.h"
#include "engine/objects/class.h"
#include "engine/objects/component.h"
#include "engine/ui/touch/touch.h"

#include <memory>
#include <string>

namespace engine {

class TextEntry;
class UILabel;
class UIWidget;

// A click selects the field for typing. Return submits the text, Escape restores the previous text, and
// touching something else deselects it. Shows the default text while it is empty and not selected.
class UIInput : public Component, public TouchListener {
	COMPONENT(UIInput, Component)
	FIELDS(m_label, m_caret, m_default_text, m_text, m_character_limit, m_is_password, m_selects_all,
	       m_on_change, m_on_select, m_on_submit)

public:
	// Which typed characters are admitted. Username admits the digits and the letters a to z, to which it
	// converts capitals. NumberPad admits the digits and the decimal point.
	enum class Validation { None, Username, NumberPad };

	UIInput();
	~UIInput() override;

	const std::string& text() const { return m_text; }
	void set_text(std::string text); // runs no callbacks
	bool is_too_long() const;        // set_text() accepts a text beyond the character limit
	const std::string& default_text() const { return m_default_text; }
	void set_default_text(std::string text);
	Validation validation() const { return m_validation; }
	void set_validation(Validation validation); // leaves the present text as it is
	UILabel* label() const;                     // the label that shows the text
	void set_parts(UILabel* label, UIWidget* caret);
	bool is_selected() const { return m_entry != nullptr; }
	void set_selected(bool is_selected);
	CallbackList& on_change() { return m_on_change; } // runs after every edit
	CallbackList& on_submit() { return m_on_submit; }

	void OnClick() override { set_selected(true); }

protected:
	void on_wake() override;
	void on_frame(float delta) override;
	void on_disable() override { set_selected(false); }

private:
	void on_press(SceneObject* touched, bool is_pressed);
	void follow_entry();
	void show();
	void show_caret();

	Ref<UILabel> m_label;
	Ref<UIWidget> m_caret;
	std::string m_default_text;
	std::string m_text;
	int32_t m_character_limit = 0; // 0 means no limit
	bool m_is_password = false;    // shows an asterisk for each byte of the text
	bool m_selects_all = false;    // typing replaces the text that the field had when it was selected
	Validation m_validation = Validation::None;
	CallbackList m_on_change;
	CallbackList m_on_select; // runs when the field is selected for typing
	CallbackList m_on_submit;
	std::unique_ptr<TextEntry> m_entry; // null unless the field is selected
	std::string m_text_before;          // the text when the field was selected; Escape restores it
	double m_typed_at = 0;
};

} // namespace engine
