// Base of the records that designers author on the managers: animals, candies, currencies, rewards and so on.
#pragma once

#include "engine/objects/class.h"
#include "game/util/sortable.h"

#include <string>

namespace game {

class DefinitionBase : public engine::Record, public ISortable, public IUnique {
	RECORD(DefinitionBase, engine::Record)
	FIELDS(m_editor_display_name, m_unique_id, m_id_prefix, m_sort_order)

	const std::string& EditorDisplayName() const override { return m_editor_display_name; }
	const std::string& UniqueID() const override { return m_unique_id; }
	int32_t SortOrder() const override { return m_sort_order; }
	virtual std::string DisplayName() const { return "TODO"; } // overridden by definitions that players see
	virtual bool IsUnique() const { return true; }
	int32_t get_sort_int(SortType type) const override
	{
		return type == SortType::SortOrder ? SortOrder() : 0;
	}
	std::string get_sort_string(SortType type) const override
	{
		if (type == SortType::UniqueID) return m_unique_id;
		return type == SortType::DisplayName ? DisplayName() : std::string();
	}
	std::string ClassName() const { return std::string(class_name()); }

protected:
	std::string m_editor_display_name;
	std::string m_unique_id;
	std::string m_id_prefix;
	int32_t m_sort_order = 0;
};

} // namespace game
