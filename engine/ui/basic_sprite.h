// What sprites and textures share.
#pragma once

#include "engine/ui/widget.h"

#include <string>

namespace engine {

struct Image;

// A picture or a shape by name. Filled ones show a part of it; all others stretch over their size, in nine
// patches where the picture is made for that.
class UIBasicSprite : public UIWidget {
	COMPONENT(UIBasicSprite, UIWidget)
	FIELDS(m_image_name, m_type, m_fill_amount, m_fill_direction, m_is_fill_inverted, m_drop, m_picture_size)

public:
	CLASS_ENUM(Type, Simple, Sliced, Filled)
	Type type() const { return m_type; }
	void set_type(Type type);
	CLASS_ENUM(FillDirection, Left, Right, Bottom, Top,
	           Radial) // where the filling begins; radial: at the top
	float fill_amount() const { return m_fill_amount; }
	void set_fill_amount(float amount); // 0 to 1; of filled ones
	void set_fill_direction(FillDirection direction, bool is_inverted = false);
	void set_drop(float distance); // of a soft shadow beneath the picture

	// Pictures are made for the size at which they are seen. Their own size is the one their template gives
	// them.
	Vec2 picture_size() const { return m_picture_size; }
	void take_picture_size() { set_size(m_picture_size); }

	// One routine that fills it; a new one takes its place.
	void start_filling(Routine routine) { m_coroutine_fill.start(this, std::move(routine)); }
	void stop_filling() { m_coroutine_fill.stop(); }
	bool IsFilling() const { return bool(m_coroutine_fill); }

	bool is_drawn() const override { return !m_image_name.empty(); }
	void paint(DrawList& list, const Place& place, float alpha) override;

protected:
	const std::string& image_name() const { return m_image_name; }
	void set_image_name(std::string name);
	Vec2 content_size(Vec2) const override { return m_picture_size; }

private:
	friend struct UIElements;
	std::string m_image_name;
	Type m_type = Type::Simple;
	float m_fill_amount = 1, m_drop = 0;
	FillDirection m_fill_direction = FillDirection::Left;
	bool m_is_fill_inverted = false;
	Vec2 m_picture_size{100, 100};
	const Image* m_image = nullptr; // none until it is first drawn
	RoutineSlot m_coroutine_fill;
};

} // namespace engine
