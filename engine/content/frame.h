// One expansion of a template: its parameter values and the calling element.
#pragma once

#include "engine/content/document.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Frames live on the stack while a template is being built.
struct Frame {
	struct Parameter {
		std::string_view name;
		std::string value;
		ContentPlace place{}; // where the call sets it; empty for a default value
	};

	const Document* document;
	const Node* definition = nullptr; // the <template> or <part>
	const Frame* outer = nullptr;     // enclosing frame, whose parameters are also visible
	const Node* call = nullptr;       // the calling element; its children replace <content/>
	const Frame* caller = nullptr;    // the frame that contains the calling element
	std::vector<Parameter> parameters = {};

	const Parameter* find(std::string_view name) const;
	// Returns the attribute's value with parameters substituted. Reports unknown parameters.
	std::string value_of(const Node::Attribute& attribute) const;
	// The place of the call that supplied one of the attribute's parameters.
	ContentPlace source_of(const Node::Attribute& attribute) const;
	// True if the value is a single parameter and that is empty.
	bool is_left_empty(const Node::Attribute& attribute) const;
	// True if that template is already being expanded; detects recursion.
	bool is_within(const Node& other_definition) const;

	// Visits the child elements, applying their `repeat` and `if` attributes and replacing <content/> with
	// the children of the calling element.
	template<class F> void each_child(const Node& node, F&& visit) const;
	template<class F> void each_time(const Node& node, F&& visit) const;

private:
	int count_of(const Node::Attribute& repeat) const;
	bool is_wanted(const Node& node) const;
};

template<class F> void Frame::each_time(const Node& node, F&& visit) const
{
	const Node::Attribute* const repeat = node.find("repeat");
	if (!repeat) {
		if (is_wanted(node)) visit(node, *this);
		return;
	}
	const int count = count_of(*repeat);
	Frame one{document, definition, this, call, caller};
	for (int i = 0; i < count; ++i) {
		one.parameters = {{"i", std::to_string(i)}, {"n", std::to_string(i + 1)}};
		if (one.is_wanted(node)) visit(node, one);
	}
}

template<class F> void Frame::each_child(const Node& node, F&& visit) const
{
	for (const Node& child : node.children) {
		if (child.name != "content")
			each_time(child, visit);
		else if (call)
			caller->each_child(*call, visit);
	}
}

} // namespace engine
