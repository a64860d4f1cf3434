// ScreenHabitat: feed mode, move mode, the feed hint and the radial menu.
#include "engine/core/random.h"
#include "engine/ui/panel.h"
#include "game/animals/animal.h"
#include "game/app/main.h"
#include "game/base/layer_definitions.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/ui/widget_candy.h"
#include "game/enums/rarity.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_animal_bubble.h"
#include "game/habitat_ui/habitat/widget_animal_radial.h"
#include "game/habitat_ui/habitat/widget_habitat_socket.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/resources/resource_manager.h"
#include "game/ui/helpers/ui_helper_places.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/ui_template_manager.h"

#include <algorithm>
#include <limits>

namespace game {

static constexpr double FEED_HINT_DELAY_MIN = 0.1; // seconds
static constexpr double FEED_HINT_DELAY_MAX = 3;

void ScreenHabitat::path_world_objects_to_socket(const std::function<void(WorldObjectAnimal*)>& callback)
{
	for (const auto& socket : m_widgets_socket)
		if (socket) socket->path_to_center(callback);
}

// ---- Feed mode

void ScreenHabitat::toggle_feed_mode(bool is_enabled)
{
	is_enabled = is_enabled && !s_is_move_mode;
	if (s_is_feed_mode == is_enabled) return;
	s_is_feed_mode = is_enabled;
	path_world_objects_to_socket(&WorldObjectAnimal::play_animation_feed_wait);
	if (!is_enabled) wait_to_show_animal_to_feed();
	on_screen_habitat_feed_mode_event(is_enabled);
}

// Animals may stand close together, also on each other's sockets. One that has just eaten must not keep a
// candy from its neighbour.
WidgetHabitatSocket* ScreenHabitat::get_socket_to_feed(const WidgetCandy* widget_candy) const
{
	if (!widget_candy) return nullptr;
	const engine::Vec2 seen = UIHelper::world_to_screen(widget_candy);
	const engine::Vec2 point = UIHelper::screen_to_world(seen.x, seen.y, LayerDefinitions::World());
	WidgetHabitatSocket* nearest = nullptr;
	float distance_min = std::numeric_limits<float>::infinity();
	for (const auto& socket : m_widgets_socket) {
		if (!socket || !socket->Animal() || socket->Animal()->FeedGoal() < 1) continue;
		const float distance = socket->get_distance_to_animal(point);
		if (distance >= distance_min) continue;
		nearest = socket.get();
		distance_min = distance;
	}
	return nearest;
}

void ScreenHabitat::on_widget_candy_drag_drop_start_listener(WidgetCandy& widget_candy)
{
	if (widget_candy.CanFeed()) start_coroutine(candy_drag_routine(&widget_candy), m_coroutine_candy_drag);
}

bool ScreenHabitat::is_above_board(const WidgetCandy& widget_candy)
{
	return widget_candy.WorldToScreen().y > (HUD::Bottom() ? HUD::Bottom()->TopOfBoard() : 0);
}

engine::Routine ScreenHabitat::candy_drag_routine(engine::Ref<WidgetCandy> widget_candy)
{
	while (!s_is_feed_mode && !s_is_move_mode && widget_candy &&
	       widget_candy->State() == WidgetBoardObjectState::Dragging) {
		if (is_above_board(*widget_candy)) toggle_feed_mode(true);
		co_await engine::next_frame;
	}
}

// If a candy leaves the board and is dropped within one frame, feed mode begins at the drop, before the
// overlays hear of it.
void ScreenHabitat::on_widget_drag_drop_end_listener(WidgetDragDrop* dropped)
{
	const auto* const widget_candy = dynamic_cast<WidgetCandy*>(dropped);
	if (widget_candy && widget_candy->CanFeed() && is_above_board(*widget_candy)) toggle_feed_mode(true);
}

// This dismisses the overlays, but the event still reaches them, so that one can take the candy.
void ScreenHabitat::on_widget_candy_drag_drop_end_listener()
{
	m_coroutine_candy_drag.stop();
	toggle_feed_mode(false);
}

// ---- Move mode

void ScreenHabitat::toggle_move_mode(bool is_enabled)
{
	is_enabled = is_enabled && !s_is_feed_mode;
	if (s_is_move_mode == is_enabled) return;
	s_is_move_mode = is_enabled;
	path_world_objects_to_socket(
	    [](WorldObjectAnimal* animal) { animal->play_animation(AnimationType::Idle); });
	on_screen_habitat_move_mode_event(is_enabled);
}

void ScreenHabitat::on_world_object_animal_drag_drop_start_listener(WorldObjectAnimal* world_object)
{
	if (!world_object) return;
	world_object->set_parent(m_panel_drag.get());
	toggle_move_mode(true);
	// An overlay takes a drop only while it is shown. Listening again puts the screen behind the overlays
	// that have just subscribed, so move mode ends after they have seen the drop.
	listen<&ScreenHabitat::on_world_object_animal_drag_drop_end_listener>(
	    WorldObjectAnimal::on_world_object_animal_drag_drop_end_event);
}

// ---- The feed hint

void ScreenHabitat::wait_to_show_animal_to_feed()
{
	wait_to_show_animal_to_feed(WidgetAnimalBubble::SecondsRemaining());
}

void ScreenHabitat::wait_to_show_animal_to_feed(double delay)
{
	if (!is_enabled()) return;
	wait_to_call([this] { show_animal_to_feed(); }, m_wait_to_show_animal_to_feed,
	             std::clamp(delay, FEED_HINT_DELAY_MIN, FEED_HINT_DELAY_MAX));
}

// A challenger must be no lower in feed goal or rarity. A tie is decided by chance.
static bool is_better_to_feed(const Animal& challenger, const Animal& chosen)
{
	if (challenger.FeedGoal() < chosen.FeedGoal() || challenger.Rarity() < chosen.Rarity()) return false;
	return challenger.FeedGoal() > chosen.FeedGoal() || challenger.Rarity() > chosen.Rarity() ||
	       engine::Random::global().fraction() <= 0.5f;
}

void ScreenHabitat::show_animal_to_feed()
{
	if (!Main::IsGamePlayable() || WidgetCandy::Current() || WidgetAnimalBubble::IsOnCooldown() ||
	    s_is_loading || s_is_move_mode || s_is_feed_mode)
		return wait_to_show_animal_to_feed();
	if (PopupManager::is_any_active()) return;

	WidgetHabitatSocket* chosen = nullptr;
	Ptr<CandyDefinition> definition;
	for (const auto& socket : m_widgets_socket) {
		if (!socket || !socket->Animal() || socket->Animal()->FeedGoal() < 1) continue;
		if (socket->IsBubblePlayingRandom()) return wait_to_show_animal_to_feed(FEED_HINT_DELAY_MAX);
		const Ptr<Candy> candy = BoardManager::find_candy_max(socket->Animal()->FeedGoal());
		if (!candy || (chosen && !is_better_to_feed(*socket->Animal(), *chosen->Animal()))) continue;
		chosen = socket.get();
		definition = candy->Definition();
	}
	for (const auto& socket : m_widgets_socket)
		if (socket && socket.get() != chosen)
			socket->toggle_animal_bubble(nullptr, /*is_random_displayed=*/false);
	if (!chosen) return;
	chosen->toggle_animal_bubble(definition, /*is_random_displayed=*/false);
	// A celebrating animal shows no bubble, and the end of its celebration asks for no hint.
	if (chosen->WorldObjectAnimal() && chosen->WorldObjectAnimal()->is_playing(AnimationType::Celebrate))
		wait_to_show_animal_to_feed(FEED_HINT_DELAY_MAX);
}

// ---- The radial menu

void ScreenHabitat::on_world_object_animal_click_listener(WorldObjectAnimal* world_object)
{
	toggle_animal_radial(world_object, true);
}

// An open menu must not outlast its model, which may be pooled while the screen is hidden or loading.
void ScreenHabitat::close_animal_radial()
{
	if (m_widget_animal_radial) toggle_animal_radial(false);
}

void ScreenHabitat::toggle_animal_radial(WorldObjectAnimal* world_object, bool is_visible)
{
	const WidgetHabitatSocket* const socket = get_widget_socket(world_object);
	const bool is_shown =
	    is_visible && !s_is_feed_mode && !s_is_move_mode && socket && !socket->IsBubblePlayingRandom();
	auto& radial = m_widget_animal_radial;
	if (is_shown && radial && radial->Animal() == world_object->Animal() && radial->IsIdle()) return;

	if (const auto* const id = UITemplateManager::get_resource_id<WidgetAnimalRadial>(); id && !radial)
		radial = ResourceManager::create<WidgetAnimalRadial>(*id, AttachPointUI());
	if (!radial) return;
	// Populating with a model opens the menu and stops all animals, so a menu that stays hidden gets none.
	if (!is_shown) radial->populate(nullptr);
	radial->object().set_active(false);
	if (is_shown) radial->populate(world_object);
}

} // namespace game
