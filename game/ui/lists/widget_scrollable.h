// Base of the rows of a list.
#pragma once

#include "game/ui/base/widget_base.h"
#include "game/util/sortable.h"

#include <memory>

namespace game {

class WidgetScrollable : public WidgetBase {
	COMPONENT(WidgetScrollable, WidgetBase)
	FIELDS(m_scroll_target, m_center)

	using Entry = std::shared_ptr<ISortable>;
	virtual Entry Data() const = 0;               // the entry that it shows
	virtual void populate(const Entry& data) = 0; // `data` is null beyond the end of the list
	engine::SceneObject& ScrollTarget() const;    // the object that the list centers on
	virtual float Height() const { return 0; }    // units that it takes in a packed list

protected:
	engine::Ref<engine::SceneObject> m_scroll_target;
	engine::Ref<engine::SceneObject> m_center;
};

} // namespace game
