// The base of what lays out its children.
#pragma once

#include "engine/core/component.h"
#include "engine/core/math.h"

#include <vector>

namespace engine {

class UIWidget;

// Lays out its active children at once when it is enabled and in the next two frames, then disables itself
// and rests until it is asked. A child that changes its size or activity asks by itself, unless the container
// is loose.
class UILayoutContainer : public Component {
	COMPONENT(UILayoutContainer, Component)
	FIELDS(m_is_loose)

public:
	static constexpr int DIRTY_COUNT = 3;
	virtual void repositionNow(bool is_asked); // true starts the three passes again
	virtual void Reposition();                 // puts each child exactly in its place, now

	// Code moves the children from now on, as lists do that use a few rows again and again.
	void set_loose(bool is_loose);
	bool is_loose() const { return m_is_loose; }

	virtual Vec2 content_size() const = 0; // that its children need
	// Sizes and places them; not exact: leaves in place what code moved.
	virtual void arrange(bool is_exact) = 0;

protected:
	void on_enable() override;
	void on_frame(float delta) override;
	std::vector<UIWidget*> items() const; // the widgets of active children, in order

private:
	void update();
	int m_dirty_counter = 0;
	bool m_is_loose = false;
};

} // namespace engine
