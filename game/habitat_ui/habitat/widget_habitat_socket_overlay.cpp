#include "game/habitat_ui/habitat/widget_habitat_socket_overlay.h"

#include "engine/content/texts.h"
#include "engine/ui/touch/touch.h"
#include "game/animals/animal.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/ui/widget_candy.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/wallet/currency_delta.h"
#include "game/habitat_ui/collection/widget_animal_info.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_animal_feed_boost.h"
#include "game/habitat_ui/habitat/widget_habitat_socket.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/shop/products/candies/product_candy.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/helpers/ui_helper_places.h"

namespace game {

static void set_shown(SceneNode node, bool is_shown)
{
	if (node) node->set_active(is_shown);
}

// ---- Queries

Ptr<game::Animal> WidgetHabitatSocketOverlay::Animal() const
{
	return m_widget_socket ? m_widget_socket->Animal() : nullptr;
}

int32_t WidgetHabitatSocketOverlay::SocketIndex() const
{
	return m_widget_socket ? m_widget_socket->Index() : -1;
}

game::WorldObjectAnimal* WidgetHabitatSocketOverlay::WorldObjectAnimal() const
{
	return m_widget_socket ? m_widget_socket->WorldObjectAnimal() : nullptr;
}

RenderQueueTarget* WidgetHabitatSocketOverlay::RenderTarget() const { return m_render_target.get(); }

bool WidgetHabitatSocketOverlay::is_intersecting(const game::WorldObjectAnimal* world_object) const
{
	return world_object && IsIdle() && UIHelper::contains_2D(m_collider.get(), UIHelper::Spot(world_object));
}

bool WidgetHabitatSocketOverlay::is_intersecting(const WidgetCandy* widget_candy) const
{
	const game::ScreenHabitat* const screen = m_widget_socket ? m_widget_socket->ScreenHabitat() : nullptr;
	return screen && screen->get_socket_to_feed(widget_candy) == m_widget_socket.get();
}

// ---- Contents

void WidgetHabitatSocketOverlay::populate(WidgetHabitatSocket* socket)
{
	m_widget_socket = socket;
	if (!socket) return;
	// The rows differ in shape, and the drop areas of neighbours must not overlap.
	if (m_collider && socket->Area()) m_collider->set_box(socket->Area()->center(), socket->Area()->size());
	populate_animal_widgets();
	UIHelper::reset(m_tweens_dismiss, /*is_relative=*/false);
	UIHelper::reset(m_tweens_show, /*is_relative=*/false);
	stop_tweens();
	show();
}

void WidgetHabitatSocketOverlay::populate_animal_widgets()
{
	if (m_widget_animal_feed_boost) m_widget_animal_feed_boost->populate(Animal());
	if (m_widget_animal_info) m_widget_animal_info->populate(Animal());
}

void WidgetHabitatSocketOverlay::refresh_animal_widgets()
{
	if (m_widget_animal_feed_boost) m_widget_animal_feed_boost->refresh();
	if (m_widget_animal_info) m_widget_animal_info->refresh();
}

void WidgetHabitatSocketOverlay::dismiss_animal_widgets()
{
	if (m_widget_animal_feed_boost) m_widget_animal_feed_boost->dismiss();
	if (m_widget_animal_info) m_widget_animal_info->dismiss();
}

void WidgetHabitatSocketOverlay::refresh()
{
	WidgetBase::refresh();
	// A card that went with the previous dismissal shows no animal, though it remembers one.
	const bool is_card_shown = m_widget_animal_info && m_widget_animal_info->object().active_self();
	if ((is_card_shown ? m_widget_animal_info->Animal() : nullptr) != Animal())
		populate_animal_widgets();
	else if (Animal())
		refresh_animal_widgets();
	else
		dismiss_animal_widgets();
	set_shown(m_display_candy_invalid, false);
	set_shown(m_display_empty, !Animal());
}

// ---- Showing and dismissing

void WidgetHabitatSocketOverlay::on_show_start()
{
	if (is_enabled()) add_listeners(); // A dismissal that is cut short has dropped them.
	WidgetBase::on_show_start();
	if (auto* const model = WorldObjectAnimal())
		model->set_render_target(RenderTarget(), QueuePosition::Front);
}

void WidgetHabitatSocketOverlay::on_dismiss_start()
{
	WidgetBase::on_dismiss_start();
	set_shown(m_display_candy_invalid, false);
	set_shown(m_display_empty, false);
	dismiss_animal_widgets();
	if (auto* const model = WorldObjectAnimal()) model->shrink();
}

// The overlay counts as shown while it still grows: only then does it take a drop, and a quick player has
// carried an animal to its new place before the overlay is at its full size.
float WidgetHabitatSocketOverlay::play_tweens_show(bool is_skipped)
{
	if (!m_transform_tweens || (!is_skipped && m_transform_tweens->scale().x <= 0.9f))
		WidgetBase::play_tweens_show(is_skipped);
	else
		m_transform_tweens->set_scale(1);
	return 0;
}

float WidgetHabitatSocketOverlay::play_tweens_dismiss(bool is_skipped)
{
	if (!m_transform_tweens || (!is_skipped && m_transform_tweens->scale().x >= 0.1f))
		return WidgetBase::play_tweens_dismiss(is_skipped);
	m_transform_tweens->set_scale(0);
	return 0;
}

void WidgetHabitatSocketOverlay::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&Self::on_habitat_socket_acquired_listener>(HabitatManager::on_habitat_socket_acquired_event);
	listen<&Self::on_widget_candy_drag_drop_end_listener>(WidgetCandy::on_widget_candy_drag_drop_end_event);
	listen<&Self::on_world_object_animal_drag_drop_end_listener>(
	    game::WorldObjectAnimal::on_world_object_animal_drag_drop_end_event);
}

