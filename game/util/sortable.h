// Records that can be sorted by a chosen key, and records with a unique id.
#pragma once

#include "engine/core/enum.h"

#include <string>

namespace game {

ENUM(SortType, Invalid = -1, DisplayName = 0, EnumName = 1, EnumValue = 2, SortOrder = 3, UniqueID = 4)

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
