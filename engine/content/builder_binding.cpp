// The part of Builder that binds plain values, references, fields and actions.
#include "engine/content/builder.h"
#include "engine/content/element_attributes.h"
#include "engine/content/element_kinds.h"
#include "engine/content/templates.h"
#include "engine/content/value_text.h"
#include "engine/objects/callback_list.h"
#include "engine/objects/scene_object.h"

namespace engine {

static const FieldType& type_of_entries(const Field& field)
{
	return field.type->kind == FieldType::List ? *field.type->element : *field.type;
}

static bool refers(const Field& field)
{
	if (!field.type) return false;
	const FieldType::Kind kind = type_of_entries(field).kind;
	return kind == FieldType::Object || kind == FieldType::ComponentOf;
}

// Returns what a field of that type refers to when it names this object or this component: the object itself,
// or its component of the field's class. Returns null if it has none.
static Living* target_of(const FieldType& type, SceneObject& object, Component* component)
{
	if (type.kind == FieldType::Object) return &object;
	if (component) return component->is_a(type.class_name) ? component : nullptr;
	for (const auto& each : object.components())
		if (each->is_a(type.class_name)) return each.get();
	return nullptr;
}

// ---- Attributes that nobody took ----------------------------------------------------

// Returns true for the outermost element of a file if that has no class, because the templates that use the
// file may then give it one.
static bool gets_class_from_call(const Scope& scope)
{
	return scope.outer && !scope.outer->outer && !scope.has_class;
}

void Builder::set_rest(ElementAttributes& attributes, const Scope& scope)
{
	for (GivenAttribute& attribute : attributes.all())
		if (!attribute.is_taken && attribute.name != "field")
			attribute.is_taken = set_moment(attribute, scope) || set_field(attribute, scope) ||
			                     scope.has_missing_class || gets_class_from_call(scope);
	report_rest(attributes);
}

void Builder::report_rest(ElementAttributes& attributes)
{
	for (const GivenAttribute& attribute : attributes.all())
		if (!attribute.is_taken && attribute.name != "field")
			report_mistake(attribute.place, in_quotes(attribute.name) + " is no attribute of " +
			                                    in_quotes(attributes.node().name) +
			                                    ", nor a field of its classes");
}

bool Builder::set_moment(const GivenAttribute& attribute, const Scope& scope)
{
	if (!scope.object || !attribute.name.starts_with("on_")) return false;
	if (split_words(attribute.value).empty()) return true;
	const auto find = element_registry().find_moment;
	CallbackList* const list = find ? find(*scope.object, attribute.name) : nullptr;
	if (list) add_calls(attribute, scope, *list);
	return list != nullptr;
}

bool Builder::set_field(const GivenAttribute& attribute, const Scope& scope)
{
	for (const FieldOwner* owner : scope.owners) {
		const Field field = owner->find(attribute.name);
		if (!field.type) continue;
		if (refers(field)) {
			m_later.push_back([this, owner, attribute, from = scope.object] {
				refer(owner->find(attribute.name), attribute, from);
			});
		} else if (field.type->kind == FieldType::Calls) {
			add_calls(attribute, scope, field.as<CallbackList>());
		} else if (type_of_entries(field).kind == FieldType::RecordOf) {
			set_records(field, attribute);
		} else if (const std::string expected = read_value(field, attribute.value); !expected.empty()) {
			report_mistake(attribute.place_of(attribute.value), std::string(attribute.name) + "=" +
			                                                        in_quotes(attribute.value) +
			                                                        " should be " + expected);
		}
		return true;
	}
	return false;
}

// Records that stand in data files of their own, by path.
void Builder::set_records(Field field, const GivenAttribute& attribute)
{
	const bool is_list = field.type->kind == FieldType::List;
	for (const std::string_view path : split_words(attribute.value)) {
		const std::shared_ptr<Record> record = load_record(std::string(path));
		const Field place = is_list ? field.append() : field;
		if (record && place.type->put_record(place.data, record)) continue;
		if (is_list) field.type->resize(field.data, field.size() - 1);
		report_mistake(attribute.place_of(path), "there is no " + std::string(place.type->class_name) +
		                                             " in a data file " + in_quotes(path));
	}
}

// ---- References by name ---------------------------------------------------------------

const Builder::Name* Builder::find_name(std::string_view name, SceneObject* from, const FieldType& type) const
{
	for (SceneObject* around = from; around; around = around == m_root ? nullptr : around->parent())
		for (const Name& each : m_names)
			if (each.text == name && each.object->is_within(*around) &&
			    target_of(type, *each.object, each.component))
				return &each;
	return nullptr;
}

void Builder::refer(Field field, const GivenAttribute& attribute, SceneObject* from)
{
	const FieldType& type = type_of_entries(field);
	for (const std::string_view name : split_words(attribute.value)) {
		const Name* const found = find_name(name, from, type);
		if (!found) {
			report_mistake(attribute.place_of(name), "there is no " + std::string(type.class_name) +
			                                             " named " + in_quotes(name) + " for " +
			                                             in_quotes(attribute.name));
			continue;
		}
		const Field place = field.type->kind == FieldType::List ? field.append() : field;
		place.as<AnyRef>() = target_of(type, *found->object, found->component);
	}
}

// ---- field="..." ------------------------------------------------------------------------

void Builder::bind(const GivenAttribute& fields, const Scope& scope, SceneObject& object,
                   Component* component)
{
	for (const std::string_view field : split_words(fields.value))
		bind(field, fields, scope, object, component);
}

// The search stops at an enclosing class that is missing, since the field may belong to it. A missing class
// on the element itself is skipped, because most elements fill a field of an enclosing class.
void Builder::bind(std::string_view name, const GivenAttribute& attribute, const Scope& scope,
                   SceneObject& object, Component* component)
{
	const size_t dot = name.find('.');
	const std::string_view class_name = dot == name.npos ? std::string_view() : name.substr(0, dot);
	const std::string_view field_name = dot == name.npos ? name : name.substr(dot + 1);
	for (const Scope* s = &scope; s; s = s->outer) {
		for (const FieldOwner* owner : s->owners) {
			if (!class_name.empty() && !owner->is_a(class_name)) continue;
			const Field field = owner->find(field_name);
			if (!refers(field)) continue;
			// An element never fills its own field with itself.
			Living* const target = target_of(type_of_entries(field), object, component);
			if (!target || target != owner->component) return fill(field, target, name, attribute, scope);
		}
		if (s->has_missing_class && (s != &scope || component)) return;
	}
	if (!scope.has_missing_class && !scope.is_for_others())
		report_mistake(attribute.place_of(name), "no class around has a field " + in_quotes(name));
}

void Builder::fill(Field field, Living* target, std::string_view name, const GivenAttribute& attribute,
                   const Scope& scope)
{
	const std::string_view class_name = type_of_entries(field).class_name;
	if (!target) {
		if (!scope.has_missing_class)
			report_mistake(attribute.place_of(name),
			               in_quotes(name) + " should be a " + std::string(class_name));
	} else if (field.type->kind == FieldType::List) {
		field.append().as<AnyRef>() = target;
	} else if (field.as<AnyRef>()) {
		report_mistake(attribute.place_of(name), in_quotes(name) + " is filled already");
	} else {
		field.as<AnyRef>() = target;
	}
}

// ---- Actions ------------------------------------------------------------------------------

// "on_click play_sound(UI Tap)"
void Builder::add_calls(const GivenAttribute& attribute, const Scope& scope, CallbackList& list)
{
	std::string_view rest = attribute.value;
	while ((rest = rest.substr(std::min(rest.find_first_not_of(" \t\n"), rest.size()))) != "") {
		const size_t end = std::min(rest.find_first_of(" \t\n("), rest.size());
		const std::string_view action = rest.substr(0, end);
		std::string_view argument;
		rest.remove_prefix(end);
		if (rest.starts_with('(')) {
			const size_t close = rest.find(')');
			if (close == rest.npos)
				return report_mistake(attribute.place_of(attribute.value),
				                      "a ) is missing in " + in_quotes(attribute.value));
			argument = rest.substr(1, close - 1);
			rest.remove_prefix(close + 1);
		}
		add_call(action, argument, attribute, scope, list);
	}
}

// "Class.action" skips the nearer classes that have an action of the same name.
void Builder::add_call(std::string_view name, std::string_view argument, const GivenAttribute& attribute,
                       const Scope& scope, CallbackList& list)
{
	const size_t dot = name.find('.');
	const std::string_view class_name = dot == name.npos ? std::string_view() : name.substr(0, dot);
	if (dot != name.npos) name.remove_prefix(dot + 1);
	for (const Scope* s = &scope; s; s = s->outer) {
		for (const FieldOwner* owner : s->owners) {
			if (!class_name.empty() && !owner->is_a(class_name)) continue;
			const Action* const action = owner->component ? owner->component->find_action(name) : nullptr;
			if (!action) continue;
			ActionArgument read;
			if (!action->read(argument, read))
				report_mistake(attribute.place_of(name),
				               in_quotes(name) + " cannot take " + in_quotes(argument));
			else
				list.add(owner->component, std::string(name), std::string(argument));
			return;
		}
		if (s->has_missing_class) return;
	}
	if (!scope.is_for_others())
		report_mistake(attribute.place_of(name), "no class around has an action " + in_quotes(name));
}

} // namespace engine
