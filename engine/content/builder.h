// Makes the objects and records of one content file and ties them together.
#pragma once

#include "engine/content/element.h"
#include "engine/content/frame.h"
#include "engine/core/field.h"
#include "engine/core/function.h"

#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class ElementAttributes;

// What has fields to fill: a component or a record. A record that stands by value in a field of another owner
// is found anew each time, for its list may move it.
struct FieldOwner {
	Component* component = nullptr;
	std::shared_ptr<Record> record{};
	const FieldOwner* around = nullptr;
	std::string field{};
	size_t index = 0;

	Field find(std::string_view name) const;
	bool is_a(std::string_view class_name) const;

private:
	Record& standing_inside() const;
};

// The classes that an element may bind to: its own, then those around it.
struct Scope {
	const Scope* outer;
	SceneObject* object; // into which children go; none in a data file
	std::vector<const FieldOwner*> owners{};
	bool has_class = false; // given by the file; of the outermost element: one that needs none around it
	bool has_missing_class = false; // planned or misspelt: what may belong to it is not reported

	// A file whose outermost element has no class, or fills a field, belongs to whoever uses it. Opened by
	// itself it cannot tell which fields and actions are missing.
	bool is_for_others() const;
};

// An attribute with its parameters put in, and where it was written: in the element or in a call.
struct GivenAttribute {
	std::string_view name;
	std::string value;
	ContentPlace place;
	std::string_view written{}; // the value before parameters were put in
	ContentPlace source{};      // the call that gave one of them
	bool is_taken = false;

	// Where to mend a part of the value.
	ContentPlace place_of(std::string_view part) const
	{
		return source.line && written.find(part) == written.npos ? source : place;
	}
};

class Builder {
public:
	Builder();
	~Builder();
	SceneObject* build(const Document& document, std::string_view name, SceneObject& into); // inactive
	std::shared_ptr<Record> build_record(const Document& document);

private:
	friend class ElementAttributes;
	using Given = std::vector<GivenAttribute>;
	// What can be referred to by name: an object, or the component of an element without one.
	struct Name {
		std::string text;
		SceneObject* object;
		Component* component;
	};

	void build_file(const Document& document, const Scope& scope);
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
	// The first that fits the type: inside `from`, then further and further out.
	const Name* find_name(std::string_view name, SceneObject* from, const FieldType& type) const;

	std::string m_root_name;
	SceneObject* m_root = nullptr;
	std::shared_ptr<Record> m_record;
	std::deque<FieldOwner> m_owners;
	std::deque<ElementAttributes> m_attributes; // later work may still ask them
	std::vector<Name> m_names;
	std::vector<std::function<void()>> m_later;
};

} // namespace engine
