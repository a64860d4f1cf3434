/*
 * Runs the interface from wake-up to shutdown and ties the other managers to it through events.
 * on_wake() puts up the loading picture, setup() connects the listeners and starts the other
 * managers, and show() opens the first screen; load events of the map and habitat screens then
 * raise and dismiss the picture. A change of language, festival, lineage, tournament or video
 * event ends in cache_localization(), which refills the names that labels insert and announces
 * them once. Most state is static, while scene objects are reached through Data(), which may be
 * null.
 */
#include "game/ui/managers/ui_manager.h"

#include "engine/content/texts.h"
#include "engine/core/loop.h"
#include "engine/core/random.h"
#include "engine/input/input.h"
#include "engine/motion/tween_values.h"
#include "engine/render/camera.h"
#include "engine/render/view.h"
#include "engine/system/languages.h"
#include "engine/ui/label.h"
#include "engine/ui/panel.h"
#include "engine/ui/root.h"
#include "engine/ui/touch/touch.h"
#include "engine/ui/ui_camera.h"
#include "framework/iap/iap_manager.h"
#include "game/ads/incentivize_manager.h"
#include "game/ads/video_event_manager.h"
#include "game/animals/habitats/lineage_manager.h"
#include "game/app/main.h"
#include "game/base/scene_helpers.h"
#include "game/cloud/cloud_patch_handler.h"
#include "game/cloud/ui/screen_cloud_patch.h"
#include "game/enums/ui_source.h"
#include "game/events/festival/festival_manager.h"
#include "game/events/lucky/lucky_event_manager.h"
#include "game/events/tournament/tournament_manager.h"
#include "game/fx/effects/visual_effects_manager.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/hud/alerts/alert_manager.h"
#include "game/hud/bars/hud.h"
#include "game/hud/bars/hud_bottom.h"
#include "game/hud/bars/hud_top.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/hud/screens/screen_map.h"
#include "game/hud/toasts/toaster.h"
#include "game/quests/achievements/achievement_manager.h"
#include "game/quests/quest_manager.h"
#include "game/save/saved.h"
#include "game/shop/product_manager.h"
#include "game/text/languages.h"
#include "game/text/number_texts.h"
#include "game/text/string_cache.h"
#include "game/tutorials/chains/tutorial_intro.h"
#include "game/tutorials/tutorial_manager.h"
#include "game/ui/base/mutex.h"
#include "game/ui/base/screen_base.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/helpers/ui_localize.h"
#include "game/ui/managers/input_handler.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/popups/popup_confirmation.h"

#include <algorithm>
#include <cmath>

