// A pool of template instances for reuse.
#pragma once

#include "engine/core/function.h"
#include "engine/objects/living.h"
#include "engine/objects/pose.h"

#include <map>
#include <string>
#include <vector>

namespace engine {

class SceneObject;

class Pool {
public:
	// Returns the most recently returned instance of the template, or a new one. It is inactive and has the
	// name and pose of a new instance. Components must reset their own state, on enable or before
	// give_back().
	SceneObject& take(const std::string& template_path, SceneObject& into);
	// The same for a template that is not in the content folder: `make` creates a new instance under `into`.
	SceneObject& take(const std::string& template_path, SceneObject& into,
	                  const std::function<SceneObject&()>& make);
	void give_back(const std::string& template_path, SceneObject& instance); // deactivates it
	bool holds(const std::string& template_path, const SceneObject& instance) const;
	size_t size(const std::string& template_path) const; // number of pooled instances that are still alive

private:
	struct Bucket {
		std::vector<Ref<SceneObject>> instances;
		std::string name; // the name and pose of a new instance
		Pose pose;
	};
	std::map<std::string, Bucket> m_buckets;
};

} // namespace engine
