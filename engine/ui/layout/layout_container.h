// The base class of components that lay out their children.
#pragma once

#include "engine/objects/component.h"
#include "engine/values/math.h"

#include <vector>

namespace engine {

class UIWidget;

// Lays out its active children when enabled and again in the next two frames, then disables itself until
// layout is requested. A child that is resized, activated or deactivated requests layout automatically,
// unless the container is loose.
class UILayoutContainer : public Component {
	COMPONENT(UILayoutContainer, Component)
	FIELDS(m_is_loose)

public:
	static constexpr int DIRTY_COUNT = 3;
	virtual void repositionNow(bool is_asked); // true starts the three passes again
	virtual void Reposition();                 // immediately moves each child to its layout position

	// A loose container leaves its children's positions to other code, such as a list that recycles its rows.
	void set_loose(bool is_loose);
	bool is_loose() const { return m_is_loose; }

	virtual Vec2 content_size() const = 0; // the size that the children need
	// Sizes and positions the children. Unless `is_exact`, offsets applied by other code are preserved.
	virtual void arrange(bool is_exact) = 0;

protected:
	void on_wake() override;
	void on_enable() override;
	void on_frame(float delta) override;
	std::vector<UIWidget*> items() const; // the widgets of active children, in order

private:
	void update();
	int m_dirty_counter = 0;
	bool m_is_loose = false;
};

} // namespace engine
