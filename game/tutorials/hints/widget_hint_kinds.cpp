#include "game/tutorials/hints/widget_hint_kinds.h"

#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/ui/widget_candy.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/habitat_ui/habitat/widget_habitat_socket.h"
#include "game/habitat_ui/world/world_object_animal.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/tutorials/chains/tutorial_candy_sell.h"
#include "game/tutorials/chains/tutorial_feed.h"
#include "game/tutorials/chains/tutorial_merge.h"
#include "game/tutorials/chains/tutorial_quick_buy.h"
#include "game/ui/helpers/ui_helper_places.h"
#include "game/ui/managers/screen_manager.h"
#include "game/util/quib_helper.h"

namespace game {

using engine::Vec3;
using QuibHelper::VECTOR_INVALID;

// ---- Merge

Vec3 WidgetHintMerge::WorldPositionSource() const { return position_of(m_widget_candy_source); }
Vec3 WidgetHintMerge::WorldPositionTarget() const { return position_of(m_widget_candy_target); }

void WidgetHintMerge::cache_position_data()
{
	const auto [source, target] = BoardManager::find_merge_pair();
	m_widget_candy_source = HUD::Bottom()->get_widget_candy(source);
	m_widget_candy_target = HUD::Bottom()->get_widget_candy(target);
	carry(m_widget_candy_source.get());
}

void WidgetHintMerge::on_dismiss_start()
{
	WidgetHintDrag::on_dismiss_start();
	TutorialMerge_00::start_cooldown(m_cooldown_duration);
}

// ---- Sell

Vec3 WidgetHintCandySell::WorldPositionSource() const { return position_of(m_widget_candy); }

// The zone is still inactive when the hint first aims at it.
Vec3 WidgetHintCandySell::WorldPositionTarget() const
{
	const engine::SceneObject* const zone = HUD::Bottom()->TransformWidgetCandySell();
	return zone ? zone->world_position() : VECTOR_INVALID;
}

void WidgetHintCandySell::cache_position_data()
{
	m_widget_candy = HUD::Bottom()->get_widget_candy(BoardManager::find_candy_min());
	carry(m_widget_candy.get());
}

void WidgetHintCandySell::on_show_start()
{
	WidgetHintDrag::on_show_start();
	if (is_enabled()) HUD::Bottom()->toggle_candy_sell(true);
}

void WidgetHintCandySell::on_dismiss_start()
{
	WidgetHintDrag::on_dismiss_start();
	if (HUD::Bottom()) HUD::Bottom()->toggle_candy_sell(false);
	TutorialCandySell_00::start_cooldown(m_cooldown_duration);
}

// ---- Feed

Vec3 WidgetHintFeed::WorldPositionSource() const { return position_of(m_widget_candy); }

Vec3 WidgetHintFeed::WorldPositionTarget() const
{
	if (position_of(m_world_object_animal) == VECTOR_INVALID) return VECTOR_INVALID;
	return UIHelper::get_screen_position(m_world_object_animal);
}

void WidgetHintFeed::cache_position_data()
{
	m_widget_candy = nullptr;
	m_world_object_animal = nullptr;
	m_widget_socket = nullptr;
	const ScreenHabitat* const screen = ScreenManager::get<ScreenHabitat>();
	const auto [animal, definition] = TutorialFeed::get_animal_candy();
	if (!screen || !animal) return;
	m_widget_candy = HUD::Bottom()->get_widget_candy(definition);
	carry(m_widget_candy.get());
	m_widget_socket = screen->get_widget_socket(animal);
	if (!m_widget_socket) return;
	m_world_object_animal = m_widget_socket->WorldObjectAnimal();
	m_widget_socket->path_to_center([](WorldObjectAnimal* model) { model->stop_pathing(); });
}

void WidgetHintFeed::on_dismiss_start()
{
	WidgetHintDrag::on_dismiss_start();
	if (m_widget_socket) m_widget_socket->start_ambient_behavior();
	TutorialFeed_00::start_cooldown(m_cooldown_duration);
}

// ---- Quick buy

Vec3 WidgetHintQuickBuy::WorldPositionTarget() const
{
	if (!BoardManager::has_empty_socket()) return VECTOR_INVALID; // A full board takes no candy.
	return position_of(HUD::Bottom()->TransformWidgetQuickBuy());
}

void WidgetHintQuickBuy::on_dismiss_start()
{
	WidgetHintTap::on_dismiss_start();
	TutorialQuickBuy_00::start_cooldown(m_cooldown_duration);
}

} // namespace game
