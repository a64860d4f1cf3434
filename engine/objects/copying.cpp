#include "engine/objects/copying.h"

#include "engine/objects/callback_list.h"
#include "engine/objects/scene_object.h"
#include "engine/values/curve.h"
#include "engine/values/date.h"

#include <unordered_map>

namespace engine {

namespace {

// Maps objects and components of the original to their copies.
using Counterparts = std::unordered_map<const Living*, Living*>;

struct Collector : FieldVisitor {
	std::vector<Field> fields;
	void field(std::string_view, Field f) override { fields.push_back(f); }
};

template<class T> std::vector<Field> fields_of(T& object)
{
	Collector collector;
	object.visit_fields(collector);
	return std::move(collector.fields);
}

void follow(AnyRef& reference, const Counterparts& counterparts)
{
	const auto at = counterparts.find(reference.living());
	if (at != counterparts.end()) reference = AnyRef(at->second);
}

void copy_field(Field from, Field to, const Counterparts& counterparts);

template<class T> void copy_fields(T& from, T& to, const Counterparts& counterparts)
{
	const std::vector<Field> sources = fields_of(from), targets = fields_of(to);
	for (size_t i = 0; i < sources.size(); ++i) copy_field(sources[i], targets[i], counterparts);
}

std::shared_ptr<Record> copy_record(const std::shared_ptr<Record>& source, const Counterparts& counterparts)
{
	const ClassEntry* const entry = source ? ClassRegistry::find(source->class_name()) : nullptr;
	if (!entry || !entry->make) return source;
	std::shared_ptr<Record> copy = entry->make();
	copy_fields(*source, *copy, counterparts);
	return copy;
}

template<class T> void assign(Field from, Field to) { to.as<T>() = from.as<T>(); }

void copy_field(Field from, Field to, const Counterparts& counterparts)
{
	switch (from.type->kind) {
	case FieldType::Bool: return assign<bool>(from, to);
	case FieldType::Enum:
	case FieldType::Int32: return assign<int32_t>(from, to);
	case FieldType::Int64: return assign<int64_t>(from, to);
	case FieldType::Float: return assign<float>(from, to);
	case FieldType::Double: return assign<double>(from, to);
	case FieldType::Text: return assign<std::string>(from, to);
	case FieldType::Vector2: return assign<Vec2>(from, to);
	case FieldType::Vector3: return assign<Vec3>(from, to);
	case FieldType::Colour: return assign<Color>(from, to);
	case FieldType::CurveKeys: return assign<Curve>(from, to);
	case FieldType::DateTime: return assign<Date>(from, to);
	case FieldType::Object:
	case FieldType::ComponentOf:
		to.as<AnyRef>() = from.as<AnyRef>();
		return follow(to.as<AnyRef>(), counterparts);
	case FieldType::RecordValue:
		return copy_fields(from.type->record(from.data), to.type->record(to.data), counterparts);
	case FieldType::RecordOf:
		to.type->clear(to.data); // drops the default, in case the original is null
		to.type->put_record(to.data, copy_record(from.type->get_record(from.data), counterparts));
		return;
	case FieldType::Calls:
		assign<CallbackList>(from, to);
		for (CallbackEntry& entry : to.as<CallbackList>().entries()) follow(entry.target, counterparts);
		return;
	case FieldType::List:
		to.type->resize(to.data, from.size());
		for (size_t i = 0; i < from.size(); ++i) copy_field(from[i], to[i], counterparts);
		return;
	}
}

// Creates all components first, so that references can be redirected. Skips the root of the copy, which may
// be inside the original.
SceneObject& copy_tree(const SceneObject& source, SceneObject& into, bool active, Counterparts& counterparts,
                       const SceneObject* top = nullptr)
{
	SceneObject& copy = into.add_child(source.name, active);
	if (!top) top = &copy;
	copy.layer = source.layer;
	copy.set_local(source.local());
	counterparts[&source] = &copy;
	for (const auto& component : source.components()) {
		Component* const made = copy.add(component->class_name());
		if (!made) continue;
		if (!component->is_enabled_self()) made->set_enabled(false);
		counterparts[component.get()] = made;
	}
	for (const auto& child : source.children())
		if (child.get() != top) copy_tree(*child, copy, child->active_self(), counterparts, top);
	return copy;
}

} // namespace

SceneObject& copy_object(const SceneObject& source, SceneObject& into)
{
	Counterparts counterparts;
	// Inactive at first, so that nothing wakes before its fields are set.
	SceneObject& copy = copy_tree(source, into, /*active=*/false, counterparts);
	for (SceneObject* object : const_cast<SceneObject&>(source).subtree())
		for (const auto& component : object->components())
			if (const auto at = counterparts.find(component.get()); at != counterparts.end())
				copy_fields(*component, static_cast<Component&>(*at->second), counterparts);
	copy.set_active(source.active_self());
	return copy;
}

} // namespace engine
