#include "engine/content/templates.h"

#include "engine/content/builder.h"
#include "engine/content/element_kinds.h"
#include "engine/content/value_text.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/main_thread.h"

#include <algorithm>
#include <map>

namespace engine {

static std::string_view file_of(std::string_view name) { return name.substr(0, name.find('#')); }

// Returns the element that the name stands for: a file's root or one of its parts. Null if there is none.
static const Node* find_definition(const Document* document, std::string_view name)
{
	if (!document) return nullptr;
	const size_t mark = name.find('#');
	return mark == name.npos ? &document->root : document->part(name.substr(mark + 1));
}

SceneObject& Templates::instantiate(std::string_view name, SceneObject& into)
{
	const std::string_view stem = name.substr(name.find_last_of("/#") + 1);
	const Document* const document = Document::find_template(file_of(name));
	const Node* const definition = find_definition(document, name);
	if (!definition) log_error("There is no template " + std::string(name) + ".");
	SceneObject* const made = definition ? Builder().build(*document, *definition, stem, into) : nullptr;
	return made ? *made : into.add_child(std::string(stem), false);
}

bool Templates::exists(std::string_view name)
{
	if (file_of(name) == name) return !Document::template_path(name).empty();
	return find_definition(Document::find_template(file_of(name)), name);
}

// Returns true if Builder knows what an element of that name stands for in the file.
static bool is_known_element(const Document& file, std::string_view name)
{
	constexpr std::string_view WORDS[] = {"box", "content", "part", "record", "template"};
	return std::ranges::count(WORDS, name) || element_registry().find(name) || file.part(name) ||
	       Document::find_template(name);
}

// Templates::find_missing() for an element and all inside it.
static std::string find_missing(const Document& file, const Node& node)
{
	const auto describe = [&](std::string_view name) {
		return file.path + ":" + std::to_string(node.line) + ": there is no " + std::string(name);
	};
	if (node.name.empty()) return {}; // stray text
	if (!is_known_element(file, node.name)) return describe(node.name);
	const Node::Attribute* const classes = node.find("class");
	if (classes && !classes->has_places)
		for (const std::string_view name : split_words(classes->value))
			if (!ClassRegistry::find(name)) return describe(name);
	const ElementKind* const kind = element_registry().find(node.name);
	if (kind && kind->make_within) return {}; // Its children are its own data, such as a clip's tracks.
	for (const Node& child : node.children)
		if (std::string missing = find_missing(file, child); !missing.empty()) return missing;
	return {};
}

std::string Templates::find_missing(const std::string& path)
{
	const bool is_template = exists(path.substr(0, path.rfind('.')));
	const Document* const file = is_template || path.starts_with("data/") ? Document::load(path) : nullptr;
	return file ? engine::find_missing(*file, file->root) : std::string();
}

void Templates::load_async(std::string_view name, std::function<void()> done)
{
	const std::string path = Document::template_path(file_of(name));
	path.empty() ? call_on_main_thread(std::move(done)) : Document::load_async(path, std::move(done));
}

void Templates::change_scene(const std::string& name)
{
	Loop::current().change_scene(name,
	                             [name](SceneObject& root) { instantiate(name, root).set_active(true); });
}

std::shared_ptr<Record> load_record(const std::string& path)
{
	static auto& records = *new std::map<std::string, std::shared_ptr<Record>>;
	const auto [at, is_new] = records.try_emplace(path); // inserted first, in case the file refers to itself
	if (!is_new) return at->second;
	const Document* const document = Document::load(path + ".xml");
	if (document) at->second = Builder().build_record(*document);
	return at->second;
}

} // namespace engine