namespace game {

// A local static is constructed at the first call, so the saved value does not depend on the order
// in which globals of different source files are initialised.
static Saved<std::string>& saved_language()
{
	static Saved<std::string> s_language{"UIManager::Language"};
	return s_language;
}
static Saved<NumberFormat>& saved_number_format()
{
	static Saved<NumberFormat> s_number_format{"UIManager::NumberFormat", NumberFormat::Default};
	return s_number_format;
}

// ---- Start and end

void UIManager::on_wake()
{
	ManagerSingleton::on_wake();
	const auto root = engine::Loop::current().root().in_children<engine::UIRoot>();
	// Moves the manager only if it is not yet somewhere below the interface root, so a deeper
	// placement there is kept.
	if (root && !object().is_within(root->object()))
		object().set_parent(root->object(), engine::SceneObject::Keep::Nothing);
	if (!m_panel_loading) return;
	m_panel_loading->object().set_active(true); // the game starts behind it
	m_panel_loading->set_alpha(1);
	show_loading_text();
}

void UIManager::setup()
{
	add_listeners();
	// Must come before refresh_camera_position() below, which chooses the camera's place by this
	// value and moves nothing while it is Invalid.
	s_aspect_ratio = get_aspect_ratio(engine::View::WIDTH, engine::View::HEIGHT);
	if (Data()) {
		HUD::setup(Data()->m_hud_bottom.get(), Data()->m_hud_top.get(), Data()->m_toaster.get(),
		           Data()->m_hud_root.get());
		for (const auto& hidden : {Data()->m_loading_spinner, Data()->m_global_input_block})
			if (hidden) hidden->set_active(false);
	}
	ScreenManager::setup();
	PopupManager::setup();
	IncentivizeManager::setup();
	TutorialManager::setup();
	AlertManager::setup();
	cache_localization();
	refresh_camera_position();
	// Writes the saved format back unchanged; the call matters because it also hands the format to
	// StringHelper and raises the change event.
	set_NumberFormat(saved_number_format());
}

void UIManager::show()
{
	if (CloudPatchHandler::IsCustomerSupportTool()) {
		// In this mode the map is not opened here, so its load-complete event cannot be relied on
		// to remove the loading picture. This call also shows the HUD, which is why the HUD is
		// dismissed after it.
		dismiss_loading_ux();
		ScreenManager::show<ScreenCloudPatch>({UISource::UIManager});
		HUD::dismiss(UISource::UIManager);
		return;
	}
	ScreenManager::show<ScreenMap>({UISource::UIManager});
	TutorialManager::show<TutorialIntro_00>();
}

void UIManager::shut_down()
{
	stop_listening();
	if (Data()) Data()->object().set_active(false);
}

void UIManager::on_stop_all_coroutines()
{
	// Tests the pointer itself, because the lock is created on first use and may not exist yet.
	if (s_mutex_input) s_mutex_input->on_stop_all_coroutines();
}

// ---- Listening

static void on_screen_dismiss_listener(ScreenBase*)
{
	// Closing one screen while another is still active leaves the world's fly-offs as they are.
	if (!ScreenManager::is_any_active()) FlyoffManager::toggle_depth(FlyoffDepth::World, true);
}

static void show_world_flyoffs() { FlyoffManager::toggle_depth(FlyoffDepth::World, true); }

// Hides the fly-offs over the world during the middle steps of the first tutorial.
static void on_tutorial_show_listener()
{
	// Both tests run each time and the later call wins: with step 02 complete but not 05 the
	// fly-offs are hidden, with both complete they end up visible. Swapping the two would hide
	// them for good once step 02 is done.
	if (TutorialManager::is_complete<TutorialIntro_02>())
		FlyoffManager::toggle_depth(FlyoffDepth::World, false);
	if (TutorialManager::is_complete<TutorialIntro_05>())
		FlyoffManager::toggle_depth(FlyoffDepth::World, true);
}

void UIManager::add_listeners()
{
	// Festival and lineage changes refresh the strings of several managers through
	// localize_managers(), which ends in cache_localization(). The tournament and video event
	// changes below go straight to cache_localization(), as they only need the inserted names.
	listen<&localize_managers>(FestivalManager::on_festival_state_changed_event);
	listen<&on_iap_purchase_attempt_failed_listener>(hadrix::IAPManager::on_purchase_attempt_failed_event);
	listen<&on_iap_purchase_initiated_listener>(hadrix::IAPManager::on_purchase_initiated_event);
	listen<&on_iap_receipt_validated_listener>(hadrix::IAPManager::on_receipt_validated_event);
	listen<&on_iap_receipt_invalidated_listener>(hadrix::IAPManager::on_receipt_invalidated_event);
	listen<&on_iap_receipt_delayed_listener>(hadrix::IAPManager::on_receipt_delayed_event);
	listen<&on_incent_complete_listener>(IncentivizeManager::on_incent_complete_event);
	listen<&on_incent_displayed_listener>(IncentivizeManager::on_incent_displayed_event);
	listen<&on_incent_failed_listener>(IncentivizeManager::on_incent_failed_event);
	listen<&on_input_back_button_listener>(InputHandler::on_input_back_button_event);
	listen<&on_input_menu_button_listener>(InputHandler::on_input_menu_button_event);
	listen<&localize_managers>(LineageManager::on_lineage_changed_event);
	listen<&refresh_lucky_event_panels>(LuckyEventManager::on_lucky_event_claimed_event);
	listen<&refresh_lucky_event_panels>(LuckyEventManager::on_lucky_event_complete_event);
	listen<&refresh_lucky_event_panels>(LuckyEventManager::on_lucky_event_paused_event);
	listen<&refresh_lucky_event_panels>(LuckyEventManager::on_lucky_event_unpaused_event);
	listen<&on_main_unpause_listener>(Main::on_main_unpause_event);
	listen<&developer_on_popup_confirmation_confirm_listener>(
	    PopupConfirmation::editor_on_popup_confirmation_confirm_event);
	listen<&developer_on_popup_confirmation_decline_listener>(
	    PopupConfirmation::editor_on_popup_confirmation_decline_event);
	listen<&on_screen_dismiss_listener>(ScreenBase::on_screen_dismiss_event);
	// Both screens use the same pair of handlers, so the loading picture rises at the start of
	// either load and fades at its completion.
	listen<&show_loading_ux>(ScreenHabitat::on_screen_habitat_load_start_event);
	listen<&dismiss_loading_ux>(ScreenHabitat::on_screen_habitat_load_complete_event);
	listen<&show_loading_ux>(ScreenMap::on_screen_map_load_start_event);
	listen<&dismiss_loading_ux>(ScreenMap::on_screen_map_load_complete_event);
	listen<&cache_localization>(TournamentManager::on_tournament_assign_league_event);
	listen<&cache_localization>(TournamentManager::on_tournament_enroll_event);
	listen<&cache_localization>(TournamentManager::on_tournament_state_changed_event);
	listen<&show_world_flyoffs>(TutorialBase::on_tutorial_dismiss_event);
	listen<&on_tutorial_show_listener>(TutorialBase::on_tutorial_show_event);
	listen<&on_press_listener>(engine::UITouch::on_press_event());
	listen<&cache_localization>(VideoEventManager::on_video_event_state_changed_event);
	listen<&on_language_changed_listener>(engine::Texts::on_language_changed_event());
}

// Shows one panel while the timed lucky event is paused, the other while it runs, and neither without an
// event.
void UIManager::refresh_lucky_event_panels()
{
	const bool is_paused = LuckyEventManager::IsPaused();
	if (Data() && Data()->m_panel_paused) Data()->m_panel_paused->set_active(is_paused);
	if (Data() && Data()->m_panel_play)
		Data()->m_panel_play->set_active(!is_paused && LuckyEventManager::IsActive());
}

void UIManager::on_main_unpause_listener()
{
	check_fallback_video_reward();
	restart_idle_time();
}

void UIManager::restart_idle_time()
{
	// Runs on each press, each release and each return from a pause, so the 60 seconds count from
	// the latest of these.
	wait_to_call([] { on_ui_idle_event(); }, s_wait_to_idle, 60.0);
}

void UIManager::on_press_listener(engine::SceneObject*, bool is_pressed)
{
	restart_idle_time();
	// Press and release both restart the idle time, but the tap effect appears on release alone.
	if (is_pressed) return;
	const engine::Camera camera = engine::UICamera::of(engine::Layer::UI);
	VisualEffectsManager::spawn(
	    VisualEffectType::TapInterface,
	    camera.screen_to_world({engine::UITouch::position().x, engine::UITouch::position().y, 0}));
}

// ---- The view

game::AspectRatio UIManager::get_aspect_ratio(float width, float height)
{
	// Widens the outer classes, so the limits are 0.74 and 0.51. For example, 1536 x 2048 gives
	// 0.75 and Ratio_3_4, 1080 x 1920 gives 0.5625 and Ratio_9_16, and 1080 x 2160 gives 0.5 and
	// Ratio_9_18. Narrower views, such as 1080 x 2340 with 0.46, also count as Ratio_9_18, and
	// wider ones as Ratio_3_4.
	constexpr float TOLERANCE = 0.01f;
	const float ratio = width / height;
	if (ratio >= 0.75f - TOLERANCE) return game::AspectRatio::Ratio_3_4;
	if (ratio <= 0.5f + TOLERANCE) return game::AspectRatio::Ratio_9_18;
	return game::AspectRatio::Ratio_9_16;
}

void UIManager::refresh_camera_position()
{
	const UIManager* const data = Data();
	if (data && data->m_camera_3D) {
		if (s_aspect_ratio == game::AspectRatio::Ratio_3_4)
			data->m_camera_3D->set_position(data->m_camera_3D_position_3_4);
		if (s_aspect_ratio == game::AspectRatio::Ratio_9_16)
			data->m_camera_3D->set_position(data->m_camera_3D_position_9_16);
		if (s_aspect_ratio == game::AspectRatio::Ratio_9_18)
			data->m_camera_3D->set_position(data->m_camera_3D_position_9_18);
		// Switched on after the move, so that a camera that was inactive does not start from its
		// old place.
		data->m_camera_3D->set_active(true);
	}
	// Raised even if the scene has no 3D camera, so listeners cannot take it as a sign that one
	// exists.
	on_ui_camera_reposition_event();
}

engine::Camera UIManager::Camera2D() { return engine::UICamera::of(engine::Layer::UI); }
engine::Camera UIManager::Camera3D() { return engine::UICamera::of(engine::Layer::WORLD); }

void UIManager::shake(float intensity, float duration)
{
	const engine::Ref<engine::SceneObject> target = Data() ? Data()->m_shake_target : nullptr;
	if (!target) return;
	// The origin is taken only when no shake is running. During a shake the target is already
	// displaced, and storing that position would let it drift a little further with each
	// overlapping call.
	if (!s_coroutine_shake) s_shake_origin = target->position();
	start_coroutine(shake_routine(target, std::clamp(intensity, 0.f, MAX_SHAKE_INTENSITY), duration),
	                s_coroutine_shake);
}

engine::Routine UIManager::shake_routine(engine::Ref<engine::SceneObject> target, float intensity,
                                         float duration)
{
	// Centres the random fraction on zero: an intensity of 2 gives offsets between -1 and 1 on
	// each axis.
	const auto offset = [intensity] { return (engine::Random::global().fraction() - 0.5f) * intensity; };
	// Counts the duration down in steps of 0.1 seconds, so 0.25 gives three jolts, at 0.25, 0.15
	// and 0.05 remaining. The target is tested again after each wait because it may be gone by
	// then.
	for (; target && duration > 0; duration -= UI_REFRESH_RATE) {
		// Each jolt starts from the stored origin, not from the current position, so the offsets
		// do not add up.
		target->set_position(s_shake_origin + engine::Vec3{offset(), offset(), 0});
		co_await WAIT_FOR_UI_REFRESH;
	}
	// Puts the target back exactly; with a duration of zero or less this is the only step that
	// runs.
	if (target) target->set_position(s_shake_origin);
}

bool UIManager::is_active(std::string_view class_name)
{
	return PopupManager::is_active(class_name) || ScreenManager::is_active(class_name) ||
	       TutorialManager::is_active(class_name);
}

Ptr<DecorationDefinition> UIManager::get_definition(DecorationType type)
{
	return FestivalManager::FeatureState() == FeatureState::Invalid ? nullptr
	                                                                : FestivalManager::get_definition(type);
}

bool UIManager::is_requested(CurrencyType type)
{
	return PopupManager::is_requested(type) || ScreenManager::is_requested(type);
}

// ---- Language and numbers

static std::string device_language_name()
{
	std::string device = engine::device_language();
	// Maps the codes "no" and "nn" to "nb" before the search, which compares only the start of the
	// device's code with those in the table.
	if (device.starts_with("no") || device.starts_with("nn")) device = "nb";
	if (device.starts_with("zh")) {
		// Either the script or the region can mark traditional Chinese: "zh-Hant" and "zh-TW" both
		// become "zh-Hant", while "zh-CN" or a plain "zh" becomes "zh-Hans".
		const bool is_traditional = device.find("Hant") != device.npos || device.ends_with("TW") ||
		                            device.ends_with("HK") || device.ends_with("MO");
		device = is_traditional ? "zh-Hant" : "zh-Hans";
	}
	// The first match wins, so if one code in the table were the start of another, the longer one
	// would have to come first.
	for (const Language& language : LANGUAGES)
		if (device.starts_with(language.code)) return std::string(language.name);
	return "English";
}

// Changes the language of the texts; returns false if it has none. Numbers and dates keep the device's
// regional format if the device uses the same language.
static bool speak(const std::string& name)
{
	const Language* const language = std::ranges::find(LANGUAGES, name, &Language::name);
	const std::vector<std::string> known = engine::Texts::languages();
	// The test for the end of the table must stay on the left, because the right side reads the
	// entry that was found.
	if (language == std::end(LANGUAGES) || std::ranges::find(known, language->code) == known.end())
		return false;
	const std::string device = engine::device_language();
	const std::string code(language->code);
	// With the code "de", a device set to "de-AT" keeps "de-AT" and its regional format, while a
	// device set to "en-US" gets plain "de".
	engine::set_player_language(device.starts_with(code) ? device : code);
	engine::Texts::set_language(code); // Last, because its listeners also write numbers.
	return true;
}

std::string UIManager::Language() { return saved_language(); }

void UIManager::set_Language(const std::string& name)
{
	// Stored only after the switch succeeded, so a name without texts never replaces the saved
	// choice.
	if (speak(name)) saved_language() = name;
}

void UIManager::load_language()
{
	if (s_is_language_loaded) return;
	// On the first start the device's language is also saved as the choice, so a later change of
	// the device's language no longer affects the game. A saved name is only applied, not written
	// again.
	if (const std::string saved = Language(); saved.empty())
		set_Language(device_language_name());
	else
		speak(saved);
	StringCache::cache();
	// Set last on purpose of order: while it is false, on_language_changed_listener() returns at
	// once, so this first load fills the string cache directly and does not raise the loading
	// picture.
	s_is_language_loaded = true;
}

void UIManager::on_language_changed_listener()
{
	if (!s_is_language_loaded) return;
	// Comes first because both the loading text and the names in cache_localization() are read
	// from this cache; later, they would still be in the previous language.
	StringCache::cache();
	show_loading_ux();
	localize_managers();
	// The picture covers the change of texts for one second and then begins its fade.
	wait_to_call(&dismiss_loading_ux, s_wait_to_dismiss_loading_ux, 1.0);
}

void UIManager::localize_managers()
{
	hadrix::IAPManager::localize_prices();
	AchievementManager::localize_strings();
	ProductManager::localize_strings();
	QuestManager::localize_strings();
	// Last, because it raises the event on which labels refresh, and by then the managers above
	// have renewed their strings.
	cache_localization();
}

void UIManager::cache_localization()
{
	using Key = LocalizationCacheType;
	using namespace StringCache;
	// The soft currency follows from the active lineage, so its names go stale when the lineage
	// changes, as the video event's currency names do when that event changes.
	const LineageType lineage = LineageManager::ActiveLineageType();
	const CurrencyType soft = LineageManager::get_currency_soft(lineage);
	const CurrencyType video_currency = VideoEventManager::ActiveCurrencyType();
	const std::pair<Key, std::string> names[] = {
	    {Key::CurrencyFestival, DISPLAY_NAMES_CURRENCY_TYPE[CurrencyType::Festival]},
	    {Key::CurrencyFestivalPlural, DISPLAY_NAMES_CURRENCY_TYPE_PLURAL[CurrencyType::Festival]},
	    {Key::CurrencyPremium, DISPLAY_NAMES_CURRENCY_TYPE[CurrencyType::Premium]},
	    {Key::CurrencyPremiumPlural, DISPLAY_NAMES_CURRENCY_TYPE_PLURAL[CurrencyType::Premium]},
	    {Key::CurrencySoft, DISPLAY_NAMES_CURRENCY_TYPE[soft]},
	    {Key::CurrencySoftPlural, DISPLAY_NAMES_CURRENCY_TYPE_PLURAL[soft]},
	    {Key::FestivalType, DISPLAY_NAMES_FESTIVAL_TYPE[FestivalManager::ActiveFestivalType()]},
	    {Key::LineageType, DISPLAY_NAMES_LINEAGE_TYPE[lineage]},
	    {Key::TournamentLineageType, DISPLAY_NAMES_LINEAGE_TYPE[TournamentManager::ActiveLineageType()]},
	    {Key::TournamentLeague, TournamentManager::ActiveLeagueName()},
	    {Key::VideoEventType, DISPLAY_NAMES_VIDEO_EVENT[VideoEventManager::ActiveVideoEventType()]},
	    {Key::VideoEventCurrency, DISPLAY_NAMES_CURRENCY_TYPE[video_currency]},
	    {Key::VideoEventCurrencyPlural, DISPLAY_NAMES_CURRENCY_TYPE_PLURAL[video_currency]},
	};
	// All names are stored before the single event below, so no listener sees a mix of old and new
	// ones.
	for (const auto& [key, name] : names) UILocalize::s_cache[key] = name;
	UILocalize::invoke_localization_cache_changed_event();
}

game::NumberFormat UIManager::NumberFormat() { return StringHelper::s_number_format; }

void UIManager::set_NumberFormat(game::NumberFormat format)
{
	saved_number_format() = format;
	StringHelper::set_number_format(format);
	// Raised after StringHelper has the new format, so that labels refreshing on it write their
	// numbers the new way.
	on_number_format_changed_event();
}

// ---- The loading picture

bool UIManager::IsLoading() { return Data() && QuibHelper::is_active(Data()->m_panel_loading); }

void UIManager::show_loading_text()
{
	if (Data() && Data()->m_loading_label)
		Data()->m_loading_label->set_text(StringCache::get_loading_screen_string());
}

void UIManager::show_loading_ux()
{
	UIManager* const data = Data();
	// A visible picture with no dismissal pending is fully up, so a repeated request ends here. If
	// it is visible but fading, the request goes on and brings it back.
	if (!data || !data->m_panel_loading || (IsLoading() && !s_wait_for_loading_dismiss)) return;
	s_wait_for_loading_dismiss.stop(); // The picture may still be fading out.
	PopupManager::dismiss_all();
	FlyoffManager::toggle_all_depths(false);
	data->m_panel_loading->object().set_active(true);
	// An interrupted fade may have left the panel partly transparent.
	data->m_panel_loading->set_alpha(1);
	// Without this, the fade could go on lowering the alpha of a panel that has to stay.
	UIHelper::stop(data->m_tween_loading_dismiss);
	show_loading_text();
	HUD::dismiss(UISource::UIManagerLoadingShow);
}

void UIManager::dismiss_loading_ux()
{
	// Comes before the test for scene data, so the HUD is requested even if there is no picture to
	// remove.
	HUD::show(UISource::UIManagerLoadingDismiss);
	if (!Data()) return;
	// Runs once the fade is over: the panel must stay active until then to be seen fading, and the
	// fly-offs return only when it is gone.
	const auto hide = [] {
		if (Data()->m_panel_loading) Data()->m_panel_loading->object().set_active(false);
		FlyoffManager::toggle_all_depths(true);
	};
	// The value returned by play() serves as the delay. While this wait is pending,
	// show_loading_ux() recognises the picture as fading and can cancel the hiding.
	wait_to_call(hide, s_wait_for_loading_dismiss, double(UIHelper::play(Data()->m_tween_loading_dismiss)));
}

} // namespace game
