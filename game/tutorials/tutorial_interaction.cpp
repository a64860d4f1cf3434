#include "game/tutorials/tutorial_interaction.h"

#include "engine/render/camera.h"
#include "engine/render/view.h"
#include "engine/ui/touch/drag_item.h"
#include "game/base/scene_helpers.h"
#include "game/economy/wallet/currency_manager.h"
#include "game/enums/ui_source.h"
#include "game/shop/products/product_standard.h"
#include "game/shop/ui/products/widget_product_standard.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/helpers/ui_helper_places.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/widgets/widget_button.h"

#include <algorithm>

namespace game {

static constexpr float INTERACTION_DELAY_MIN = 0.1f; // seconds
static constexpr float HAND_REACH = 170; // view units that the hand takes up beside a control's middle
static constexpr double DRAG_GRACE = 2;  // seconds without validation once a drag is seen

void TutorialInteraction::on_show_start()
{
	TutorialBase::on_show_start();
	UIHelper::set_displayed(m_interaction, false);
	start_coroutine(delay_routine(), m_wait_to_set_interaction);
}

// The HUD is hidden while a screen loads, so the delay starts again after a load that outlasts it.
engine::Routine TutorialInteraction::delay_routine()
{
	const float delay = std::max(m_interaction_delay, INTERACTION_DELAY_MIN);
	co_await engine::after(delay);
	while (UIManager::IsLoading()) {
		while (UIManager::IsLoading()) co_await engine::next_frame;
		co_await engine::after(delay);
	}
	set_interaction_active();
}

void TutorialInteraction::set_interaction_active()
{
	m_wait_to_set_interaction.stop();
	if (IsDismissInProgress()) return;
	UIHelper::set_displayed(m_interaction, true);
	position_interaction();
	UIHelper::play(m_tweens_interaction);
}

void TutorialInteraction::position_interaction()
{
	if (IsDismissInProgress() || !m_interaction) return;
	engine::SceneObject* const target = get_target_transform();
	if (!target) return dismiss(UISource::NullReference);
	if (!target->active_in_hierarchy()) return dismiss(UISource::InvalidState);

	const engine::Ref<WidgetButton> button = target->get<WidgetButton>();
	engine::SceneObject* const face = button ? button->TransformButton() : nullptr;
	UIHelper::match_screen_position(m_interaction, face ? face : target);
	m_target.lift(*target, *m_interaction);
	place_hand();
	start_coroutine(validation_routine(), m_coroutine_validation);
}

// The hand lies at the right of the control. Near the view's right edge, it points from the other side.
void TutorialInteraction::place_hand()
{
	if (m_hand) m_hand->set_scale(1 / m_interaction->scale().x);
	const engine::Camera camera = UIHelper::get_ui_camera(m_interaction->layer);
	const float x = camera.world_to_view(m_interaction->world_position()).x;
	const bool has_room = x + HAND_REACH < engine::View::WIDTH / 2;
	if (m_hand_side) m_hand_side->set_euler({0, has_room ? 0.f : 180.f, 0});
}

void TutorialInteraction::revert_interaction()
{
	m_coroutine_validation.stop();
	m_target.put_back(/*restore_position=*/true);
}

engine::Routine TutorialInteraction::validation_routine()
{
	co_await UIManager::WAIT_FOR_UI_REFRESH;
	if (!m_interaction) co_return;
	const engine::Ref<WidgetBase> widget = m_interaction->in_children<WidgetBase>();
	const engine::Ref<engine::UIDragDropItem> drag_item =
	    m_interaction->in_children<engine::UIDragDropItem>();
	const auto* const widget_product = dynamic_cast<WidgetProductStandard*>(widget.get());
	const engine::Ref<ProductStandard> product =
	    widget_product ? dynamic_cast<ProductStandard*>(widget_product->Product()) : nullptr;

	const auto is_shown = [](const engine::SceneObject* node) { return node && node->active_in_hierarchy(); };
	while (m_interaction) {
		if (drag_item && drag_item->is_dragging()) {
			co_await engine::after(DRAG_GRACE);
			continue;
		}
		const bool is_off_screen = widget && is_shown(&widget->object()) && !widget->IsOnScreen();
		const bool is_hidden = !is_shown(m_target.Control()) || !is_shown(m_target.ParentDefault());
		if (is_off_screen || is_hidden || (product && !CurrencyManager::has_amount(product->Price()))) {
			dismiss(UISource::InvalidState);
			co_return;
		}
		co_await UIManager::WAIT_FOR_UI_REFRESH;
	}
}

void TutorialInteraction::on_target_press()
{
	engine::UITouch::notify(m_target.Control(), [](engine::TouchListener& target) { target.OnPress(true); });
}

void TutorialInteraction::on_dismiss_start()
{
	TutorialBase::on_dismiss_start();
	revert_interaction();
}

void TutorialInteraction::on_tombstone()
{
	revert_interaction(); // first, so that the target is not deactivated with the step
	TutorialBase::on_tombstone();
}

void TutorialInteraction::on_disable()
{
	TutorialBase::on_disable();
	revert_interaction();
}

void TutorialInteraction::on_destroy()
{
	revert_interaction();
	TutorialBase::on_destroy();
}

} // namespace game
