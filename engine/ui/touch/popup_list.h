// A drop-down list.
#pragma once

#include "engine/objects/callback_list.h"
#include "engine/objects/class.h"
#include "engine/objects/component.h"
#include "engine/ui/touch/touch.h"
#include "engine/values/math.h"

#include <string>
#include <vector>

namespace engine {

class UILabel;
class UIWidget;

// Opens a list of texts next to its object, on top of its screen. Closes when an item is chosen or something
// else is touched.
class UIPopupList : public Component, public TouchListener {
	COMPONENT(UIPopupList, Component)
	FIELDS(m_items, m_value, m_label, m_open_on, m_background, m_style, m_item_height, m_on_change)

public:
	CLASS_ENUM(OpenOn, Click, DoubleClick, Manual)

	std::vector<std::string>& items() { return m_items; }
	const std::string& value() const { return m_value; }
	void set_value(std::string value); // updates the label but does not run on_change()
	CallbackList& on_change() { return m_on_change; }

	void open();
	void close();
	bool is_open() const { return bool(m_drop_down); }
	SceneObject* DropDownList() const;        // null while the list is closed
	Vec3 get_label_position(int index) const; // an item's world position; zero if there is no such item
	float background_width() const;
	uint64_t frame_opened() const { return m_frame_opened; }

	void OnClick() override;
	void OnDoubleClick() override;

protected:
	void on_wake() override;
	void on_disable() override { close(); }

private:
	void on_press(SceneObject* touched, bool is_pressed);
	void add_item(SceneObject& background, size_t index, Vec2 size);
	void choose(const std::string& item);

	std::vector<std::string> m_items;
	std::string m_value;
	std::string m_background = "card_small";
	std::string m_style = "body";
	Ref<UILabel> m_label; // shows the value
	OpenOn m_open_on = OpenOn::Click;
	float m_item_height = 56;
	CallbackList m_on_change;
	Ref<SceneObject> m_drop_down;
	Ref<UIWidget> m_drop_down_background;
	std::vector<Ref<UILabel>> m_item_labels;
	uint64_t m_frame_opened = 0;
};

} // namespace engine
