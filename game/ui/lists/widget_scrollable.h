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
	virtual void populate(const Entry& data) = 0; // none beyond the end of the list
	engine::SceneObject& ScrollTarget() const;    // which the list brings to its middle

protected:
	engine::Ref<engine::SceneObject> m_scroll_target, m_center;
};

} // namespace game
