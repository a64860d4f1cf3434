#include "engine/content/frame.h"

#include "engine/values/number_text.h"

#include <cctype>

namespace engine {

const Frame::Parameter* Frame::find(std::string_view name) const
{
	for (const Parameter& parameter : parameters)
		if (parameter.name == name) return &parameter;
	return outer ? outer->find(name) : nullptr;
}

// Numbered placeholders, "{0} of {1}", belong to texts and are not parameters.
std::string Frame::value_of(const Node::Attribute& attribute) const
{
	std::string result;
	std::string_view rest = attribute.value;
	for (size_t open; attribute.has_places && (open = rest.find('{')) != rest.npos;) {
		const size_t close = rest.find('}', open);
		if (close == rest.npos) break;
		const std::string_view name = rest.substr(open + 1, close - open - 1);
		result += rest.substr(0, open);
		if (const Parameter* const parameter = find(name))
			result += parameter->value;
		else if (name.empty() || !std::isalpha(static_cast<unsigned char>(name[0])))
			result += rest.substr(open, close + 1 - open);
		else
			report_mistake(document->at(attribute.line),
			               "{" + std::string(name) + "}: there is no such parameter");
		rest.remove_prefix(close + 1);
	}
	return result += rest;
}

bool Frame::is_left_empty(const Node::Attribute& attribute) const
{
	const std::string_view value = attribute.value;
	if (!attribute.has_places || !value.starts_with('{') || value.find('}') != value.size() - 1) return false;
	const Parameter* const parameter = find(value.substr(1, value.size() - 2));
	return parameter && parameter->value.empty();
}

ContentPlace Frame::source_of(const Node::Attribute& attribute) const
{
	const std::string_view text = attribute.value;
	for (size_t open = 0; attribute.has_places && (open = text.find('{', open)) != text.npos; ++open)
		if (const size_t close = text.find('}', open); close != text.npos)
			if (const Parameter* const parameter = find(text.substr(open + 1, close - open - 1)))
				if (parameter->place.line) return parameter->place;
	return {};
}

bool Frame::is_within(const Node& other_definition) const
{
	return definition == &other_definition || (caller && caller->is_within(other_definition));
}

int Frame::count_of(const Node::Attribute& repeat) const
{
	const std::string text = value_of(repeat);
	const std::optional<int32_t> count = parse_int(text);
	if (!count) report_mistake(document->at(repeat.line), "repeat=\"" + text + "\" should be a whole number");
	return count.value_or(1);
}

bool Frame::is_wanted(const Node& node) const
{
	const auto holds = [this](const Node::Attribute& condition) {
		const std::string value = value_of(condition);
		return !value.empty() && value != "false";
	};
	const Node::Attribute* const condition = node.find("if");
	const Node::Attribute* const exception = node.find("unless");
	return (!condition || holds(*condition)) && !(exception && holds(*exception));
}

} // namespace engine
