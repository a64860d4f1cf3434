// The base class of UISprite and UITexture.
#pragma once

#include "engine/ui/widget.h"

#include <string>

namespace engine {

struct Image;

// Draws a named picture or shape. The Filled type shows a fraction of it; other types stretch it to the
// widget's size, nine-sliced if the picture supports that.
class UIBasicSprite : public UIWidget {
	COMPONENT(UIBasicSprite, UIWidget)
	FIELDS(m_image_name, m_type, m_fill_amount, m_fill_direction, m_is_fill_inverted, m_drop, m_picture_size)

public:
	CLASS_ENUM(Type, Simple, Sliced, Filled)
	Type type() const { return m_type; }
	// The side where filling starts; Radial starts at the top.
	CLASS_ENUM(FillDirection, Left, Right, Bottom, Top, Radial)
	float fill_amount() const { return m_fill_amount; }
	void set_fill_amount(float amount); // 0 to 1; only affects the Filled type

	// The size authored in the template. Pictures have no size of their own: they are rendered at the
	// displayed size.
	Vec2 picture_size() const { return m_picture_size; }
	void take_picture_size() { set_size(m_picture_size); }

	// Starts a fill animation, replacing any that is running.
	void start_filling(Routine routine) { m_coroutine_fill.start(this, std::move(routine)); }
	void stop_filling() { m_coroutine_fill.stop(); }
	bool IsFilling() const { return bool(m_coroutine_fill); }

	bool is_drawn() const override { return !m_image_name.empty(); }
	void paint(DrawList& list, const Place& place, float alpha) override;

protected:
	const std::string& image_name() const { return m_image_name; }
	void set_image_name(std::string name);
	void on_enable() override;
	Vec2 content_size(Vec2) const override { return m_picture_size; }

private:
	friend struct UIElements;
	void prefetch_picture() const;

	std::string m_image_name;
	Type m_type = Type::Simple;
	float m_fill_amount = 1;
	float m_drop = 0; // offset of a soft drop shadow
	FillDirection m_fill_direction = FillDirection::Left;
	bool m_is_fill_inverted = false;
	Vec2 m_picture_size{100, 100};
	const Image* m_image = nullptr; // null until first drawn
	RoutineSlot m_coroutine_fill;
};

} // namespace engine
