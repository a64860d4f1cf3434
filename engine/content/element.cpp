#include "engine/content/element.h"

#include "engine/content/element_kinds.h"
#include "engine/content/value_text.h"
#include "engine/core/curve.h"

#include <map>
#include <vector>

namespace engine {

// ---- What folders of the engine say at program start ------------------------------

static std::map<std::string_view, ElementKind>& kinds()
{
	static auto& all = *new std::map<std::string_view, ElementKind>;
	return all;
}

using TakeCommon = void (*)(SceneObject&, Attributes&);
static std::vector<TakeCommon>& common()
{
	static auto& all = *new std::vector<TakeCommon>;
	return all;
}

static CallbackList* (*s_find_moment)(SceneObject&, std::string_view) = nullptr;

void add_element_kind(const ElementKind& kind) { kinds()[kind.name] = kind; }
void add_common_attributes(TakeCommon take) { common().push_back(take); }
void set_moments(CallbackList* (*find)(SceneObject&, std::string_view)) { s_find_moment = find; }

const ElementKind* find_element_kind(std::string_view name)
{
	const auto at = kinds().find(name);
	return at != kinds().end() ? &at->second : nullptr;
}

void take_common_attributes(SceneObject& object, Attributes& attributes)
{
	for (const TakeCommon take : common()) take(object, attributes);
}

CallbackList* find_moment(SceneObject& object, std::string_view moment)
{
	return s_find_moment ? s_find_moment(object, moment) : nullptr;
}

// ---- Attributes -------------------------------------------------------------------

// The value as the field of that type would read it.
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
