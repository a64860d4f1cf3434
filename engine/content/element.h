// What an element of a content file makes: folders of the engine say so here, the loader does the rest.
#pragma once

#include "engine/core/function.h"
#include "engine/core/math.h"

#include <optional>
#include <string>
#include <string_view>

namespace engine {

class CallbackList;
class Component;
class Curve;
class SceneObject;

// The attributes of one element, with its parameters put in. Who takes one uses it up; what nobody takes must
// be a field of one of the element's classes, or it is reported. A value that cannot be read is reported with
// file and line, and the default is returned. An attribute that is nothing but an empty parameter is not
// there.
class Attributes {
public:
	virtual ~Attributes() = default;
	virtual bool has(std::string_view name) const = 0;
	virtual std::optional<std::string> take(std::string_view name) = 0;
	virtual const std::string& name() const = 0; // by which others refer to it: its name or its first field
	// Adds file and line: those of the attribute that was taken last, else those of the element.
	virtual void report(const std::string& message) const = 0;

	std::string text(std::string_view name, std::string otherwise = {});
	float number(std::string_view name, float otherwise = 0);
	int whole(std::string_view name, int otherwise = 0);
	bool truth(std::string_view name, bool otherwise = false);
	Vec2 pair(std::string_view name, Vec2 otherwise = {}); // "640 780", or one number for both
	Vec3 triple(std::string_view name, Vec3 otherwise = {});
	Color color(std::string_view name, Color otherwise = {}); // "#63bd3a", "#63bd3a80" or a name
	Curve curve(std::string_view name);                       // its keys or a name

	// Adds the actions that an attribute names to a list: call="on_reveal play_sound(UIReward)". They are
	// those of the classes around the element.
	virtual void calls(std::string_view name, CallbackList& list) = 0;
	// The elements of that name inside this one, such as the tracks of a clip. They are read here and make
	// nothing by themselves.
	virtual void each(std::string_view element, const std::function<void(Attributes&)>& read) = 0;
	// The fields of a component that make() has added are set and filled like those of the element's classes.
	virtual void bind(Component& component) = 0;

	// Runs when the whole file has been built and its names are known: for what refers to other elements.
	// Take the names at once, look for what they name there; these attributes last until then.
	virtual void later(std::function<void()> work) = 0;
	// Looked for inside first, then further and further out; reported when missing.
	virtual SceneObject* named(std::string_view name) = 0;
};

struct ElementKind {
	std::string_view name; // "label"
	// Adds what the element is to its new, inactive object. The object's classes are added afterwards and
	// find it.
	void (*make)(SceneObject& object, Attributes& attributes) = nullptr;
	// For elements that are no objects, such as a tween: adds a component to the object around it. The
	// element's `field` is filled with it.
	Component* (*make_within)(SceneObject& around, Attributes& attributes) = nullptr;
};
void add_element_kind(
    const ElementKind& kind); // at program start: static const auto s_x = (add_element_kind(...), 0);

// Attributes that every element with an object has (its place, its touch area). Called after make().
void add_common_attributes(void (*take)(SceneObject& object, Attributes& attributes));

// Moments that attributes such as on_click="on_buy_click play_sound(UITap)" attach actions to: answers the
// list of the object, with the component that has it added when it is missing; none for an unknown moment.
void set_moments(CallbackList* (*find)(SceneObject& object, std::string_view moment));

// What colours and curves may be named after, from the folder that knows the looks.
void set_named_looks(bool (*find_color)(std::string_view name, Color& color),
                     bool (*find_curve)(std::string_view name, Curve& curve));

} // namespace engine
