// Builds the objects and records of one content file and resolves the references between them.
#pragma once

#include "engine/content/element.h"
#include "engine/content/frame.h"
#include "engine/core/function.h"
#include "engine/objects/field.h"

#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class ElementAttributes;

// A component or record whose fields are being set. A record held by value in another owner's field is looked
// up on every access, because its list may reallocate.
struct FieldOwner {
	Component* component = nullptr;
	std::shared_ptr<Record> record{};
	const FieldOwner* around = nullptr;
	std::string field{};
	size_t index = 0;

	Field find(std::string_view name) const;
	bool is_a(std::string_view class_name) const;

private:
	Record& embedded_record() const;
};

// The field owners that an element can bind to: its own classes, then those of the enclosing elements.
struct Scope {
	const Scope* outer;
	SceneObject* object; // parent for child elements; null in a data file
	std::vector<const FieldOwner*> owners{};
	// The file gives the element a class; for the root element, a class that needs no enclosing owner.
	bool has_class = false;
	// A class name was misspelt and reported, so its fields and actions are not reported too.
	bool has_missing_class = false;

	// True if the file is a fragment for other templates: its root element has no class, or fills a field.
	// Missing fields and actions cannot be checked when such a file is built on its own.
	bool is_for_others() const;
};

// An attribute after parameter substitution, with the place where it was written (the element or a template
// call).
struct GivenAttribute {
	std::string_view name;
	std::string value;
	ContentPlace place;
	std::string_view written{}; // the value before substitution
	ContentPlace source{};      // the template call that supplied a parameter
	bool is_taken = false;

	// Returns the file and line to report for an error in this part of the value.
	ContentPlace place_of(std::string_view part) const
	{
		return source.line && written.find(part) == written.npos ? source : place;
	}
};

class Builder {
public:
	Builder();
	~Builder();
	// The returned object is inactive.
	SceneObject* build(const Document& document, const Node& definition, std::string_view name,
	                   SceneObject& into);
	std::shared_ptr<Record> build_record(const Document& document);

private:
	friend class ElementAttributes;
	using Given = std::vector<GivenAttribute>;
	// A named element: an object, or the component of an element that creates no object.
	struct Name {
		std::string text;
		SceneObject* object;
		Component* component;
	};

	void build_file(const Document& document, const Node& definition, const Scope& scope);
	void build_element(const Node& node, const Frame& frame, const Scope& scope, const Given& from_call);
	void build_children(const ElementAttributes& attributes, const Scope& scope);
	void call(const Document& document, const Node& definition, const Node& node, const Frame& frame,
	          const Scope& scope, Given given);

	Scope within_root(const Scope& scope);
	void make_object(const ElementKind* kind, ElementAttributes& attributes, const Scope& scope);
	void make_within(const ElementKind& kind, ElementAttributes& attributes, const Scope& scope);
	void make_record(ElementAttributes& attributes, const Scope& scope);
	const FieldOwner* add_record(ElementAttributes& attributes, const Scope& scope);
	const FieldOwner* fill_record(const FieldOwner& owner, std::string_view field_name,
	                              ElementAttributes& attributes);
	void add_classes(ElementAttributes& attributes, Scope& scope);

	ElementAttributes& add_attributes(const Node& node, const Frame& frame, const Scope& scope,
	                                  const Given& from_call);
	void set_rest(ElementAttributes& attributes, const Scope& scope);
	void report_rest(ElementAttributes& attributes);
	bool set_moment(const GivenAttribute& attribute, const Scope& scope);
	bool set_field(const GivenAttribute& attribute, const Scope& scope);
	void set_records(Field field, const GivenAttribute& attribute);
	void refer(Field field, const GivenAttribute& attribute, SceneObject* from);
	void bind(const GivenAttribute& fields, const Scope& scope, SceneObject& object, Component* component);
	void bind(std::string_view field, const GivenAttribute& attribute, const Scope& scope,
	          SceneObject& object, Component* component);
	void fill(Field field, Living* target, std::string_view name, const GivenAttribute& attribute,
	          const Scope& scope);
	void add_calls(const GivenAttribute& attribute, const Scope& scope, CallbackList& list);
	void add_call(std::string_view action, std::string_view argument, const GivenAttribute& attribute,
	              const Scope& scope, CallbackList& list);
	// Returns the first match of the right type, searching inside `from` and then inside each ancestor in
	// turn.
	const Name* find_name(std::string_view name, SceneObject* from, const FieldType& type) const;

	std::string m_root_name;
	SceneObject* m_root = nullptr;
	std::shared_ptr<Record> m_record;
	std::deque<FieldOwner> m_owners;
	std::deque<ElementAttributes> m_attributes; // kept alive for the deferred work in m_later
	std::vector<Name> m_names;
	std::vector<std::function<void()>> m_later;
};

} // namespace engine
