#include "engine/ui/touch/text_input.h"

#include "engine/content/texts.h"
#include "engine/core/loop.h"
#include "engine/input/text_entry.h"
#include "engine/render/camera.h"
#include "engine/render/text_layout.h"
#include "engine/ui/label.h"
#include "engine/ui/ui_camera.h"
#include "engine/values/utf8.h"

#include <cmath>

namespace engine {

static constexpr float DEFAULT_TEXT_ALPHA = 0.5f; // also of a text that typing will replace
static constexpr double BLINK_TIME = 0.5;         // seconds

UIInput::UIInput() = default;
UIInput::~UIInput() = default;

void UIInput::on_wake()
{
	Texts::on_language_changed_event().add<&UIInput::show>(this);
	UITouch::on_press_event().add<&UIInput::on_press>(this);
	if (m_label) m_label->set_supports_encoding(false); // players write no colour codes
	show();
}

UILabel* UIInput::label() const { return m_label.get(); }

void UIInput::set_parts(UILabel* label, UIWidget* caret)
{
	m_label = label;
	m_caret = caret;
}

// ---- The text

void UIInput::set_text(std::string text)
{
	m_text = std::move(text);
	if (m_entry && m_entry->text() != m_text) m_entry->set_text(m_text);
	show();
}

bool UIInput::is_too_long() const
{
	return m_character_limit > 0 && count_characters(m_text) > size_t(m_character_limit);
}

void UIInput::set_default_text(std::string text)
{
	m_default_text = std::move(text);
	show();
}

void UIInput::show()
{
	if (!m_label) return;
	const bool shows_default = m_text.empty() && !m_entry;
	const std::string* const localized = Texts::find(m_default_text);
	const std::string typed = m_is_password ? std::string(m_text.size(), '*') : m_text;
	m_label->set_text(!shows_default ? typed : localized ? *localized : m_default_text);
	m_label->set_alpha(shows_default ? DEFAULT_TEXT_ALPHA : 1);
	m_label->object().set_active(true); // An empty text hides its label, whose size the caret needs.
	show_caret();
	if (!m_entry || !m_caret) return;
	const Camera camera = UICamera::of(object().layer);
	m_entry->set_place(camera.world_to_view(m_caret->object().world_position()).xy());
}

void UIInput::show_caret()
{
	if (!m_caret) return;
	const double since = Loop::current().time().unscaled_now - m_typed_at;
	m_caret->object().set_active(m_entry && std::fmod(since, 2 * BLINK_TIME) < BLINK_TIME);
	if (!m_entry || !m_label) return;
	const TextLayout& layout = m_label->layout();
	const Vec2 middle_of_letter{0, layout.letter_size() * 0.3f};
	const Vec2 place = layout.caret(int(m_entry->caret())) + middle_of_letter + m_label->local_center();
	m_caret->object().set_world_position(m_label->object().world().apply(place));
}

// ---- Writing

static char32_t filter_username(char32_t typed)
{
	if (typed >= U'A' && typed <= U'Z') return typed - U'A' + U'a';
	return (typed >= U'a' && typed <= U'z') || (typed >= U'0' && typed <= U'9') ? typed : 0;
}

static char32_t filter_number(char32_t typed)
{
	return (typed >= U'0' && typed <= U'9') || typed == U'.' ? typed : 0;
}

void UIInput::set_validation(Validation validation)
{
	m_validation = validation;
	constexpr TextEntry::Filter FILTERS[] = {nullptr, &filter_username, &filter_number}; // by Validation
	if (m_entry) m_entry->set_filter(FILTERS[size_t(validation)]);
}

void UIInput::on_press(SceneObject* touched, bool is_pressed)
{
	if (!is_pressed || !m_entry || (touched && touched->is_within(object()))) return;
	follow_entry(); // what was typed in this frame, before the press
	set_selected(false);
}

void UIInput::set_selected(bool is_selected)
{
	if (is_selected == this->is_selected() || (is_selected && !is_enabled())) return;
	m_text_before = m_text;
	m_typed_at = Loop::current().time().unscaled_now;
	m_entry = is_selected ? std::make_unique<TextEntry>(m_text, size_t(m_character_limit)) : nullptr;
	set_validation(m_validation);
	if (m_entry && m_selects_all) m_entry->select_all();
	show();
	if (is_selected) m_on_select();
}

void UIInput::on_frame(float)
{
	if (m_entry) follow_entry();
	if (!m_entry) return;
	if (m_label) m_label->set_alpha(m_entry->is_all_selected() ? DEFAULT_TEXT_ALPHA : 1);
	show_caret();
}

void UIInput::follow_entry()
{
	const TextEntry::Status status = m_entry->status();
	const std::string text = status == TextEntry::Status::Canceled ? m_text_before : m_entry->text();
	const bool is_changed = text != m_text;
	m_text = text;
	if (status != TextEntry::Status::Visible) m_entry.reset();
	if (is_changed) m_typed_at = Loop::current().time().unscaled_now;
	if (is_changed || !m_entry) show();
	if (is_changed) m_on_change();
	if (status == TextEntry::Status::Done) m_on_submit();
}

} // namespace engine
