// Interface-wide services: language, dimmers, the global input lock, waiting for videos and purchases, and
// navigation.
#pragma once

#include "engine/core/event.h"
#include "engine/core/function.h"
#include "engine/objects/component.h"
#include "engine/values/math.h"
#include "game/base/manager_singleton.h"
#include "game/enums/aspect_ratio.h"
#include "game/enums/backdrop_type.h"
#include "game/enums/currency_type.h"
#include "game/enums/incent_type.h"
#include "game/enums/number_format.h"
#include "game/resources/resource_manager.h"
#include "game/ui/base/scoped_lock.h"
#include "game/ui/managers/backdrop_definition.h"
#include "game/ui/managers/ui_template_manager.h"

#include <algorithm>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
struct Camera;
class TweenValues;
class UILabel;
class UIPanel;
} // namespace engine

namespace hadrix {
struct IAPOffer;
struct IAPReceipt;
struct IAPTransactionInfo;
} // namespace hadrix

namespace game {

class DecorationDefinition;
class HUDBottom;
class HUDTop;
class Mutex;
class ProductMetaData;
class Quest;
class Toaster;
class UIBase;
enum class DecorationType : int32_t;
enum class UISource : int32_t;

class UIManager : public ManagerSingleton<UIManager> {
	COMPONENT(UIManager, ManagerSingleton<UIManager>)
	FIELDS(m_definitions_backdrop, m_panel_backdrop_2D, m_tween_backdrop_2D, m_panel_backdrop_faint,
	       m_panel_backdrop_loading, m_global_input_block, m_hud_root, m_hud_bottom, m_hud_top, m_toaster,
	       m_panel_loading, m_loading_label, m_tween_loading_dismiss, m_loading_spinner, m_panel_paused,
	       m_panel_play, m_camera_3D, m_camera_3D_position_3_4, m_camera_3D_position_9_16,
	       m_camera_3D_position_9_18, m_shake_target)
	ACTIONS(on_faded_backdrop_touch, on_global_input_block_touch)

	static constexpr float TIMER_POLL_RATE = 0.5f; // seconds
	static constexpr float UI_REFRESH_RATE = 0.1f; // seconds
	static constexpr float RESOLVE_DELAY = 0.15f;
	static constexpr float INCENT_TIMEOUT = 15;
	static constexpr float MAX_SHAKE_INTENSITY = 2; // units
	static constexpr float ALPHA_MIN = 0.01f;
	static constexpr float DEFAULT_DELAY = 0.25f; // seconds
	static constexpr int32_t STARTING_RENDER_QUEUE = 3000;
	static constexpr engine::Wait WAIT_FOR_TIMER{engine::Wait::Update, 0.5};
	static constexpr engine::Wait WAIT_FOR_UI_REFRESH{engine::Wait::Update, 0.1};

	// ---- Start and end
	static void load_language(); // only the first call has an effect
	static void setup();
	static void show(); // the first screen
	static void shut_down();

	// ---- The view
	static game::AspectRatio AspectRatio() { return s_aspect_ratio; }
	static game::AspectRatio get_aspect_ratio(float width, float height);
	static engine::Camera Camera2D(); // of the interface
	static engine::Camera Camera3D(); // of the world
	static void refresh_camera_position();
	// Jolts the scene's shake target by up to half the intensity, in units, for a duration in seconds.
	// Replaces a running shake. Does nothing in a scene without a target.
	static void shake(float intensity, float duration);
	static inline engine::Event<> on_ui_camera_reposition_event;
	static inline engine::Event<> on_ui_idle_event; // after a minute without a touch

	// ---- Language and numbers
	static std::string Language(); // the player's choice, such as "German"; empty if unset
	static void set_Language(const std::string& name); // ignores a language without texts
	static game::NumberFormat NumberFormat();
	static void set_NumberFormat(game::NumberFormat format);
	static inline engine::Event<> on_number_format_changed_event; // labels with large numbers refresh on it
	static void localize_managers();
	static void cache_localization(); // names that labels insert into their texts

	// ---- The loading picture
	static bool IsLoading();
	static void show_loading_ux();
	static void dismiss_loading_ux();

	// ---- Making and finding pieces
	template<class T>
	static T* create(const ResourceID& resource_id, engine::SceneObject* parent, bool reset_transform = false)
	{
		return ResourceManager::create<T>(resource_id, parent, reset_transform);
	}
	template<class T>
	static T* create(engine::SceneObject* parent, bool reset_transform = false) // from its template
	{
		const ResourceID* const resource_id = UITemplateManager::get_resource_id<T>();
		return resource_id ? create<T>(*resource_id, parent, reset_transform) : nullptr;
	}
	static bool is_active(std::string_view class_name); // a popup, screen or tutorial step
	template<class T> static bool is_active() { return is_active(T::CLASS_NAME); }
	static bool is_requested(CurrencyType type); // whether the top popup or screen wants that counter shown
	// The running festival's decoration; null while its state is Invalid.
	static std::shared_ptr<DecorationDefinition> get_definition(DecorationType type);
	static int32_t ResourceLoadCounter() { return s_resource_load_counter; }
	static void set_ResourceLoadCounter(int32_t count) { s_resource_load_counter = std::clamp(count, 0, 60); }

