// The layout pass: measures widgets bottom-up, then positions them top-down.
#pragma once

namespace engine {

class UIWidget;

// Widgets request layout when they change. The pass starts at the nearest ancestor whose size is unaffected
// by the change, and covers only that subtree.
class UILayout {
public:
	static void request(UIWidget& widget);
	static void update();                 // handles all pending requests; runs every frame
	static void update(UIWidget& widget); // lays out this widget and its descendants immediately

	static void lay_out_content(UIWidget& widget); // needed after its size or a descendant changed

private:
	static void place(UIWidget& widget);
};

} // namespace engine
