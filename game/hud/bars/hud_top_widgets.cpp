// The top HUD's contextual widgets, and the fly-offs into its queue counter.
#include "game/animals/eggs/egg_manager.h"
#include "game/animals/eggs/ui/flyoff_egg.h"
#include "game/animals/eggs/ui/toast_egg_hybrid.h"
#include "game/animals/habitats/habitat_manager.h"
#include "game/base/scene_helpers.h"
#include "game/board/candy_definition.h"
#include "game/board/queue_manager.h"
#include "game/board/queued_candy.h"
#include "game/board/queued_egg.h"
#include "game/board/ui/flyoff_candy.h"
#include "game/board/ui/widget_queued_objects.h"
#include "game/economy/player/lock_texts.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/ui/widget_currency.h"
#include "game/economy/wallet/currency_texts.h"
#include "game/enums/candy_box_type.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/hud/flyoffs/flyoff_texts.h"
#include "game/hud/toasts/toaster.h"
#include "game/quests/objectives/widget_egg_objective.h"
#include "game/quests/objectives/widget_habitat_objective.h"
#include "game/quests/quest_manager.h"
#include "game/quests/ui/widget_quest_display.h"
#include "game/ui/managers/screen_manager.h"

namespace game {

// ---- Toggles

// Clears the flag unless the widget is already shown as wanted.
static void toggle(WidgetBase* widget, bool is_visible, bool& is_tween_skipped)
{
	// A dismissal has no such shortcut: it is passed on even if the widget is already hidden, and
	// it clears the flag.
	if (!widget || (is_visible && widget->IsIdle())) return;
	if (is_visible)
		widget->show(is_tween_skipped);
	else
		widget->dismiss(is_tween_skipped);
	// This is a reference to a field of the bar, so the reset outlives the call. The egg
	// objective, habitat objective and quest toggles share one field; the queue has its own.
	is_tween_skipped = false;
}

void HUDTop::toggle_egg_objective(bool is_visible)
{
	m_wait_to_toggle_egg_objective.stop();
	// A habitat objective outranks an egg objective: with both active, only the habitat one may
	// show.
	is_visible = is_visible && EggManager::IsUnlocked() && EggManager::ActiveObjective() &&
	             !HabitatManager::ActiveObjective() && ScreenManager::is_active<ScreenHabitat>();
	toggle(m_widget_egg_objective.get(), is_visible, m_is_tween_skipped_on_quests);
}

void HUDTop::toggle_habitat_objective(bool is_visible)
{
	m_wait_to_toggle_habitat_objective.stop();
	// This one asks for is_home_active(), where the other three toggles ask for ScreenHabitat.
	is_visible = is_visible && HabitatManager::ActiveObjective() && ScreenManager::is_home_active();
	toggle(m_widget_habitat_objective.get(), is_visible, m_is_tween_skipped_on_quests);
}

void HUDTop::toggle_quest_display(bool is_visible)
{
	m_wait_to_toggle_quest_display.stop();
	// The level test is inclusive: with a requirement of 5, the quests appear at level 5.
	is_visible = is_visible && WidgetQuestDisplay::IsUnlocked() &&
	             ScreenManager::is_active<ScreenHabitat>() &&
	             PlayerManager::Level() >= QuestManager::PlayerLevelRequirement();
	toggle(m_widget_quest_display.get(), is_visible, m_is_tween_skipped_on_quests);
}

void HUDTop::toggle_queued_objects(bool is_visible)
{
	m_wait_to_toggle_queued_objects.stop();
	is_visible = is_visible && ScreenManager::is_active<ScreenHabitat>() && QueueManager::NumQueued() != 0;
	// The queue widget tweens only if the quest display and an objective are both active. If
	// either is missing, it appears or disappears at once.
	if (!QuibHelper::is_active(m_widget_quest_display) || !TransformWidgetObjective())
		m_is_tween_skipped_on_queue = true;
	toggle(m_widget_queued_objects.get(), is_visible, m_is_tween_skipped_on_queue);
}

void HUDTop::toggle_all_widgets(bool is_visible)
{
	// The queue comes last because its toggle looks at whether the quest display and an objective
	// are active, which the three calls before it may change.
	toggle_egg_objective(is_visible);
	toggle_habitat_objective(is_visible);
	toggle_quest_display(is_visible);
	toggle_queued_objects(is_visible);
}

void HUDTop::wait_to_toggle_egg_objective(bool is_visible)
{
	// The conditions are tested when the delay ends, not now, so an objective that is gone by then
	// is not shown. The other delayed toggles work the same way.
	wait_to_call([=, this] { toggle_egg_objective(is_visible); }, m_wait_to_toggle_egg_objective,
	             m_delay_egg_objective);
}

void HUDTop::wait_to_toggle_habitat_objective(bool is_visible)
{
	wait_to_call([=, this] { toggle_habitat_objective(is_visible); }, m_wait_to_toggle_habitat_objective,
	             m_delay_habitat_objective);
}

void HUDTop::wait_to_toggle_quest_display(bool is_visible)
{
	wait_to_call([=, this] { toggle_quest_display(is_visible); }, m_wait_to_toggle_quest_display,
	             m_delay_quest_display);
}

void HUDTop::wait_to_toggle_queued_objects(bool is_visible)
{
	wait_to_call([=, this] { toggle_queued_objects(is_visible); }, m_wait_to_toggle_queued_objects,
	             m_delay_queued_objects);
}

bool HUDTop::is_idle(std::string_view class_name) const
{
	const WidgetBase* const widgets[] = {m_widget_egg_objective.get(), m_widget_habitat_objective.get(),
	                                     m_widget_quest_display.get(), m_widget_queued_objects.get()};
	// A class that is not among the four, or whose widget is unset, gives false. The bar itself
	// must also be idle.
	for (const WidgetBase* const widget : widgets)
		if (widget && widget->class_name() == class_name) return IsIdle() && widget->IsIdle();
	return false;
}

// ---- What sets the toggles off

void HUDTop::on_egg_objective_changed_listener(const Ptr<ObjectiveDefinition>& definition)
{
	// An empty definition means that there is no objective any more, so the widget is asked to
	// leave.
	wait_to_toggle_egg_objective(bool(definition));
}

void HUDTop::on_habitat_objective_changed_listener(const Ptr<ObjectiveDefinition>& definition)
{
	// The two requests are opposites: a new habitat objective sends the egg objective away, and
	// its end lets the egg objective return if one is still active. Each waits for its own delay.
	wait_to_toggle_egg_objective(!definition);
	wait_to_toggle_habitat_objective(bool(definition));
}

void HUDTop::on_feed_mode_listener(bool is_feed_mode)
{
	// Feeding clears away the quests and the queue but leaves the objectives in view.
	wait_to_toggle_quest_display(!is_feed_mode);
	wait_to_toggle_queued_objects(!is_feed_mode);
}

void HUDTop::on_move_mode_listener(bool is_move_mode)
{
	// Moving clears all four; leaving the mode asks for all of them, and each returns only if its
	// own conditions hold.
	wait_to_toggle_egg_objective(!is_move_mode);
	wait_to_toggle_habitat_objective(!is_move_mode);
	wait_to_toggle_quest_display(!is_move_mode);
	wait_to_toggle_queued_objects(!is_move_mode);
}

void HUDTop::on_queue_candy_changed_listener(const Ptr<QueuedCandy>& candy, bool is_queued)
{
	// Runs for additions and removals alike, so the widget leaves with the last queued object. It
	// comes before the fly-off so that the destination has been asked to show when the fly-off
	// sets out.
	toggle_queued_objects(QueueManager::NumQueued() > 0);
	if (is_queued) show_flyoff(candy);
}

void HUDTop::on_queue_egg_changed_listener(const Ptr<QueuedEgg>& egg, bool is_queued)
{
	toggle_queued_objects(QueueManager::NumQueued() > 0);
	if (is_queued) show_flyoff(egg);
}

void HUDTop::on_screen_show_listener()
{
	// Both flags must be set before refresh(), whose toggles read and clear them. The widgets then
	// change together with the screen instead of tweening after it.
	m_is_tween_skipped_on_queue = true;
	if (WidgetQuestDisplay::IsUnlocked()) m_is_tween_skipped_on_quests = true;
	refresh();
}

// ---- Widgets and anchors

WidgetEggObjective* HUDTop::get_widget_egg_objective() const { return m_widget_egg_objective.get(); }

engine::SceneObject* HUDTop::FlyoffDestinationEggPoint() const
{
	// The widget need not be visible for this; null means that it is unset.
	return m_widget_egg_objective ? m_widget_egg_objective->FlyoffDestination() : nullptr;
}

engine::SceneObject* HUDTop::FlyoffOriginEggObjective() const
{
	return m_widget_egg_objective ? m_widget_egg_objective->FlyoffOrigin() : nullptr;
}

engine::SceneObject* HUDTop::FlyoffDestinationHabitatPoint() const
{
	return m_widget_habitat_objective ? m_widget_habitat_objective->FlyoffDestination() : nullptr;
}

WidgetQuest* HUDTop::get_widget(const Ptr<Quest>& quest) const
{
	return m_widget_quest_display ? m_widget_quest_display->get_widget(quest) : nullptr;
}

WidgetQuest* HUDTop::get_widget(QuestCategory category) const
{
	return m_widget_quest_display ? m_widget_quest_display->get_widget(category) : nullptr;
}

engine::SceneObject* HUDTop::FlyoffDestinationQueuedObjects() const
{
	return SceneNode(m_widget_queued_objects).get();
}

engine::SceneObject* HUDTop::TransformWidgetObjective() const
{
	// Only active widgets count, and the habitat objective is preferred, in line with its
	// precedence in toggle_egg_objective().
	if (QuibHelper::is_active(m_widget_habitat_objective)) return &m_widget_habitat_objective->object();
	return QuibHelper::is_active(m_widget_egg_objective) ? &m_widget_egg_objective->object() : nullptr;
}

// ---- Fly-offs

// Returns false, and shows nothing, while another fly-off of the class is in flight.
template<class T>
static bool show_single_flyoff(const QueuedCandy& candy, const FlyoffManager::Options& options)
{
	if (FlyoffManager::is_active<T>(FlyoffDepth::UI)) return false;
	FlyoffManager::show_flyoff<T>(candy.Definition(), options);
	return true;
}

void HUDTop::show_flyoff(const Ptr<QueuedCandy>& candy)
{
	if (!candy) return;
	// Every fly-off below shares this destination and a text chosen by the candy's source.
	const FlyoffManager::Options options{.BezierOptions = {.End = FlyoffDestinationQueuedObjects()},
	                                     .Text = StringHelper::get_candy_flyoff_text(candy->Source())};
	using enum CandySource;
	switch (candy->Source()) {
	case Enqueue:
	case LuckyEvent:
	case QuickBuy:
	case Product:
	case ReturnToPlayer:
	case Reward: return; // these bring their own fly-off
	case ProductUpgradeAccept:
	case VideoUpgradeAccept:
	case VideoUpgradeProduct:
	case VideoUpgradeQuickBuy:
		// If an upgrade fly-off is already in flight, this candy falls through to the plain box
		// fly-off at the end, so its arrival is still shown. The video case below does the same.
		if (show_single_flyoff<FlyoffCandyUpgrade>(*candy, options)) return;
		break;
	case Video:
	case VideoUpgradeDecline:
		if (show_single_flyoff<FlyoffCandyVideo>(*candy, options)) return;
		break;
	default: break;
	}
	// Reached by sources that have no case of their own and by candies whose special fly-off was
	// taken.
	FlyoffManager::show_flyoff(CandyBoxType::Default, options);
}

void HUDTop::show_flyoff(const Ptr<QueuedEgg>& egg)
{
	if (!egg || !egg->Definition()) return;
	using enum EggSource;
	const EggSource source = egg->Source();
	// Eggs from these sources get no fly-off here.
	if (source == EggPoint || source == Enqueue || source == LuckyEvent || source == Quest) return;
	const Ptr<EggDefinition>& definition = egg->Definition();
	engine::SceneObject* const end = FlyoffDestinationQueuedObjects();
	// Hybrids are tested first, so a hybrid gets its own fly-off whatever its egg type. It starts
	// from the hybrid toast if there is a toaster. An egg whose type is Invalid flies as a box,
	// the rest as eggs.
	if (definition->IsHybrid())
		FlyoffManager::show_flyoff<FlyoffEggHybrid>(
		    definition, 0, HUD::Toaster() ? HUD::Toaster()->get_flyoff_origin<ToastEggHybrid>() : nullptr,
		    end);
	else if (definition->EggType() == EggType::Invalid)
		FlyoffManager::show_flyoff<FlyoffEggBox>(definition, 0, nullptr, end);
	else
		FlyoffManager::show_flyoff<FlyoffEgg>(definition, 0, nullptr, end);
}

void HUDTop::on_product_candy_purchased_listener(ProductCandy&, const Ptr<Candy>&, const CurrencyDelta& price,
                                                 PurchaseType, ValidationBehavior*)
{
	// With a threshold of 5, a purchase at level 4 shows its price and one at level 5 does not.
	// Prices in other currencies are not shown at any level.
	if (PlayerManager::Level() >= m_player_level_threshold_product_candy || !price.IsCurrencySoft()) return;
	const WidgetCurrency* const widget = get_widget(CurrencyType::Soft);
	// The text starts at the soft counter, so without an active one there is nowhere to show it.
	if (!widget) return;
	FlyoffManager::show_flyoff<FlyoffTextDown>({.BezierOptions = {.Start = widget->FlyoffTextOrigin()},
	                                            .Text = StringHelper::build_string(price, -1)});
}

} // namespace game
