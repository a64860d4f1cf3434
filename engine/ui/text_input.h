// A line that the player writes.
#pragma once

#include "engine/core/callback_list.h"
#include "engine/core/class.h"
#include "engine/core/component.h"
#include "engine/ui/touch.h"

#include <memory>
#include <string>

namespace engine {

class TextEntry;
class UILabel;
class UIWidget;

// A click selects it: the keyboard then writes into it until Return submits the text, Escape brings the one
// before back, or the player touches something else. While it is empty and not selected it shows its default
// text.
class UIInput : public Component, public TouchListener {
	COMPONENT(UIInput, Component)
	FIELDS(m_label, m_caret, m_default_text, m_text, m_character_limit, m_on_change, m_on_submit)

public:
	UIInput();
	~UIInput() override;
	static UIInput* Current(); // whose calls are running

	const std::string& text() const { return m_text; }
	void set_text(std::string text); // calls nobody
	const std::string& default_text() const { return m_default_text; }
	void set_default_text(std::string text);
	UILabel* label() const; // that shows the text
	void set_parts(UILabel* label, UIWidget* caret);
	bool is_selected() const { return m_entry != nullptr; }
	void set_selected(bool is_selected);
	CallbackList& on_change() { return m_on_change; } // with every character
	CallbackList& on_submit() { return m_on_submit; }

	void OnClick() override { set_selected(true); }

protected:
	void on_wake() override;
	void on_frame(float delta) override;
	void on_disable() override { set_selected(false); }

private:
	void on_press(SceneObject* touched, bool is_pressed);
	void follow_entry();
	void run(CallbackList& calls);
	void show();
	void show_caret();

	Ref<UILabel> m_label;
	Ref<UIWidget> m_caret;
	std::string m_default_text, m_text;
	int32_t m_character_limit = 0; // 0: none
	CallbackList m_on_change, m_on_submit;
	std::unique_ptr<TextEntry> m_entry; // while it is selected
	std::string m_text_before;          // it was selected
	double m_typed_at = 0;
};

} // namespace engine
