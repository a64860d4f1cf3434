// Base of the views that an outside service lays over the game, such as the store's sheet or an advert.
#pragma once

#include "engine/objects/component.h"
#include "engine/objects/scene_object.h"

#include <string>

namespace platform {

// The template's root is a panel deeper than 250 whose first child is a <cover touch="true">, so that no
// touch reaches the game. While an overlay is open, the newest one gets the back key and the game does not.
class Overlay : public engine::Component {
	COMPONENT(Overlay, engine::Component)

	// Instantiates the template named after T, still inactive: fill it in, then call show(). Works without a
	// window too. Returns null when the game has no interface root.
	template<class T> static T* make()
	{
		engine::SceneObject* const object = instantiate(std::string(T::CLASS_NAME));
		return object ? object->get<T>().get() : nullptr;
	}
	static Overlay* newest(); // null when none is open

	void show();
	void close(); // hides the view at once, so that it takes no second click, and destroys it

protected:
	virtual void on_back_key() {}

private:
	static engine::SceneObject* instantiate(const std::string& template_name);
	static void take_back_key();
};

} // namespace platform
