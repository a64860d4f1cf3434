// Which analytics event reports screens, popups, toasts, widgets and tutorials.
#include "game/ads/ui/promotions.h"
#include "game/analytics/metric_tracking.h"
#include "game/analytics/metrics_vocabulary.h"
#include "game/animals/animal.h"
#include "game/economy/ui/widget_perk_info.h"
#include "game/events/festival/ui/toast_festival_reward.h"
#include "game/events/festival/ui/toast_festival_timer.h"
#include "game/events/tournament/ui/toast_tournament_timer.h"
#include "game/habitat_ui/habitat/widget_animal_radial.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/toasts/toast_base.h"
#include "game/shop/ui/toasts/toast_product_pack_shop.h"
#include "game/shop/ui/toasts/toast_product_shop.h"
#include "game/tutorials/hints/widget_hint.h"
#include "game/tutorials/tutorial_base.h"
#include "game/ui/base/popup_base.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/managers/ui_manager.h"

namespace game {

using namespace MetricsVocabulary;
using namespace MetricTracking;
using Data = MetricData;

namespace {

// The listeners that take a piece of interface share one pattern: return on null, collect keys in
// a Data, then call track with a path that runs from the action to narrower subtypes. The name and
// show source are set before append_popup_show_data adds its keys, and that order is part of the
// report.
void on_popup_show_listener(const PopupBase* popup)
{
	if (!popup) return;
	Data data;
	data.set(DATA_KEY_POPUP_NAME, popup->ClassName()).set(DATA_KEY_SHOW_SOURCE, popup->ShowSource());
	track({DATA_KEY_DISPLAYED, SUBTYPE_UI, SUBTYPE_POPUP}, data.append_popup_show_data(popup));
}

void on_screen_show_listener(const ScreenBase* screen)
{
	// The null test has to come first, since the pointer is read below. The map screen raises the
	// same show event but is left out of the reports.
	if (!screen || is_any<ScreenMap>(screen)) return;
	Data data;
	data.set(DATA_KEY_SCREEN_NAME, screen->ClassName()).set(DATA_KEY_SHOW_SOURCE, screen->ShowSource());
	track({DATA_KEY_DISPLAYED, SUBTYPE_UI, SUBTYPE_SCREEN}, data.append_screen_show_data(screen));
}

// The caller picks the action through name. Its data may already hold keys, which are then set
// before the ones added here.
void on_toast_listener(Data data, const ToastBase* toast, const char* name)
{
	if (!toast) return;
	data.set_int(DATA_KEY_PRIORITY, toast->Priority()).append_widget_data(toast);
	if (is_any<ToastFestivalReward, ToastFestivalTimer>(toast)) data.append_festival_data();
	if (is_any<ToastTournamentTimer>(toast)) data.append_tournament_data();
	// The flag decides only the last part of the path: the two shop toasts and the cross promotion
	// end in promo, other toasts in gameplay.
	const bool is_promo = is_any<ToastProductShop, ToastProductPackShop, ToastCrossPromo>(toast);
	track({name, SUBTYPE_UI, SUBTYPE_TOAST, is_promo ? SUBTYPE_PROMO : SUBTYPE_GAMEPLAY}, data);
}

void on_toast_tweens_show_listener(const ToastBase* toast)
{
	// A null toast can be passed on, because on_toast_listener makes the test. The braces give it
	// an empty Data.
	on_toast_listener({}, toast, DATA_KEY_DISPLAYED);
}

void track_widget(const Data& data) { track({DATA_KEY_DISPLAYED, SUBTYPE_UI, SUBTYPE_WIDGET}, data); }

void on_widget_hint_show_listener(const WidgetHint* widget)
{
	if (widget) track_widget(Data().append_widget_data(widget));
}

void on_widget_animal_radial_show_listener(const WidgetAnimalRadial* widget)
{
	// Animal() is read only after the null test, so the whole chain sits behind it.
	if (widget) track_widget(Data().append_widget_data(widget).append_animal_data(widget->Animal()));
}

void on_widget_perk_info_show_listener(const WidgetPerkInfo* widget)
{
	if (widget) track_widget(Data().append_widget_data(widget).append_perk_data(widget->Definition()));
}

// Shared by the three tutorial listeners, which test for null before they dereference the step.
// Their own keys are set first, then the chain and tutorial names.
void track_tutorial(const char* name, const TutorialBase& step, Data data)
{
	data.set(DATA_KEY_TUTORIAL_CHAIN, step.ChainName()).set(DATA_KEY_TUTORIAL_NAME, step.ClassName());
	track({name, SUBTYPE_UI, SUBTYPE_TUTORIAL}, data);
}

void on_tutorial_show_listener(const TutorialBase* step)
{
	if (!step) return;
	track_tutorial(DATA_KEY_DISPLAYED, *step,
	               Data()
	                   .set(DATA_KEY_SHOW_SOURCE, step->ShowSource())
	                   .set(DATA_KEY_SECONDS_CHAIN, step->SecondsChain())
	                   .set(DATA_KEY_TIME, step->TimeDismissed()));
}

void on_tutorial_click_listener(const TutorialBase* step)
{
	if (!step) return;
	// A click reports how long the step has been shown, but not its show source, which the
	// displayed and dismissed events carry.
	track_tutorial(DATA_KEY_CLICKED, *step,
	               Data()
	                   .set(DATA_KEY_SECONDS_CHAIN, step->SecondsChain())
	                   .set(DATA_KEY_SECONDS_SHOWN, step->SecondsShown()));
}

void on_tutorial_dismiss_listener(const TutorialBase* step)
{
	if (!step) return;
	track_tutorial(DATA_KEY_DISMISSED, *step,
	               Data()
	                   .set(DATA_KEY_DISMISS_SOURCE, step->DismissSource())
	                   .set(DATA_KEY_SECONDS_CHAIN, step->SecondsChain())
	                   .set(DATA_KEY_SECONDS_SHOWN, step->SecondsShown())
	                   .set(DATA_KEY_SHOW_SOURCE, step->ShowSource()));
}

void on_ui_idle_listener() { track({DATA_KEY_IDLE, SUBTYPE_GAMEPLAY}); }

} // namespace

// Ties each listener to its event. The function is a template argument of listen, so changing a
// listener's parameters means checking them against what the event passes.
void MetricsManager::add_interface_listeners()
{
	listen<&on_popup_show_listener>(PopupBase::on_popup_show_event);
	listen<&on_screen_show_listener>(ScreenBase::on_screen_show_event);
	listen<&on_toast_tweens_show_listener>(ToastBase::on_toast_tweens_show_event);
	listen<&on_tutorial_click_listener>(TutorialBase::on_tutorial_click_event);
	listen<&on_tutorial_show_listener>(TutorialBase::on_tutorial_show_event);
	listen<&on_tutorial_dismiss_listener>(TutorialBase::on_tutorial_dismiss_event);
	listen<&on_ui_idle_listener>(UIManager::on_ui_idle_event);
	listen<&on_widget_hint_show_listener>(WidgetHint::on_widget_hint_show_event);
	listen<&on_widget_animal_radial_show_listener>(WidgetAnimalRadial::on_widget_animal_radial_show_event);
	listen<&on_widget_perk_info_show_listener>(WidgetPerkInfo::on_widget_perk_info_show_event);
}

} // namespace game
