// The touchable element kinds of content files.
#include "engine/content/element.h"
#include "engine/content/element_kinds.h"
#include "engine/objects/scene_object.h"
#include "engine/ui/label.h"
#include "engine/ui/panel.h"
#include "engine/ui/sprite.h"
#include "engine/ui/touch/box_collider.h"
#include "engine/ui/touch/button_hold.h"
#include "engine/ui/touch/drag_item.h"
#include "engine/ui/touch/scroll_view.h"
#include "engine/ui/touch/swipe.h"
#include "engine/ui/touch/text_input.h"
#include "engine/ui/touch/toggle.h"

namespace engine {

static void make_touchable(SceneObject& object)
{
	if (!object.get<Collider>()) object.add<BoxCollider2D>();
}

template<class T> static T& get_or_add(SceneObject& object)
{
	const Ref<T> present = object.get<T>();
	return present ? *present : object.add<T>();
}

// ---- Moments

// UIButtonHold ignores clicks, so an object that needs both gets two buttons.
static UIButton& clicked_button(SceneObject& object)
{
	for (UIButton* button : object.get_all<UIButton>())
		if (!dynamic_cast<UIButtonHold*>(button)) return *button;
	return object.add<UIButton>();
}

static CallbackList* find_list(SceneObject& object, std::string_view moment)
{
	if (moment == "on_click") {
		const auto toggle = object.get<UIToggleTriState>();
		return toggle ? &toggle->OnChangeEvents() : &clicked_button(object).on_click();
	}
	if (moment == "on_press") return &get_or_add<UIButtonHold>(object).OnPressEvents();
	if (moment == "on_hold") return &get_or_add<UIButtonHold>(object).OnHoldEvents();
	if (moment == "on_release") return &get_or_add<UIButtonHold>(object).OnReleaseEvents();
	if (moment == "on_swipe") return &get_or_add<UISwipe>(object).on_swipe();
	if (moment == "on_drag_start") return &get_or_add<UIDragDropItem>(object).OnDragDropStartEvents();
	if (moment == "on_drag_end") return &get_or_add<UIDragDropItem>(object).OnDragDropEndEvents();
	return nullptr;
}

static CallbackList* find_moment_list(SceneObject& object, std::string_view moment)
{
	CallbackList* const list = find_list(object, moment);
	if (list) make_touchable(object);
	return list;
}

// ---- Elements

static void make(std::string_view kind, SceneObject& object, Attributes& attributes)
{
	element_registry().find(kind)->make(object, attributes);
}

// <toggle size="120 60"><box field="sprite_inactive" .../><box field="sprite_active" .../></toggle>
// A class derived from the toggle goes onto a box with touch="true".
static void make_toggle(SceneObject& object, Attributes& attributes)
{
	make("box", object, attributes);
	attributes.bind(object.add<UIToggleTriState>());
	make_touchable(object);
}

// <scroll top="100" bottom="0" snap="120"><column top="0">...</column></scroll>
static void make_scroll(SceneObject& object, Attributes& attributes)
{
	make("panel", object, attributes);
	object.get<UIPanel>()->set_clipping(true);
	attributes.bind(object.add<UIScrollView>());
	make_touchable(object);
}

// <input field="input_name" shape="pill" size="300 60" default_text="LABEL_NAME" character_limit="13"/>
// With multiline="true", the text starts at the top of a tall field.
static void make_input(SceneObject& object, Attributes& attributes)
{
	static constexpr float MARGIN = 18; // at both sides of the text
	make("box", object, attributes);
	make_touchable(object);
	UILabel& label = object.add_child("Label").add<UILabel>();
	label.set_style(attributes.text("style", "body"));
	label.set_alignment({0, 0.5f});
	label.set_size_from(UIWidget::SizeFrom::Parent, UIWidget::SizeFrom::Parent);
	label.left().is_held = label.right().is_held = true;
	label.left().absolute = MARGIN;
	label.right().relative = 1;
	label.right().absolute = -MARGIN;
	if (attributes.truth("multiline")) {
		label.set_alignment({0, 1});
		label.top().is_held = label.bottom().is_held = true;
		label.bottom().absolute = MARGIN;
		label.top().relative = 1;
		label.top().absolute = -MARGIN;
	}
	UISprite& caret = object.add_child("Caret", false).add<UISprite>();
	caret.set_sprite_name("caret");
	caret.set_size({3, 32});

	UIInput& input = object.add<UIInput>();
	input.set_parts(&label, &caret);
	attributes.bind(input);
}

static const bool s_is_registered = [] {
	add_element_kind({"toggle", make_toggle});
	add_element_kind({"scroll", make_scroll});
	add_element_kind({"input", make_input});
	set_moments(find_moment_list);
	return true;
}();

} // namespace engine
