#include "engine/content/element_attributes.h"

#include <algorithm>

namespace engine {

ElementAttributes::ElementAttributes(Builder& builder, const Node& node, const Frame& frame,
                                     const Scope& around, std::vector<GivenAttribute> given)
    : m_builder(builder),
      m_node(node),
      m_frame(frame),
      m_around(around),
      m_object(around.object),
      m_given(std::move(given)),
      m_place(frame.document->at(node.line))
{}

GivenAttribute* ElementAttributes::find(std::string_view name)
{
	for (GivenAttribute& attribute : m_given)
		if (!attribute.is_taken && attribute.name == name) return &attribute;
	return nullptr;
}

bool ElementAttributes::has(std::string_view name) const
{
	return const_cast<ElementAttributes*>(this)->find(name) != nullptr;
}

std::optional<std::string> ElementAttributes::take(std::string_view name)
{
	GivenAttribute* const attribute = find(name);
	if (!attribute) return std::nullopt;
	attribute->is_taken = true;
	m_place = attribute->place_of(attribute->value);
	return attribute->value;
}

void ElementAttributes::calls(std::string_view name, CallbackList& list)
{
	if (GivenAttribute* const attribute = find(name)) {
		attribute->is_taken = true;
		m_builder.add_calls(*attribute, m_around, list);
	}
}

void ElementAttributes::each(std::string_view element, const std::function<void(Attributes&)>& read)
{
	m_read_elements.push_back(element);
	m_frame.each_child(m_node, [&](const Node& node, const Frame& frame) {
		if (node.name != element) return;
		ElementAttributes& inner = m_builder.add_attributes(node, frame, m_around, {});
		read(inner);
		m_builder.report_rest(inner);
	});
}

bool ElementAttributes::has_read(std::string_view element) const
{
	return std::ranges::find(m_read_elements, element) != m_read_elements.end();
}

void ElementAttributes::later(std::function<void()> work) { m_builder.m_later.push_back(std::move(work)); }

SceneObject* ElementAttributes::named(std::string_view name)
{
	const Builder::Name* const found = m_builder.find_name(name, m_object, FIELD_TYPE<Ref<SceneObject>>);
	if (!found) report("there is nothing named \"" + std::string(name) + "\"");
	return found ? found->object : nullptr;
}

} // namespace engine
