// The loader's registry of everything registered through element.h.
#pragma once

#include "engine/content/element.h"

#include <map>
#include <vector>

namespace engine {

struct ElementRegistry {
	std::map<std::string_view, ElementKind> kinds;
	std::vector<void (*)(SceneObject&, Attributes&)> common_attributes;
	CallbackList* (*find_moment)(SceneObject&, std::string_view) = nullptr;
	bool (*find_color)(std::string_view, Color&) = nullptr;
	bool (*find_curve)(std::string_view, Curve&) = nullptr;

	const ElementKind* find(std::string_view name) const;
};
ElementRegistry& element_registry();

} // namespace engine
