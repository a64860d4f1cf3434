#include "engine/content/templates.h"

#include "engine/content/builder.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/main_thread.h"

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
