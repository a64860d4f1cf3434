#include "game/board/ui/widget_candy.h"

#include "engine/motion/tween.h"
#include "engine/ui/label.h"
#include "engine/ui/sprite.h"
#include "game/board/board_manager.h"
#include "game/board/candy.h"
#include "game/board/candy_merge_data.h"
#include "game/board/ui/flyoff_candy.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/habitat_ui/habitat/widget_animal_bubble.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/widgets/widget_image.h"

namespace game {

using ObjectState = WidgetBoardObjectState;

// ---- What it shows

std::shared_ptr<game::BoardObject> WidgetCandy::BoardObject() const { return m_candy; }
game::CandySource WidgetCandy::CandySource() const
{
	return m_candy ? m_candy->CandySource() : game::CandySource::Invalid;
}
const CandyDefinition* WidgetCandy::Definition() const
{
	return m_candy ? m_candy->Definition().get() : nullptr;
}
int32_t WidgetCandy::Level() const { return m_candy ? m_candy->Level() : 0; }
bool WidgetCandy::CanFeed() const { return m_candy && m_candy->CanFeed(); }
bool WidgetCandy::CanSell() const { return m_candy && m_candy->CanSell(); }
bool WidgetCandy::IsDragAvailable() const
{
	return State() == ObjectState::Dragging || State() == ObjectState::Resting;
}

void WidgetCandy::populate(WidgetBoardSocket* widget_socket, std::shared_ptr<game::Candy> candy)
{
	WidgetBoardObject::populate(widget_socket);
	if (!widget_socket) return;
	set_alpha(1);
	set_candy(std::move(candy));
}

void WidgetCandy::set_candy(std::shared_ptr<game::Candy> candy)
{
	if (!candy) return;
	m_candy = std::move(candy);
	if (m_label_level) m_label_level->set_text(std::to_string(Level()));
	if (m_icon_candy) m_icon_candy->set_sprite(m_candy->SpriteName());
	refresh_highlights();
}

void WidgetCandy::clear()
{
	WidgetBoardObject::clear();
	m_candy.reset();
}

// ---- States

void WidgetCandy::begin_merge()
{
	set_state(ObjectState::CandyMerging);
	stop_highlights();
}

void WidgetCandy::make_ghost()
{
	WidgetBoardObject::make_ghost();
	set_alpha(m_alpha_ghost);
}

void WidgetCandy::set_alpha(float alpha)
{
	if (m_icon_candy) m_icon_candy->set_alpha(alpha);
	if (m_badge_level) m_badge_level->set_alpha(alpha);
}

void WidgetCandy::on_drag_drop_start()
{
	WidgetBoardObject::on_drag_drop_start();
	stop_highlights();
	on_widget_candy_drag_drop_start_event(*this);
}

void WidgetCandy::on_drag_drop_end()
{
	if (Current() != this) return;
	WidgetBoardObject::on_drag_drop_end();
	on_widget_candy_drag_drop_end_event(*this);
}

void WidgetCandy::play_tweens_show()
{
	UIHelper::play(CandySource() == game::CandySource::Replacement ? m_tweens_replacement : m_tweens_show);
}

// ---- Highlights

static void toggle_highlight(const engine::Ref<engine::Tween>& tween, bool is_shown)
{
	if (!tween || tween->object().active_self() == is_shown) return;
	tween->object().set_active(is_shown);
	is_shown ? void(UIHelper::play(tween)) : UIHelper::reset(tween, false);
}

void WidgetCandy::refresh_potential_feed()
{
	toggle_highlight(m_tween_potential_feed, WidgetAnimalBubble::is_active(m_candy));
}

// Runs whenever the candy appears: what it highlights may have ended while the board was hidden.
void WidgetCandy::refresh()
{
	WidgetBoardObject::refresh();
	refresh_highlights();
	refresh_lucky_event();
}

void WidgetCandy::refresh_highlights()
{
	refresh_potential_feed();
	refresh_potential_merge();
}

void WidgetCandy::refresh_potential_merge()
{
	const auto dragged = CurrentCandy();
	const bool is_shown = dragged && m_candy && State() == ObjectState::Resting &&
	                      dragged->SocketIndex() != m_candy->SocketIndex() &&
	                      dragged->Definition() == m_candy->Definition();
	if (is_shown && m_sprite_potential_merge)
		m_sprite_potential_merge->set_sprite_name(m_candy->SpriteName());
	toggle_highlight(m_tween_potential_merge, is_shown);
}

void WidgetCandy::refresh_lucky_event()
{
	toggle_highlight(m_tween_auto_merge, LuckyEventManager::is_active(LuckyEventType::AutoMerge));
}

void WidgetCandy::stop_highlights()
{
	toggle_highlight(m_tween_potential_feed, false);
	toggle_highlight(m_tween_potential_merge, false);
}

void WidgetCandy::add_listeners()
{
	WidgetBoardObject::add_listeners();
	listen<&WidgetCandy::refresh_highlights>(BoardManager::on_candy_box_opened_event);
	listen<&WidgetCandy::refresh_highlights>(BoardManager::on_candy_merged_event);
	listen<&WidgetCandy::refresh_highlights>(BoardManager::on_candy_removed_event);
	listen<&WidgetCandy::refresh_lucky_event>(LuckyEventManager::on_lucky_event_claimed_event);
	listen<&WidgetCandy::refresh_lucky_event>(LuckyEventManager::on_lucky_event_complete_event);
	listen<&WidgetCandy::refresh_lucky_event>(LuckyEventManager::on_lucky_event_paused_event);
	listen<&WidgetCandy::refresh_lucky_event>(LuckyEventManager::on_lucky_event_unpaused_event);
	listen<&WidgetCandy::refresh_potential_merge>(on_widget_candy_drag_drop_start_event);
	listen<&WidgetCandy::refresh_potential_merge>(on_widget_candy_drag_drop_end_event);
	listen<&WidgetCandy::refresh_potential_feed>(WidgetAnimalBubble::on_widget_animal_bubble_show_event);
	listen<&WidgetCandy::refresh_potential_feed>(WidgetAnimalBubble::on_widget_animal_bubble_dismiss_event);
}

// ---- Arriving

// Shows no second fly-off of the same class: the candy then appears at once.
template<class T> static void show_single_flyoff(FlyoffManager::Options options, const Ptr<Candy>& candy)
{
	if (FlyoffManager::is_active<T>(FlyoffDepth::UI))
		options.BezierOptions.execute_on_finished_event();
	else
		FlyoffManager::show_flyoff<T>(candy, options);
}

void WidgetCandy::show_flyoff()
{
	if (!WidgetSocket() || !m_candy || CandySource() == game::CandySource::Tutorial) return;
	const FlyoffManager::Options options = begin_flyoff(find_flyoff_start(CandySource()));
	switch (CandySource()) {
	case game::CandySource::Dequeue: FlyoffManager::show_flyoff<FlyoffCandyQueue>(m_candy, options); break;
	case game::CandySource::QuickBuy:
		FlyoffManager::show_flyoff<FlyoffCandyQuickBuy>(m_candy, options);
		break;
	case game::CandySource::Product: FlyoffManager::show_flyoff<FlyoffCandyProduct>(m_candy, options); break;
	case game::CandySource::ProductUpgradeAccept:
	case game::CandySource::VideoUpgradeAccept:
	case game::CandySource::VideoUpgradeProduct:
	case game::CandySource::VideoUpgradeQuickBuy:
		show_single_flyoff<FlyoffCandyUpgrade>(options, m_candy);
		break;
	case game::CandySource::Video:
	case game::CandySource::VideoUpgradeDecline:
		show_single_flyoff<FlyoffCandyVideo>(options, m_candy);
		break;
	default: FlyoffManager::show_flyoff<FlyoffCandy>(m_candy, options);
	}
}

} // namespace game
