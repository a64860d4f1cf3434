#include "app/content_check.h"

#include "engine/content/document.h"
#include "engine/content/resources.h"
#include "engine/content/templates.h"
#include "engine/objects/class.h"
#include "game/ui/managers/ui_template_manager.h"

namespace game {

// Files that the program loads by name and cannot do without. The main scene names those of the managers.
static constexpr const char* NEEDED_FILES[] = {"data/AppInfo.xml", "data/FrameworkSettings.xml",
                                               "data/GameSettings.xml", "scenes/Loading.xml",
                                               "scenes/Main.xml"};

std::string ContentCheck::find_damage()
{
	std::vector<std::string> paths = engine::content_files("", ".xml");
	paths.insert(paths.end(), std::begin(NEEDED_FILES), std::end(NEEDED_FILES));
	for (const std::string& path : paths)
		if (!engine::Document::load(path)) return path + ": the file cannot be opened";
	if (!engine::content_mistakes().empty()) return engine::content_mistakes().front();
	for (const std::string& path : paths)
		if (std::string missing = engine::Templates::find_missing(path); !missing.empty()) return missing;
	// DebugMenu is listed, but has neither class nor template.
	for (const std::string_view name : UITemplateManager::class_names())
		if (engine::ClassRegistry::find(name) && !engine::Templates::exists(name))
			return "there is no " + std::string(name) + ".xml";
	return {};
}

} // namespace game
