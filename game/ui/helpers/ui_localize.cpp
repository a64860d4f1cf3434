/*
 * Resolves the placeholder values of a text, formats it and puts it on the label or sprite of the
 * object. on_start() builds the values, subscribes and applies the text; a change of language or
 * of the shared name cache rebuilds the values first, while on_enable() applies those already
 * built. The cache is static, so one change concerns all instances that use it.
 */
#include "game/ui/helpers/ui_localize.h"

#include "engine/content/texts.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "engine/ui/touch/button.h"
#include "engine/ui/touch/text_input.h"
#include "game/text/text_search.h"

#include <algorithm>

namespace game {

void UILocalize::on_start()
{
	build_params();
	// Only texts that take cached names depend on the cache. A new language concerns all of them.
	if (!m_params_enum.empty())
		listen<&UILocalize::on_localization_cache_changed_listener>(on_localization_cache_changed_event);
	listen<&UILocalize::on_localization_cache_changed_listener>(engine::Texts::on_language_changed_event());
	m_is_started = true;
	OnLocalize();
}

void UILocalize::on_enable()
{
	// Before on_start() the parameters are not built yet, so an earlier enable must not apply the
	// text.
	if (m_is_started) OnLocalize();
}

void UILocalize::on_localization_cache_changed_listener()
{
	build_params();
	OnLocalize();
}

void UILocalize::build_params()
{
	// The three lists share their index. With m_params {"", "5"} and m_params_key {"name"} there
	// are two slots: the first takes the text of "name", the second is "5".
	const size_t count = std::max({m_params.size(), m_params_key.size(), m_params_enum.size()});
	m_params_cached.assign(count, {});
	for (size_t i = 0; i < count; ++i) {
		std::string& param = m_params_cached[i];
		if (i < m_params.size()) param = m_params[i];
		if (!param.empty()) continue;
		// A key that is set rules out the cached name, even if its text turns out empty.
		if (i < m_params_key.size() && !m_params_key[i].empty()) {
			param = engine::Texts::get(m_params_key[i]);
		} else if (i < m_params_enum.size()) {
			const auto at = s_cache.find(m_params_enum[i]);
			if (at != s_cache.end()) param = at->second;
		}
	}
}

void UILocalize::OnLocalize()
{
	if (key.empty()) return;
	if (!m_params_cached.empty()) {
		engine::ValueList values;
		for (const std::string& param : m_params_cached) values.push_back(param);
		return set_value(engine::Texts::format(key, values));
	}
	const std::string& text = engine::Texts::get(key);
	// Without parameters a trailing placeholder is dropped instead of shown: "Level {0}" becomes
	// "Level ".
	set_value(text.ends_with("{0}") ? StringHelper::replace(text, "{0}", "") : text);
}

void UILocalize::set_value(const std::string& text)
{
	if (text.empty()) return;
	if (const auto label = object().get<engine::UILabel>()) {
		const auto input = object().in_parents<engine::UIInput>();
		// The label of an input also shows what the user types, so the text becomes the input's
		// default instead.
		if (input && input->label() == label.get())
			input->set_default_text(text);
		else
			label->set_text(text);
	} else if (const auto sprite = object().get<engine::UISprite>()) {
		const auto button = object().in_parents<engine::UIButton>();
		// The button keeps a normal sprite of its own, which has to change along with the one
		// shown.
		if (button && button->tween_target() == &object()) button->set_normal_sprite(text);
		sprite->set_sprite_name(text);
		sprite->take_picture_size();
	}
}

} // namespace game
