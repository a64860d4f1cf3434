#include "engine/content/element.h"

#include "engine/content/element_kinds.h"
#include "engine/content/value_text.h"
#include "engine/values/curve.h"

namespace engine {

// ---- What folders of the engine say at program start ------------------------------

ElementRegistry& element_registry()
{
	static auto& registry = *new ElementRegistry;
	return registry;
}

const ElementKind* ElementRegistry::find(std::string_view name) const
{
	const auto at = kinds.find(name);
	return at != kinds.end() ? &at->second : nullptr;
}

void add_element_kind(const ElementKind& kind) { element_registry().kinds[kind.name] = kind; }

void add_common_attributes(void (*take)(SceneObject&, Attributes&))
{
	element_registry().common_attributes.push_back(take);
}

void set_moments(CallbackList* (*find)(SceneObject&, std::string_view))
{
	element_registry().find_moment = find;
}

void set_named_looks(bool (*find_color)(std::string_view, Color&),
                     bool (*find_curve)(std::string_view, Curve&))
{
	element_registry().find_color = find_color;
	element_registry().find_curve = find_curve;
}

// ---- Attributes -------------------------------------------------------------------

// Takes the attribute and parses it like a field of type T. Returns `value` if it is missing or malformed.
template<class T> static T read(Attributes& attributes, std::string_view name, T value)
{
	const std::optional<std::string> text = attributes.take(name);
	if (!text) return value;
	T result = value;
	const std::string expected = read_value({&FIELD_TYPE<T>, &result}, *text);
	if (expected.empty()) return result;
	attributes.report(std::string(name) + "=\"" + *text + "\" should be " + expected);
	return value;
}

std::string Attributes::text(std::string_view name, std::string otherwise)
{
	return take(name).value_or(std::move(otherwise));
}
float Attributes::number(std::string_view name, float otherwise) { return read(*this, name, otherwise); }
int Attributes::whole(std::string_view name, int otherwise) { return read<int32_t>(*this, name, otherwise); }
bool Attributes::truth(std::string_view name, bool otherwise) { return read(*this, name, otherwise); }
Vec2 Attributes::pair(std::string_view name, Vec2 otherwise) { return read(*this, name, otherwise); }
Vec3 Attributes::triple(std::string_view name, Vec3 otherwise) { return read(*this, name, otherwise); }
Color Attributes::color(std::string_view name, Color otherwise) { return read(*this, name, otherwise); }
Curve Attributes::curve(std::string_view name) { return read(*this, name, Curve()); }

} // namespace engine
