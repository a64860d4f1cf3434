// The interface through which engine modules register element kinds with the content loader.
#pragma once

#include "engine/core/function.h"
#include "engine/values/math.h"

#include <optional>
#include <string>
#include <string_view>

namespace engine {

class CallbackList;
class Component;
class Curve;
class SceneObject;

// The attributes of one element, after parameter substitution. Reading an attribute consumes it; any left
// over must be a field of one of the element's classes, or it is reported. A malformed value is reported with
// file and line, and the default is returned. An attribute that consists only of an empty parameter counts as
// absent.
class Attributes {
public:
	virtual ~Attributes() = default;
	virtual bool has(std::string_view name) const = 0;
	virtual std::optional<std::string> take(std::string_view name) = 0;
	// The name other elements refer to it by: its `name` attribute or its first field.
	virtual const std::string& name() const = 0;
	// Reports a mistake at the line of the attribute taken last, or else at the element's line.
	virtual void report(const std::string& message) const = 0;

	std::string text(std::string_view name, std::string otherwise = {});
	float number(std::string_view name, float otherwise = 0);
	int whole(std::string_view name, int otherwise = 0);
	bool truth(std::string_view name, bool otherwise = false);
	Vec2 pair(std::string_view name, Vec2 otherwise = {}); // "640 780", or one number for both
	Vec3 triple(std::string_view name, Vec3 otherwise = {});
	Color color(std::string_view name, Color otherwise = {}); // "#63bd3a", "#63bd3a80" or a name
	Curve curve(std::string_view name);                       // its keys or a name

	// Appends the actions named by an attribute to `list`: call="on_reveal play_sound(UIReward)". They are
	// looked up in the classes of the enclosing elements.
	virtual void calls(std::string_view name, CallbackList& list) = 0;
	// Calls `read` for each child element of that name, such as a clip's tracks. The loader then skips those
	// children.
	virtual void each(std::string_view element, const std::function<void(Attributes&)>& read) = 0;
	// Lets the content file set the fields of a component that make() added, as it does for the element's
	// classes.
	virtual void bind(Component& component) = 0;

	// Defers work until the whole file is built, for references to other elements. Take the attribute values
	// immediately and call named() inside `work`; this object stays valid until then.
	virtual void later(std::function<void()> work) = 0;
	// Finds an object by name, inside this element first and then inside each ancestor. Reports a missing
	// name.
	virtual SceneObject* named(std::string_view name) = 0;
};

struct ElementKind {
	std::string_view name; // "label"
	// Adds the element's components to its new, inactive object. The classes named in the file are added
	// afterwards.
	void (*make)(SceneObject& object, Attributes& attributes) = nullptr;
	// For elements that create no object, such as a tween: adds a component to the enclosing object and
	// returns it. The loader stores it in the element's `field`.
	Component* (*make_within)(SceneObject& around, Attributes& attributes) = nullptr;
};
void add_element_kind(
    const ElementKind& kind); // at program start: static const auto s_x = (add_element_kind(...), 0);

// Registers a reader for attributes common to all objects, such as position and touch area. It runs after
// make().
void add_common_attributes(void (*take)(SceneObject& object, Attributes& attributes));

// Sets the lookup for event attributes such as on_click="on_buy_click play_sound(UITap)". `find` returns the
// object's callback list for the event, adding the owning component if needed, or null for an unknown event.
void set_moments(CallbackList* (*find)(SceneObject& object, std::string_view moment));

// Sets the functions that resolve colour and curve names.
void set_named_looks(bool (*find_color)(std::string_view name, Color& color),
                     bool (*find_curve)(std::string_view name, Curve& curve));

} // namespace engine
