#include "app/content_check.h"

#include "engine/content/document.h"
#include "engine/content/resources.h"
#include "engine/content/templates.h"
#include "engine/content/value_text.h"
#include "engine/objects/class.h"

#include <cctype>

namespace game {

using engine::Document;
using engine::Node;

// What the program loads by name and cannot do without. The managers follow from the main scene.
static constexpr const char* NEEDED_FILES[] = {"data/AppInfo.xml", "data/FrameworkSettings.xml",
                                               "data/GameSettings.xml", "scenes/Loading.xml",
                                               "scenes/Main.xml"};

// Returns the first class or template that is named by the element, or by one inside it, but does not exist.
// Of the templates it checks those of a class: only their names start with a capital.
static std::string find_missing(const Document& file, const Node& node)
{
	const auto describe = [&](std::string_view name) {
		return file.path + ":" + std::to_string(node.line) + ": there is no " + std::string(name);
	};
	const bool is_template = !node.name.empty() && std::isupper(node.name[0]) && !file.part(node.name);
	if (is_template && !engine::Templates::exists(node.name)) return describe(node.name);
	const Node::Attribute* const classes = node.find("class");
	if (classes && !classes->has_places)
		for (const std::string_view name : engine::split_words(classes->value))
			if (!engine::ClassRegistry::find(name)) return describe(name);
	for (const Node& child : node.children)
		if (std::string missing = find_missing(file, child); !missing.empty()) return missing;
	return {};
}

std::string ContentCheck::find_damage()
{
	std::vector<std::string> paths = engine::content_files("", ".xml");
	paths.insert(paths.end(), std::begin(NEEDED_FILES), std::end(NEEDED_FILES));
	for (const std::string& path : paths)
		if (!Document::load(path)) return path + ": the file cannot be opened";
	if (!engine::content_mistakes().empty()) return engine::content_mistakes().front();
	for (const std::string& path : paths) {
		const Document& file = *Document::load(path);
		if (std::string missing = find_missing(file, file.root); !missing.empty()) return missing;
	}
	return {};
}

} // namespace game
