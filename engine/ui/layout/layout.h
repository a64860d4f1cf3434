// The layout pass: measures widgets bottom-up, then positions them top-down.
#pragma once

namespace engine {

class SceneObject;
class UIWidget;

// Widgets request layout when they change. The pass starts at the nearest ancestor whose size is unaffected
// by the change, and covers only that subtree.
class UILayout {
public:
	static void request(UIWidget& widget);
	static void update();                 // handles all pending requests; runs every frame
	static void update(UIWidget& widget); // lays out this widget and its descendants immediately

	static void lay_out_content(UIWidget& widget); // needed after its size or a descendant changed

	// Gives the object a new parent. Its widgets keep their place and size on the screen, also those that are
	// held by edges or fill their parent. A row, column or grid still arranges what is moved into it.
	static void move_keeping_place(SceneObject& object, SceneObject& parent);

private:
	static void place(UIWidget& widget, bool keeps_place = false);
	static bool is_at_home(const UIWidget& widget);
};

} // namespace engine
