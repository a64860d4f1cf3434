// The attributes of an element that is being built.
#pragma once

#include "engine/content/builder.h"

namespace engine {

class ElementAttributes final : public Attributes {
public:
	ElementAttributes(Builder& builder, const Node& node, const Frame& frame, const Scope& around,
	                  std::vector<GivenAttribute> given);

	bool has(std::string_view name) const override;
	std::optional<std::string> take(std::string_view name) override;
	const std::string& name() const override { return m_name; }
	void report(const std::string& message) const override { report_mistake(m_place, message); }
	void calls(std::string_view name, CallbackList& list) override;
	void each(std::string_view element, const std::function<void(Attributes&)>& read) override;
	void bind(Component& component) override { m_bound.push_back(&component); }
	void later(std::function<void()> work) override;
	SceneObject* named(std::string_view name) override;

	GivenAttribute* find(std::string_view name); // null if the attribute is missing or already taken
	std::vector<GivenAttribute>& all() { return m_given; }
	// True if each() has consumed the child elements of that name.
	bool has_read(std::string_view element) const;
	const std::vector<Component*>& bound() const { return m_bound; }
	void set_name(std::string name) { m_name = std::move(name); }
	void set_object(SceneObject& object) { m_object = &object; }

	// Valid only while the element is being built, not in work deferred with later().
	const Node& node() const { return m_node; }
	const Frame& frame() const { return m_frame; }

private:
	Builder& m_builder;
	const Node& m_node;
	const Frame& m_frame;
	const Scope& m_around;
	SceneObject* m_object; // where name lookups start
	std::vector<GivenAttribute> m_given;
	std::vector<std::string_view> m_read_elements;
	std::vector<Component*> m_bound;
	std::string m_name;
	ContentPlace m_place;
};

} // namespace engine
