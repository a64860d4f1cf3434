// Instances of templates that were dismissed and will be shown again.
#pragma once

#include "engine/core/living.h"
#include "engine/core/pose.h"

#include <map>
#include <string>
#include <vector>

namespace engine {

class SceneObject;

class Pool {
public:
	// The instance of the template that was given back last, else a new one: inactive, named and placed like
	// a new one. What its components hold is theirs to reset, when they are enabled or before it is given
	// back.
	SceneObject& take(const std::string& template_path, SceneObject& into);
	void give_back(const std::string& template_path, SceneObject& instance); // deactivates it
	bool holds(const std::string& template_path, const SceneObject& instance) const;
	size_t size(const std::string& template_path) const; // those alive

private:
	struct Shelf {
		std::vector<Ref<SceneObject>> instances;
		std::string name; // of a new one, and how it stands
		Pose pose;
	};
	std::map<std::string, Shelf> m_shelves;
};

} // namespace engine