	// ---- Dimmers. One panel serves all requests, at the depth of the highest. TutorialFaint and Loading
	// have panels of their own; Loading only takes touches, so what is dimmed beneath it stays dimmed. Pieces
	// pass themselves as the requester; managers use the template forms.
	static void enable_backdrop(engine::Component* requester, BackdropType type, bool is_instant);
	static void disable_backdrop(engine::Component* requester, BackdropType type);
	template<class T> static void enable_backdrop(BackdropType type, bool is_instant)
	{
		enable_class_backdrop(T::CLASS_NAME, type, is_instant);
	}
	template<class T> static void disable_backdrop(BackdropType type)
	{
		disable_class_backdrop(T::CLASS_NAME, type);
	}
	static const BackdropDefinition* get_definition(BackdropType type);
	static float get_alpha(BackdropType type);   // 0 without a definition
	static float get_alpha(int32_t depth);       // of the first definition with that depth, else 0
	static int32_t get_depth(BackdropType type); // 0 without a definition
	static int32_t get_faded_request_count();    // of all types
	static int32_t get_faded_request_count(BackdropType type);
	static int32_t get_faded_request_count(const BackdropDefinition* definition); // 0 for null
	static int32_t get_faded_target_depth();
	static float get_faded_target_alpha();
	// The dimmer of a tutorial step stays for a second, so that it does not blink before the next step. Call
	// this when what follows has arrived sooner: dimmers without requests then fade out at once.
	static void release_kept_backdrops();
	void on_faded_backdrop_touch();

	// ---- The global input lock: see Mutex for the kinds of request
	static Mutex& MutexInput();
	static bool IsInputLocked();
	static ScopedLock disable_input_scoped() { return ScopedLock(MutexInput()); } // the form for routines
	static void disable_input(engine::Component* requester, engine::RoutineHandle routine);
	static void disable_input(engine::Component* requester);
	static void enable_input(engine::Component* requester, engine::RoutineHandle routine);
	static void enable_input(engine::Component* requester);
	static engine::Routine disable_input(engine::Ref<engine::Component> requester,
	                                     std::function<engine::RoutineHandle()> routine_source);
	void on_global_input_block_touch();

	// ---- Rewarded videos and offers
	static void show_incent(UIBase* requester, IncentType type);
	static bool IsIncentPending() { return bool(s_coroutine_incent_timeout); }
	static UIBase* IncentRequester();
	static IncentType PendingIncentType() { return s_pending_incent_type; } // until it is displayed or fails
	static void stop_incent_timeout(bool is_ux_dismissed);
	static bool inform_incent_requester(IncentType type,
	                                    int32_t points); // returns true if the requester handles the reward
	static inline engine::Event<IncentType> on_ui_incent_event; // raised when a video or offer is requested

	// The play bot's answers to a request. Completion does nothing, so such a request ends by its time-out.
	static void developer_resolve_incent_type_completed(IncentType /*type*/) {}
	static void developer_resolve_incent_type_failed(IncentType type);

	// ---- Purchases with money
	static void listen_for_purchase(std::shared_ptr<ProductMetaData> product, UIBase* ui);
	static bool IsPurchasePending() { return bool(s_wait_to_resolve_iap_timeout); }
	static void enable_input_pending_iap_ui();

	// ---- Navigation
	static bool navigate_backwards(); // handles the back key; returns whether it had an effect
	static void navigate_to_quest(const std::shared_ptr<Quest>& quest);
	static void force_navigation(CurrencyType type,
	                             UISource source); // opens the place where it is earned or spent
	static void open_url(const std::string& url);  // in the next frame

protected:
	void on_wake() override;
	void on_stop_all_coroutines() override;

private:
	static void add_listeners();

	// ---- Language, loading and idling
	static void on_language_changed_listener();
	static void on_press_listener(engine::SceneObject* touched, bool is_pressed);
	static void on_main_unpause_listener();
	static void restart_idle_time();
	static void show_loading_text();
	static void refresh_lucky_event_panels();
	static engine::Routine shake_routine(engine::Ref<engine::SceneObject> target, float intensity,
	                                     float duration);

	// ---- Dimmers and lock
	struct BackdropRequests;
	static BackdropRequests& backdrop_requests(BackdropType type);
	static void enable_class_backdrop(std::string_view class_name, BackdropType type, bool is_instant);
	static void disable_class_backdrop(std::string_view class_name, BackdropType type);
	static void toggle_backdrop(bool is_visible, BackdropType type, bool is_instant);
	static void wait_to_resolve_backdrop(bool is_tutorial);
	static void resolve_backdrop();
	static void resolve_input();
	static void toggle_input(bool is_locked);

