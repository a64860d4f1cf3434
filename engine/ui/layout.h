// The layout pass: sizes from the content upwards, then places downwards.
#pragma once

namespace engine {

class SceneObject;
class UIWidget;

// Widgets ask for it when they change. It begins at the first one around them whose size does not depend on
// what changed, and lays out what is below that; all others rest.
class UILayout {
public:
	static void request(UIWidget& widget);
	static void update();                 // all that was asked for; runs in every frame
	static void update(UIWidget& widget); // this one and all on it, at once

	static void lay_out_content(UIWidget& widget); // when its size or something on it changed

	// Gives the object a new parent. Its widgets keep their place and size on the screen, also those that are
	// held by edges or fill their parent. A row, column or grid still arranges what is moved into it.
	static void move_keeping_place(SceneObject& object, SceneObject& parent);

private:
	static void place(UIWidget& widget, bool keeps_place = false);
	static bool is_at_home(const UIWidget& widget);
};

} // namespace engine
