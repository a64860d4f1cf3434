// One use of a template: the values of its parameters, and what stands inside the call.
#pragma once

#include "engine/content/document.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Frames lie on the stack while a template is being built.
struct Frame {
	struct Parameter {
		std::string_view name;
		std::string value;
		ContentPlace place{}; // in the call; none for a default
	};

	const Document* document;
	const Node* definition = nullptr; // the <template> or <part>
	const Frame* outer = nullptr;     // whose parameters can be read here as well
	const Node* call = nullptr;       // the element that stands for the template: <content/> is what is in it
	const Frame* caller = nullptr;    // where that element stands
	std::vector<Parameter> parameters = {};

	const Parameter* find(std::string_view name) const;
	// The attribute with its parameters put in. An unknown one is reported.
	std::string value_of(const Node::Attribute& attribute) const;
	ContentPlace source_of(const Node::Attribute& attribute) const; // the call that gave a parameter of it
	bool is_left_empty(const Node::Attribute& attribute) const; // nothing but one parameter, which is empty
	bool is_within(const Node& other_definition) const;         // a template that calls itself has no end

	// Visits the elements inside one, each as often as its `repeat` and `if` say, with those of the call in
	// place of <content/>.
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