	// ---- Videos, offers and purchases
	static void show_timeout_ux();
	static void dismiss_timeout_ux();
	static engine::Routine incent_timeout_routine();
	static void start_offerwall();
	static void start_video();
	static void wait_to_resolve_automation();
	static void developer_on_popup_confirmation_confirm_listener();
	static void developer_on_popup_confirmation_decline_listener();
	static void create_video_reward();
	static void check_fallback_video_reward();
	static void on_incent_complete_listener(IncentType type, int32_t points);
	static void on_incent_displayed_listener(IncentType type);
	static void on_incent_failed_listener(IncentType type);
	static void on_iap_purchase_initiated_listener(const hadrix::IAPTransactionInfo& info);
	static void on_iap_purchase_attempt_failed_listener(const hadrix::IAPTransactionInfo& info);
	static void on_iap_receipt_validated_listener(const hadrix::IAPReceipt& receipt,
	                                              const hadrix::IAPOffer* offer);
	static void on_iap_receipt_invalidated_listener(const hadrix::IAPReceipt& receipt);
	static void on_iap_receipt_delayed_listener();

	// ---- Keys and navigation
	static void on_input_back_button_listener();
	static void on_input_menu_button_listener();
	static void go_on_to_quest();

	std::vector<BackdropDefinition> m_definitions_backdrop;
	engine::Ref<engine::UIPanel> m_panel_backdrop_2D;
	engine::Ref<engine::UIPanel> m_panel_backdrop_faint;
	engine::Ref<engine::UIPanel> m_panel_backdrop_loading;
	engine::Ref<engine::TweenValues> m_tween_backdrop_2D;
	engine::Ref<engine::SceneObject> m_global_input_block;
	engine::Ref<engine::SceneObject> m_hud_root;
	engine::Ref<HUDBottom> m_hud_bottom;
	engine::Ref<HUDTop> m_hud_top;
	engine::Ref<Toaster> m_toaster;
	engine::Ref<engine::UIPanel> m_panel_loading;
	engine::Ref<engine::UILabel> m_loading_label;
	engine::Ref<engine::TweenValues> m_tween_loading_dismiss;
	engine::Ref<engine::SceneObject> m_loading_spinner; // shown while waiting for an outside service
	engine::Ref<engine::SceneObject> m_panel_paused;    // shown while the timed lucky event is paused
	engine::Ref<engine::SceneObject> m_panel_play;      // shown while it runs
	engine::Ref<engine::SceneObject> m_shake_target;
	engine::Ref<engine::SceneObject> m_camera_3D;
	engine::Vec3 m_camera_3D_position_3_4;
	engine::Vec3 m_camera_3D_position_9_16;
	engine::Vec3 m_camera_3D_position_9_18;

	static inline bool s_is_language_loaded = false;
	static inline int32_t s_resource_load_counter = 0;
	static inline game::AspectRatio s_aspect_ratio = game::AspectRatio::Invalid;
	static inline engine::RoutineSlot s_coroutine_shake;
	static inline engine::Vec3 s_shake_origin; // of the target, while a shake runs
	static inline engine::RoutineSlot s_wait_to_resolve_automation;
	static inline std::shared_ptr<Mutex> s_mutex_input; // created on first use
	static inline engine::RoutineSlot s_wait_to_dismiss_loading_ux;
	static inline engine::RoutineSlot s_wait_for_loading_dismiss;
	static inline engine::RoutineSlot s_wait_to_idle;
	static inline engine::RoutineSlot s_wait_to_resolve_backdrop;
	static inline engine::RoutineSlot s_wait_to_resolve_touched_backdrop;
	static inline engine::RoutineSlot s_wait_to_resolve_input;
	static inline engine::RoutineSlot s_wait_to_resolve_global_input_block;

	static inline engine::Ref<UIBase> s_incent_requester;
	static inline engine::Ref<UIBase> s_pending_product_iap_ui;
	static inline IncentType s_pending_incent_type = IncentType::Invalid;
	static inline double s_video_time_start = 1e308; // device time in seconds; 1e308 means never
	static inline bool s_has_fallback_video_reward = false;
	struct PendingPurchase {
		std::shared_ptr<ProductMetaData> product;
		engine::Ref<UIBase> ui; // where it was bought
	};
	static PendingPurchase take_purchase(const std::string& offer_id);
	static inline std::vector<PendingPurchase> s_pending_product_iap; // one entry per offer
	static inline engine::RoutineSlot s_coroutine_incent_timeout;
	static inline engine::RoutineSlot s_wait_to_invoke_success;
	static inline engine::RoutineSlot s_wait_to_create_video_reward;
	static inline engine::RoutineSlot s_wait_to_resolve_iap_timeout;

	static inline std::shared_ptr<Quest> s_target_quest;
	static inline std::string s_url_pending;
	static inline engine::RoutineSlot s_wait_to_open_url;
};

} // namespace game
