// Screens, popups, widgets, scenes and data, made from the files of the content folder.
#pragma once

#include "engine/core/function.h"
#include "engine/core/record.h"

#include <memory>
#include <string>
#include <string_view>

namespace engine {

class SceneObject;

class Templates {
public:
	// A template by the name of its file, wherever that lies, or by its path without the ending:
	// "PopupDailyReward", "ui/popup". The new object is inactive and has the template's name. Without such a
	// template that is reported, and the object is empty.
	static SceneObject& instantiate(std::string_view name, SceneObject& into);
	static bool exists(std::string_view name);

	// Reads the file on another thread, so that the first instance doesn't wait for it. `done` runs on the
	// main thread in a later frame, also when there is no such template.
	static void load_async(std::string_view name, std::function<void()> done);

	// At the end of the frame: the template as the whole scene, awake.
	static void change_scene(const std::string& name);
};

// The record of a data file, by its path without the ending: "data/AppInfo". The same one for all who ask.
// None when there is no such file, or when it holds another kind of record.
std::shared_ptr<Record> load_record(const std::string& path);
template<class T> std::shared_ptr<T> load_record(const std::string& path)
{
	return std::dynamic_pointer_cast<T>(load_record(path));
}

} // namespace engine
