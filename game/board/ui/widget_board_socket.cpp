#include "game/board/ui/widget_board_socket.h"

#include "engine/content/texts.h"
#include "engine/ui/sprite.h"
#include "engine/ui/touch/touch.h"
#include "framework/services/variables/ab_variables.h"
#include "game/animals/eggs/egg.h"
#include "game/animals/eggs/egg_box.h"
#include "game/animals/eggs/ui/flyoff_egg.h"
#include "game/board/board_manager.h"
#include "game/board/board_socket.h"
#include "game/board/candy.h"
#include "game/board/candy_box.h"
#include "game/board/candy_manager.h"
#include "game/board/ui/flyoff_candy.h"
#include "game/board/ui/widget_candy.h"
#include "game/board/ui/widget_candy_box.h"
#include "game/board/ui/widget_currency_box.h"
#include "game/board/ui/widget_egg.h"
#include "game/board/ui/widget_egg_box.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/ui/flyoff_currency.h"
#include "game/economy/wallet/currency_box.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/lucky/lucky_event_box.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/lucky/ui/widget_lucky_event_box.h"
#include "game/fx/effects/visual_effects_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/ui/helpers/ui_helper_places.h"
#include "game/ui/managers/ui_manager.h"

namespace game {

using ObjectState = WidgetBoardObjectState;

// ---- The socket

void WidgetBoardSocket::populate(game::BoardSocket* board_socket, engine::SceneObject* parent)
{
	remove_widget();
	m_board_socket = board_socket;
	m_parent = parent;
	if (!board_socket) return dismiss(true);
	show(true);
	create_widget();
}

std::shared_ptr<game::BoardObject> WidgetBoardSocket::BoardObject() const
{
	return m_board_socket ? m_board_socket->BoardObject() : nullptr;
}

engine::Vec3 WidgetBoardSocket::Center() const
{
	return m_collider ? m_collider->bounds().center : object().world_position();
}

bool WidgetBoardSocket::is_intersecting(const WidgetDragDrop* widget) const
{
	return widget && object().active_in_hierarchy() && UIHelper::contains_2D(m_collider.get(), widget);
}

bool WidgetBoardSocket::is_touched() const
{
	return m_board_socket && UIHelper::contains_2D(UIHelper::get_bounds_2D(m_collider.get()),
	                                               engine::UITouch::press_position());
}

// ---- The widget of the object

template<class W, class T>
static WidgetBoardObject* make(WidgetBoardSocket* socket, engine::SceneObject* parent)
{
	const auto object = std::dynamic_pointer_cast<T>(socket->BoardObject());
	W* const widget = object ? UIManager::create<W>(parent, true) : nullptr;
	if (widget) widget->populate(socket, object);
	return widget;
}

WidgetBoardObject* WidgetBoardSocket::make_widget()
{
	for (const auto make_kind :
	     {&make<WidgetCandy, Candy>, &make<WidgetCandyBox, CandyBox>, &make<WidgetCurrencyBox, CurrencyBox>,
	      &make<WidgetEgg, Egg>, &make<WidgetEggBox, EggBox>, &make<WidgetLuckyEventBox, LuckyEventBox>})
		if (WidgetBoardObject* const widget = make_kind(this, m_parent.get())) return widget;
	return nullptr;
}

bool WidgetBoardSocket::create_widget()
{
	if (m_widget || !m_parent || !BoardObject()) return false;
	attach_widget(make_widget());
	return bool(m_widget);
}

void WidgetBoardSocket::remove_widget()
{
	remove_widget_candy_ghost();
	if (WidgetBoardObject* const widget = detach_widget()) widget->return_to_pool(true);
}

WidgetBoardObject* WidgetBoardSocket::detach_widget()
{
	WidgetBoardObject* const widget = std::exchange(m_widget, nullptr).get();
	if (widget && widget->IsInputDisabled()) widget->enable_input(this);
	return widget;
}

void WidgetBoardSocket::attach_widget(WidgetBoardObject* widget)
{
	m_widget = widget;
	if (!widget) return;
	widget->move_to(this);
	if (IsInputDisabled()) widget->disable_input(this);
}

ObjectState WidgetBoardSocket::State() const { return m_widget ? m_widget->State() : ObjectState::Invalid; }

void WidgetBoardSocket::show_flyoff()
{
	if (m_widget) m_widget->show_flyoff();
}

void WidgetBoardSocket::play_tweens_show()
{
	if (m_widget) m_widget->play_tweens_show();
}

void WidgetBoardSocket::create_widget_candy_ghost()
{
	const auto* const shown = get_widget<WidgetCandy>();
	if (HasGhost() || !shown || !shown->Candy()) return;
	m_widget_candy_ghost = UIManager::create<WidgetCandy>(m_parent.get(), true);
	if (!m_widget_candy_ghost) return;
	m_widget_candy_ghost->object().set_sibling_index(0); // beneath all candies
	m_widget_candy_ghost->populate(this, shown->Candy());
	m_widget_candy_ghost->make_ghost();
}

void WidgetBoardSocket::remove_widget_candy_ghost()
{
	if (const auto ghost = std::exchange(m_widget_candy_ghost, nullptr)) ghost->return_to_pool(true);
}

// ---- Each frame

void WidgetBoardSocket::update(float delta)
{
	update_hover();
	// An opening box and merging candies are still shown after the board has replaced them.
	const bool is_behind = State() == ObjectState::BoxOpening || State() == ObjectState::CandyMerging;
	if (m_widget && !is_behind && m_widget->BoardObject() != BoardObject()) remove_widget();
	create_widget();
	if (m_widget) m_widget->update(delta);
}

void WidgetBoardSocket::update_hover()
{
	const WidgetDragDrop* const dragged = WidgetDragDrop::Current();
	const bool is_hovered = dragged && dragged != m_widget.get() && is_intersecting(dragged);
	const std::string& name = !is_hovered ? m_sprite_name_normal
	                          : m_widget  ? m_sprite_name_hover_filled
	                                      : m_sprite_name_hover_empty;
	if (m_sprite && m_sprite->sprite_name() != name) m_sprite->set_sprite_name(name);
}

// ---- Dropping

void WidgetBoardSocket::on_widget_candy_drag_drop_start_listener(WidgetCandy& widget)
{
	if (&widget == m_widget.get()) create_widget_candy_ghost();
}

void WidgetBoardSocket::on_widget_candy_drag_drop_end_listener(WidgetCandy& widget)
{
	if (widget.State() != ObjectState::Dragging || (m_widget && State() != ObjectState::Resting)) return;
	const Ptr<Candy> dropped = widget.Candy();
	if (!m_board_socket || !dropped || !dropped->IsOnBoard() || !is_intersecting(&widget)) return;
	const auto candy = std::dynamic_pointer_cast<Candy>(BoardObject());
	const int32_t level = candy ? candy->Level() : 0;
	if (level != dropped->Level() || level < PlayerManager::get_merge_level_max())
		BoardManager::move_object(dropped, m_board_socket);
	else
		show_flyoff_text(engine::Texts::get(CandyManager::get_definition(level + 1)
		                                        ? "PHRASE_MERGE_LEVEL_MAX"
		                                        : "PHRASE_MERGE_LEVEL_MAX_LAST"));
}

// ---- Leaving for the queue

void WidgetBoardSocket::on_board_socket_free_up_listener(game::BoardSocket& socket)
{
	if (&socket != m_board_socket) return;
	show_flyoff_to_queue();
	remove_widget();
}

// Only shows the festival currency; FestivalManager credits it.
void WidgetBoardSocket::on_merge_combo_ended_listener(game::BoardSocket& socket, int32_t length, int32_t)
{
	if (&socket != m_board_socket || !ScreenHabitat::IsScreenIdle() || !FestivalManager::IsActive()) return;
	if (const double amount = FestivalManager::get_currency_festival_per_merge_combo(length); amount > 0)
		FlyoffManager::show_flyoffs(this, CurrencyType::Festival, amount, this, /*show_text=*/true,
		                            /*add_duration_text=*/false);
}

void WidgetBoardSocket::show_flyoff_to_queue()
{
	engine::SceneObject* const queue = HUD::Top() ? HUD::Top()->FlyoffDestinationQueuedObjects() : nullptr;
	const FlyoffManager::Options options{.BezierOptions = {.Start = this, .End = queue, .IsEndMoving = true}};
	if (!queue) return;
	if (const auto* const candy = get_widget<WidgetCandy>(); candy && candy->Candy())
		FlyoffManager::show_flyoff<FlyoffCandy>(candy->Candy()->Definition(), options);
	if (const auto* const box = get_widget<WidgetCandyBox>(); box && box->CandyBox())
		FlyoffManager::show_flyoff(box->CandyBox(), options);
	if (const auto* const box = get_widget<WidgetEggBox>(); box && box->EggBox()) {
		const Ptr<EggDefinition>& definition = box->EggBox()->Definition();
		if (box->EggBox()->IsHybrid()) FlyoffManager::show_flyoff<FlyoffEggBoxHybrid>(definition, options);
		FlyoffManager::show_flyoff<FlyoffEggBox>(definition, options);
	}
}

// ---- Effects

void WidgetBoardSocket::play_particle_system_merge(int32_t combo_length)
{
	const bool is_auto = LuckyEventManager::is_active(LuckyEventType::AutoMerge);
	VisualEffectsManager::spawn(is_auto ? VisualEffectType::CandyMergedAuto : VisualEffectType::CandyMerged,
	                            this);
	if (get_widget<WidgetCandy>())
		VisualEffectsManager::spawn(BoardManager::get_combo_visual_effect_type_burst(combo_length), this);
}

void WidgetBoardSocket::show_flyoff_xp(const Ptr<Candy>& candy)
{
	if (!candy || candy->CandySource() != CandySource::ReturnToPlayer ||
	    PlayerManager::Level() > hadrix::ABVariables::XP_MAX_LEVEL_FLYOFFS)
		return;
	FlyoffManager::show_flyoffs(this, CurrencyType::XP, CandyManager::get_amount_xp(candy), this,
	                            /*show_text=*/false, /*add_duration_text=*/false);
}

void WidgetBoardSocket::show_flyoffs(const CurrencyDelta& delta)
{
	FlyoffManager::show_flyoff<FlyoffTextUpCurrencyBox>(
	    {.BezierOptions = {.Start = this}, .Text = StringHelper::build_string(delta, 0)});
	FlyoffManager::show_flyoffs(this, delta, this, /*show_text=*/false, /*add_duration_text=*/false);
}

// ---- Life

void WidgetBoardSocket::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetBoardSocket::on_board_socket_free_up_listener>(BoardManager::on_board_socket_free_up_event);
	listen<&WidgetBoardSocket::on_removed_listener<Candy>>(BoardManager::on_candy_removed_event);
	listen<&WidgetBoardSocket::on_removed_listener<CandyBox>>(BoardManager::on_candy_box_removed_event);
	listen<&WidgetBoardSocket::on_removed_listener<CurrencyBox>>(BoardManager::on_currency_box_removed_event);
	listen<&WidgetBoardSocket::on_removed_listener<Egg>>(BoardManager::on_egg_removed_event);
	listen<&WidgetBoardSocket::on_removed_listener<EggBox>>(BoardManager::on_egg_box_removed_event);
	listen<&WidgetBoardSocket::on_removed_listener<LuckyEventBox>>(
	    BoardManager::on_lucky_event_box_removed_event);
	listen<&WidgetBoardSocket::on_merge_combo_ended_listener>(BoardManager::on_merge_combo_ended_event);
	listen<&WidgetBoardSocket::on_widget_candy_drag_drop_start_listener>(
	    WidgetCandy::on_widget_candy_drag_drop_start_event);
	listen<&WidgetBoardSocket::on_widget_candy_drag_drop_end_listener>(
	    WidgetCandy::on_widget_candy_drag_drop_end_event);
}

void WidgetBoardSocket::toggle_additional_input(bool is_available)
{
	if (m_widget) is_available ? m_widget->enable_input(this) : m_widget->disable_input(this);
}

void WidgetBoardSocket::on_disable()
{
	WidgetBase::on_disable();
	remove_widget_candy_ghost();
}

} // namespace game
