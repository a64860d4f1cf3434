// The layout pass: sizes from the content upwards, then places downwards.
#pragma once

namespace engine {

class SceneObject;
class UIWidget;

// Widgets ask for it when they change. It goes up to the first widget whose size does not depend on what
// changed, and lays out what is below that; everything else rests.
class UILayout {
public:
	static void request(UIWidget& widget);
	static void update();                    // all that was asked for; runs in every frame
	static void update(SceneObject& object); // this object and all below it, at once

private:
	static void measure(UIWidget& widget);
	static void place(UIWidget& widget);
};

} // namespace engine
