#include "engine/content/builder.h"

#include "engine/content/element_attributes.h"
#include "engine/content/element_kinds.h"
#include "engine/content/templates.h"
#include "engine/content/value_text.h"
#include "engine/objects/callback_list.h"
#include "engine/objects/scene_object.h"

#include <algorithm>
#include <ranges>

namespace engine {

// ---- Who has fields ---------------------------------------------------------------

Record& FieldOwner::embedded_record() const
{
	const Field field_around = around->find(field);
	const Field entry = field_around.type->kind == FieldType::List ? field_around[index] : field_around;
	return entry.type->record(entry.data);
}

Field FieldOwner::find(std::string_view name) const
{
	if (component) return find_field(*component, name);
	return find_field(record ? *record : embedded_record(), name);
}

bool FieldOwner::is_a(std::string_view class_name) const
{
	if (component) return component->is_a(class_name);
	return (record ? *record : embedded_record()).is_a(class_name);
}

bool Scope::is_for_others() const
{
	const Scope* outermost = this;
	while (outermost->outer && outermost->outer->outer) outermost = outermost->outer;
	return !outermost->has_class;
}

// ---- Files and elements -----------------------------------------------------------

Builder::Builder() = default;
Builder::~Builder() = default;

SceneObject* Builder::build(const Document& document, const Node& definition, std::string_view name,
                            SceneObject& into)
{
	m_root_name = name;
	build_file(document, definition, {nullptr, &into});
	return m_root;
}

std::shared_ptr<Record> Builder::build_record(const Document& document)
{
	build_file(document, document.root, {nullptr, nullptr});
	return m_record;
}

void Builder::build_file(const Document& document, const Node& definition, const Scope& scope)
{
	static const Node NOTHING_INSIDE;
	const Frame frame{&document};
	call(document, definition, NOTHING_INSIDE, frame, scope, {});
	for (size_t i = 0; i < m_later.size(); ++i) m_later[i]();
}

// The root element of a template.
static const Node* root_of(const Document& document, const Node& definition)
{
	if (definition.name != "template" && definition.name != "part") return &definition;
	const Node* root = nullptr;
	for (const Node& child : definition.children) {
		if (child.name == "part" && definition.name == "template") continue;
		if (root) report_mistake(document.at(child.line), "a template is one element, and this is a second");
		if (!root) root = &child;
	}
	if (!root) report_mistake(document.at(definition.line), "the template is empty");
	return root;
}

// Returns true if the template has a <content/> for the children of a call. One inside a <part> belongs to
// that part.
static bool takes_children(const Node& definition)
{
	return std::ranges::any_of(definition.children, [](const Node& node) {
		return node.name == "content" || (node.name != "part" && takes_children(node));
	});
}

void Builder::call(const Document& document, const Node& definition, const Node& node, const Frame& frame,
                   const Scope& scope, Given given)
{
	if (definition.name.empty()) return; // the file could not be read, which has been reported
	if (frame.is_within(definition))
		return report_mistake(frame.document->at(node.line),
		                      in_quotes(node.name) + " calls itself without end");
	if (!node.children.empty() && !takes_children(definition))
		report_mistake(frame.document->at(node.children.front().line),
		               in_quotes(node.name) + " takes no children: its template has no <content/>");

	Frame inner{&document, &definition, nullptr, &node, &frame};
	if (definition.name == "part")
		for (inner.outer = &frame; inner.outer->outer;) inner.outer = inner.outer->outer; // the file's frame
	if (definition.name == "template" || definition.name == "part")
		for (const Node::Attribute& parameter : definition.attributes) {
			if (definition.name == "part" && parameter.name == "name") continue;
			const auto at = std::ranges::find(given, parameter.name, &GivenAttribute::name);
			if (at == given.end()) {
				inner.parameters.push_back({parameter.name, inner.value_of(parameter)});
			} else {
				inner.parameters.push_back({parameter.name, at->value, at->place_of(at->value)});
				given.erase(at);
			}
		}
	if (const Node* const root = root_of(document, definition))
		inner.each_time(*root, [&](const Node& n, const Frame& f) { build_element(n, f, scope, given); });
}

void Builder::build_element(const Node& node, const Frame& frame, const Scope& scope, const Given& from_call)
{
	if (node.name.empty())
		return report_mistake(frame.document->at(node.line),
		                      "text stands in attributes, not between elements");

	ElementAttributes& attributes = add_attributes(node, frame, scope, from_call);
	if (const Node* const part = frame.document->part(node.name))
		return call(*frame.document, *part, node, frame, scope, std::move(attributes.all()));
	if (node.name == "record") return make_record(attributes, within_root(scope));
	const ElementKind* const kind = element_registry().find(node.name);
	if (kind && kind->make_within) return make_within(*kind, attributes, within_root(scope));
	if (kind || node.name == "box") return make_object(kind, attributes, scope);
	if (const Document* const document = Document::find_template(node.name))
		return call(*document, document->root, node, frame, scope, std::move(attributes.all()));
	report_mistake(frame.document->at(node.line), "there is no element or template " + in_quotes(node.name));
}

void Builder::build_children(const ElementAttributes& attributes, const Scope& scope)
{
	attributes.frame().each_child(attributes.node(), [&](const Node& node, const Frame& frame) {
		if (!attributes.has_read(node.name)) build_element(node, frame, scope, {});
	});
}

// A call's attributes override the element's own, except that fields and classes are added.
ElementAttributes& Builder::add_attributes(const Node& node, const Frame& frame, const Scope& scope,
                                           const Given& from_call)
{
	const auto adds = [](std::string_view name) { return name == "field" || name == "class"; };
	const auto is_given = [](const Given& all, std::string_view name) {
		return std::ranges::find(all, name, &GivenAttribute::name) != all.end();
	};
	const auto is_replaced = [&](std::string_view name) { // `size` also replaces `width` and `height`
		return is_given(from_call, name) ||
		       ((name == "width" || name == "height") && is_given(from_call, "size"));
	};
	Given given;
	given.reserve(node.attributes.size() + from_call.size());
	for (const Node::Attribute& attribute : node.attributes) {
		if (attribute.name == "if" || attribute.name == "unless" || attribute.name == "repeat") continue;
		if (frame.is_left_empty(attribute)) continue;
		const ContentPlace place = frame.document->at(attribute.line);
		if (is_given(given, attribute.name))
			report_mistake(place, in_quotes(attribute.name) + " stands there twice");
		else if (adds(attribute.name) || !is_replaced(attribute.name))
			given.push_back({attribute.name, frame.value_of(attribute), place, attribute.value,
			                 frame.source_of(attribute)});
	}
	given.insert(given.end(), from_call.begin(), from_call.end());
	return m_attributes.emplace_back(*this, node, frame, scope, std::move(given));
}

// ---- What elements make -----------------------------------------------------------

// The name that references use: the `name` attribute, else the first field that the element fills.
static std::string take_name(ElementAttributes& attributes)
{
	if (const auto name = attributes.take("name")) return *name;
	for (const GivenAttribute& attribute : attributes.all() | std::views::reverse) // the call's fields first
		if (attribute.name == "field")
			if (const auto fields = split_words(attribute.value); !fields.empty())
				return std::string(fields[0].substr(fields[0].rfind('.') + 1));
	return {};
}

static void set_pose(SceneObject& object, ElementAttributes& attributes)
{
	if (attributes.has("position")) object.set_position(attributes.triple("position"));
	if (attributes.has("rotation")) object.set_euler(attributes.triple("rotation"));
	if (const auto scale = attributes.take("scale")) {
		const std::vector<float> numbers = read_numbers(*scale, 3);
		if (numbers.size() == 1)
			object.set_scale(numbers[0]);
		else if (numbers.size() == 3)
			object.set_scale({numbers[0], numbers[1], numbers[2]});
		else
			attributes.report("scale=" + in_quotes(*scale) + " should be one number or three");
	}
}

// A fragment file may hold just a tween or a record. Built on its own, it gets an object to hold that.
Scope Builder::within_root(const Scope& scope)
{
	if (scope.outer || !scope.object) return scope;
	if (!m_root) m_root = &scope.object->add_child(m_root_name, false);
	return {&scope, m_root};
}

// Returns true if the element fills fields, but none that belong to a class of its own.
static bool fills_only_others(ElementAttributes& attributes, const Scope& scope)
{
	bool fills = false;
	for (const GivenAttribute& attribute : attributes.all()) {
		if (attribute.name != "field") continue;
		fills = true;
		for (const std::string_view field : split_words(attribute.value))
			for (const FieldOwner* owner : scope.owners)
				if (owner->find(field).type) return false;
	}
	return fills;
}

void Builder::make_object(const ElementKind* kind, ElementAttributes& attributes, const Scope& scope)
{
	if (!scope.object) return attributes.report("a data file holds records, no objects");
	const std::string name = take_name(attributes);
	attributes.set_name(name);
	const bool is_active = attributes.truth("active", true);
	SceneObject& object =
	    scope.outer ? scope.object->add_child(name, is_active) : scope.object->add_child(m_root_name, false);
	if (!m_root) m_root = &object;
	if (!name.empty()) m_names.push_back({name, &object, nullptr});
	attributes.set_object(object);

	if (kind) kind->make(object, attributes);
	for (const auto take : element_registry().common_attributes) take(object, attributes);
	set_pose(object, attributes);
	Scope inner{&scope, &object};
	add_classes(attributes, inner);
	if (object.name.empty())
		object.name =
		    inner.owners.empty() ? attributes.node().name : inner.owners[0]->component->class_name();
	for (Component* component : attributes.bound())
		inner.owners.push_back(&m_owners.emplace_back(FieldOwner{component}));
	set_rest(attributes, inner);
	if (!scope.outer && fills_only_others(attributes, inner)) inner.has_class = false;
	for (const GivenAttribute& attribute : attributes.all())
		if (attribute.name == "field") bind(attribute, inner, object, nullptr);
	build_children(attributes, inner);
}

void Builder::add_classes(ElementAttributes& attributes, Scope& scope)
{
	const bool is_enabled = attributes.truth("enabled", true);
	scope.has_class = attributes.has("class");
	for (GivenAttribute& attribute : attributes.all()) {
		if (attribute.name != "class") continue;
		attribute.is_taken = true;
		for (const std::string_view name : split_words(attribute.value)) {
			Component* const component = scope.object->add(name);
			if (component) {
				scope.owners.push_back(&m_owners.emplace_back(FieldOwner{component}));
				if (!is_enabled) component->set_enabled(false);
				continue;
			}
			scope.has_missing_class = true;
			report_mistake(attribute.place_of(name), "there is no class " + in_quotes(name));
		}
	}
}

void Builder::make_within(const ElementKind& kind, ElementAttributes& attributes, const Scope& scope)
{
	if (!scope.object) return attributes.report("a data file holds records, no objects");
	const std::string name = take_name(attributes);
	attributes.set_name(name);
	Component* const component = kind.make_within(*scope.object, attributes);
	if (!component) return report_rest(attributes);

	if (!name.empty()) m_names.push_back({name, scope.object, component});
	const Scope inner{&scope, scope.object, {&m_owners.emplace_back(FieldOwner{component})}};
	set_rest(attributes, inner);
	for (const GivenAttribute& attribute : attributes.all())
		if (attribute.name == "field") bind(attribute, scope, *scope.object, component);
	attributes.frame().each_child(attributes.node(), [&](const Node& node, const Frame& frame) {
		if (!attributes.has_read(node.name))
			report_mistake(frame.document->at(node.line),
			               in_quotes(node.name) + " has no place in " + in_quotes(attributes.node().name));
	});
}

void Builder::make_record(ElementAttributes& attributes, const Scope& scope)
{
	const FieldOwner* const record = add_record(attributes, scope);
	Scope inner{&scope, scope.object, {}, true};
	if (record)
		inner.owners.push_back(record);
	else
		inner.has_missing_class = true;
	set_rest(attributes, inner);
	build_children(attributes, inner);
}

static bool holds_records(const Field& field)
{
	if (!field.type) return false;
	const FieldType& type = field.type->kind == FieldType::List ? *field.type->element : *field.type;
	return type.kind == FieldType::RecordValue || type.kind == FieldType::RecordOf;
}

// Returns null if the record's class or field is missing.
const FieldOwner* Builder::add_record(ElementAttributes& attributes, const Scope& scope)
{
	if (!scope.outer && !scope.object) { // a whole data file
		const std::string name = attributes.text("class");
		const ClassEntry* const entry = ClassRegistry::find(name);
		if (entry && entry->make)
			return &m_owners.emplace_back(FieldOwner{nullptr, m_record = entry->make()});
		attributes.report("there is no class of records " + in_quotes(name));
		return nullptr;
	}
	const std::string name = attributes.text("field");
	for (const Scope* s = &scope; s; s = s->outer) {
		for (const FieldOwner* owner : s->owners)
			if (holds_records(owner->find(name))) return fill_record(*owner, name, attributes);
		if (s->has_missing_class) return nullptr;
	}
	if (!scope.is_for_others())
		attributes.report("no class around has a field for records " + in_quotes(name));
	return nullptr;
}

const FieldOwner* Builder::fill_record(const FieldOwner& owner, std::string_view field_name,
                                       ElementAttributes& attributes)
{
	const Field field = owner.find(field_name);
	const bool is_list = field.type->kind == FieldType::List;
	const FieldType& type = is_list ? *field.type->element : *field.type;
	const std::string name = attributes.text("class", std::string(type.class_name));
	if (type.kind == FieldType::RecordValue) {
		if (name != type.class_name)
			attributes.report(in_quotes(field_name) + " holds records of " + in_quotes(type.class_name) +
			                  " alone");
		const size_t index = is_list ? field.size() : 0;
		if (is_list) field.append();
		return &m_owners.emplace_back(FieldOwner{nullptr, nullptr, &owner, std::string(field_name), index});
	}
	const ClassEntry* const entry = ClassRegistry::find(name);
	if (!entry || !entry->make) {
		attributes.report("there is no class of records " + in_quotes(name));
		return nullptr;
	}
	const std::shared_ptr<Record> record = entry->make();
	const Field place = is_list ? field.append() : field;
	if (place.type->put_record(place.data, record))
		return &m_owners.emplace_back(FieldOwner{nullptr, record});
	if (is_list) field.type->resize(field.data, field.size() - 1);
	attributes.report(name + " is no " + std::string(type.class_name));
	return nullptr;
}

} // namespace engine