// ---- Feeding

void WidgetHabitatSocketOverlay::start_coroutines()
{
	WidgetBase::start_coroutines();
	if (ScreenHabitat::IsFeedMode()) start_coroutine(feed_routine(), m_coroutine_feed);
}

engine::Routine WidgetHabitatSocketOverlay::feed_routine()
{
	co_await engine::next_frame;
	// Until the overlay is dismissed. The animal may get its next feed goal while the candy is held.
	for (bool is_preview_on = false; Animal(); co_await engine::next_frame) {
		const bool is_valid = Animal()->accepts(WidgetCandy::CurrentCandy());
		set_shown(m_display_candy_invalid, !is_valid);
		set_shown(m_widget_animal_info, is_valid);
		if (!ScreenHabitat::IsFeedMode()) co_return;
		const bool is_inside = is_intersecting(WidgetCandy::Current());
		if (is_valid && is_inside && !is_preview_on)
			is_preview_on = toggle_preview_true();
		else if (is_preview_on && !is_inside)
			is_preview_on = toggle_preview_false();
		else if (is_preview_on && WorldObjectAnimal())
			WorldObjectAnimal()->enlarge(); // It loses its size when it arrives and turns.
	}
}

bool WidgetHabitatSocketOverlay::toggle_preview_true()
{
	const Ptr<Candy> candy = WidgetCandy::CurrentCandy();
	if (m_widget_animal_feed_boost)
		m_widget_animal_feed_boost->set_preview(PlayerManager::get_feed_boost_seconds(candy));
	if (auto* const model = WorldObjectAnimal()) model->enlarge();
	on_widget_habitat_socket_overlay_preview_event(Animal(), candy, true);
	return true;
}

bool WidgetHabitatSocketOverlay::toggle_preview_false()
{
	if (m_widget_animal_feed_boost) m_widget_animal_feed_boost->clear_preview();
	refresh_animal_widgets();
	if (auto* const model = WorldObjectAnimal()) model->shrink();
	on_widget_habitat_socket_overlay_preview_event(Animal(), WidgetCandy::CurrentCandy(), false);
	return false;
}

// The screen hears this event first and dismisses the overlay, so this must not require it to be idle.
void WidgetHabitatSocketOverlay::on_widget_candy_drag_drop_end_listener(WidgetCandy& widget_candy)
{
	if (widget_candy.State() != WidgetBoardObjectState::Dragging || !Animal() || !widget_candy.Candy())
		return;
	if (ScreenHabitat::is_above_board(widget_candy) && is_intersecting(&widget_candy))
		consume_candy(widget_candy.Candy());
}

void WidgetHabitatSocketOverlay::consume_candy(Ptr<Candy> candy)
{
	const Ptr<game::Animal> animal = Animal();
	if (!candy || !animal) return;
	if (auto* const model = WorldObjectAnimal()) model->shrink();
	if (!BoardManager::is_consumable(candy)) return;
	if (candy->Level() < animal->FeedGoal())
		return show_flyoff_text(engine::Texts::get("LABEL_LOW_LEVEL_CANDY"), SceneNode(m_flyoff_origin));
	if (!animal->feed(candy)) return;
	if (EggManager::IsUnlocked()) show_point_flyoffs(*candy);
	dismiss();
}

void WidgetHabitatSocketOverlay::show_point_flyoffs(const Candy& candy)
{
	const double amount = ProductCandy::get_price(candy.Definition(), CurrencyType::Soft, 1).Amount();
	const CurrencyType type =
	    HabitatManager::ActiveObjective() ? CurrencyType::HabitatPoint : CurrencyType::EggPoint;
	FlyoffManager::show_flyoffs(this, type, amount, this, /*show_text=*/true, /*add_duration_text=*/false);
}

// ---- Moving

void WidgetHabitatSocketOverlay::on_world_object_animal_drag_drop_end_listener(
    game::WorldObjectAnimal* world_object)
{
	if (is_enabled()) wait_to_dismiss_end_of_frame();
	if (engine::UITouch::is_canceled() || world_object == WorldObjectAnimal() ||
	    !is_intersecting(world_object))
		return;
	const Ptr<game::Animal> dropped = world_object->Animal();
	if (!dropped || !HabitatManager::is_socket_acquired(SocketIndex())) return;
	world_object->stop_wait_to_center();
	if (Animal())
		HabitatManager::swap_socket(dropped, Animal());
	else
		HabitatManager::assign_socket(dropped, SocketIndex());
}

} // namespace game
