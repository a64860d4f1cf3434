// Screens, popups, widgets, scenes and data, made from the files of the content folder.
#pragma once

#include "engine/core/function.h"
#include "engine/objects/record.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

class SceneObject;

class Templates {
public:
	// Instantiates a template, given its file name in any folder or its path without the extension:
	// "PopupDailyReward", "ui/popup". The new object is inactive and named after the template. A missing
	// template is reported and gives an empty object. "animal_models#Tiger" names a <part> of that file, so
	// that one table can hold many small templates.
	static SceneObject& instantiate(std::string_view name, SceneObject& into);
	static bool exists(std::string_view name);
	// Returns the first element, template or class that is named in a template or data file but does not
	// exist, as in "ui/popup.xml:3: there is no button", or an empty string. Builds nothing.
	static std::string find_missing(const std::string& path);

	// Reads the file on another thread, so that the first instance doesn't wait for it. `done` runs on the
	// main thread in a later frame, also when there is no such template.
	static void load_async(std::string_view name, std::function<void()> done);

	// Replaces the scene with an active instance of the template at the end of the frame.
	static void change_scene(const std::string& name);
};

// Returns the record of a data file, given its path without the extension: "data/AppInfo". All callers share
// one instance. Returns null if the file does not exist or holds a record of another class.
std::shared_ptr<Record> load_record(const std::string& path);
template<class T> std::shared_ptr<T> load_record(const std::string& path)
{
	return std::dynamic_pointer_cast<T>(load_record(path));
}

} // namespace engine
