// Tones: families of colours, shapes and text styles that code can switch with one call.
#pragma once

#include "engine/objects/class.h"
#include "engine/objects/component.h"

#include <string>
#include <string_view>

namespace engine {

// Made by the attribute tone="gold". In its object and all below it, an @ in the name of a shape, sprite,
// colour or text style stands for the tone's name ("tile_@", "@_dark"). An object further down with a tone of
// its own keeps that one.
class UITone : public Component {
	COMPONENT(UITone, Component)
	FIELDS(m_tone)

public:
	static UITone* around(const SceneObject& object); // its own or the nearest above; null without any
	// Replaces each @ with the tone that holds for the object, or with "slate" where none does.
	static std::string resolve(std::string_view pattern, const SceneObject& object);

	const std::string& tone() const { return m_tone; }
	void set_tone(std::string_view tone); // restyles at once, hidden objects included
	void set_muted(bool is_muted);        // shows grey instead of the tone, as an unavailable button does

private:
	friend struct UIElements;
	void restyle();

	std::string m_tone;
	bool m_is_muted = false;
};

// Remembers the names with an @ that an element was authored with. Empty ones do not follow the tone.
class UIToned : public Component {
	COMPONENT(UIToned, Component)
	FIELDS(m_image_pattern, m_style_pattern, m_color_pattern)

public:
	void restyle(); // keeps the widget's alpha

private:
	friend struct UIElements;
	std::string m_image_pattern;
	std::string m_style_pattern;
	std::string m_color_pattern;
};

} // namespace engine
