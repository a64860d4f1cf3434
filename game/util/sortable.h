// Records that can be sorted by a chosen key, and records with a unique id.
#pragma once

#include "game/enums/sort_type.h"

#include <string>

namespace game {

class ISortable {
public:
	virtual ~ISortable() = default;
	virtual int32_t SortOrder() const = 0;
	virtual int32_t get_sort_int(SortType type) const = 0;
	virtual std::string get_sort_string(SortType type) const = 0;
};

class IUnique {
public:
	virtual ~IUnique() = default;
	virtual const std::string& EditorDisplayName() const = 0;
	virtual const std::string& UniqueID() const = 0;
};

} // namespace game
