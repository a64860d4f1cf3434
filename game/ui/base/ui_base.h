// Base of screens, popups, HUD parts and tutorial steps.
#pragma once

#include "game/enums/currency_type.h"
#include "game/enums/incent_type.h"
#include "game/enums/invalid_member.h"
#include "game/enums/tween_type.h"
#include "game/ui/base/interface_piece.h"
#include "game/util/arguments.h"

namespace engine {
class Tween;
class UIPanel;
} // namespace engine

namespace game {

class ProductBase;
enum class UISource : int32_t;

// Instantiated once, then shown and dismissed by activating and deactivating its object. A show or dismissal
// completes in the next frame, while its tweens may still play. A piece covered by a newer one may be
// tombstoned: hidden until its manager resurrects it.
class UIBase : public InterfacePiece {
	COMPONENT(UIBase, InterfacePiece)
	FIELDS(m_tweens_show, m_pull_currency_premium, m_pull_currency_soft, m_pull_currency_treat,
	       m_pull_currency_xp)
	ACTIONS(on_dismiss_click, on_offerwall_click, on_watch_video_click, on_watch_video_unavailable_click,
	        on_facebook_connect_click, on_facebook_inbox_click)

	using Tweens = std::vector<engine::Ref<engine::Tween>>;
	static constexpr const char* CLASS_NAME_POPUP = "PopupBase";
	static constexpr const char* CLASS_NAME_SCREEN = "ScreenBase";
	static constexpr const char* CLASS_NAME_TUTORIAL = "TutorialBase";
	static constexpr const char* CLASS_NAME_UI_BASE = "UIBase";

	// ---- Showing and dismissing
	virtual void show(const Arguments& arguments); // only refreshes a piece that is already shown
	void dismiss(UISource source);
	void wait_to_dismiss(float seconds, UISource source); // replaces a pending dismissal
	void tombstone();
	void resurrect(UISource source);   // only for the managers of screens and popups
	virtual bool navigate_backwards(); // handles the back key; returns whether the piece was dismissed

	UISource ShowSource() const { return m_show_source; } // the source given to show()
	UISource DismissSource() const { return m_dismiss_source; }
	bool IsTombstoned() const { return m_is_tombstoned; }
	bool IsShowInProgress() const { return m_is_show_in_progress; }
	bool IsDismissInProgress() const { return m_is_dismiss_in_progress; }
	bool IsTransitioning() const { return IsShowInProgress() || IsDismissInProgress(); }
	// Like IsTransitioning(), but false for a show that was interrupted by tombstone() and is not running.
	bool is_transition_running() const
	{
		return IsDismissInProgress() || (IsShowInProgress() && !IsTombstoned());
	}
	virtual bool IsIdle() const; // shown

	// Called by show() when the piece is already shown.
	virtual void refresh_for(const Arguments& /*arguments*/) { refresh(); }

	bool is_requested(CurrencyType type) const; // whether the piece wants that currency's counter shown
	bool IsCurrencyPremiumRequested() const { return m_pull_currency_premium; }
	bool IsCurrencySoftRequested() const { return m_pull_currency_soft; }
	bool IsCurrencyTreatRequested() const { return m_pull_currency_treat; }
	bool IsXPRequested() const { return m_pull_currency_xp; }
	void validate_disable_input_requests() override;
	Tweens get_tweens(TweenType type);

	// ---- When a class was last shown or dismissed, in seconds of play time; -1 if never. Times are also
	// recorded under the base names PopupBase, ScreenBase, TutorialBase and UIBase.
	static double get_time_show(std::string_view class_name);
	static double get_time_dismiss(std::string_view class_name);
	template<class T> static double get_time_show() { return get_time_show(T::CLASS_NAME); }
	template<class T> static double get_time_dismiss() { return get_time_dismiss(T::CLASS_NAME); }
	static double get_time_show_popup() { return get_time_show(CLASS_NAME_POPUP); }
	static double get_time_show_screen() { return get_time_show(CLASS_NAME_SCREEN); }
	static double get_time_show_tutorial() { return get_time_show(CLASS_NAME_TUTORIAL); }
	static double get_time_dismiss_popup() { return get_time_dismiss(CLASS_NAME_POPUP); }
	static double get_time_dismiss_screen() { return get_time_dismiss(CLASS_NAME_SCREEN); }
	static double get_time_dismiss_tutorial() { return get_time_dismiss(CLASS_NAME_TUTORIAL); }
	static bool is_any_recent(std::string_view class_name,
	                          double seconds); // shown or dismissed within `seconds`
	double TimeShown() const { return get_time_show(class_name()); }
	double TimeDismissed() const { return get_time_dismiss(class_name()); }
	double SecondsShown() const;
	double SecondsSinceLastDismissed() const; // 0 while shown

	// ---- Occlusion
	int32_t get_panel_depth_max();
	int32_t get_panel_depth_min();
	bool is_occluded(UIBase* other);
	bool is_occluded_by_popup(); // by the active popup
	bool is_occluded_by_screen();
	bool is_occluded_by_tutorial();
	bool is_occluded_by_any();
	template<class... T> bool is_occluded_by() { return (... || is_occluded_by_class(T::CLASS_NAME)); }

	// ---- Buttons that many pieces have
	virtual game::IncentType IncentTypeOfferwall() const { return game::IncentType::Invalid; }
	virtual game::IncentType IncentTypeVideo() const { return game::IncentType::Invalid; }
	virtual UISource UISourceDismiss() const { return INVALID_MEMBER<game::UISource>; }
	virtual UISource UISourceOfferwall() const { return INVALID_MEMBER<game::UISource>; }
	virtual UISource UISourceVideo() const { return INVALID_MEMBER<game::UISource>; }
	virtual void on_dismiss_click() { dismiss(UISourceDismiss()); }
	virtual void on_offerwall_click() { on_offerwall_click_incent(IncentTypeOfferwall()); }
	virtual void on_offerwall_click_incent(game::IncentType type);
	virtual void on_watch_video_click() { on_watch_video_click_incent(IncentTypeVideo()); }
	virtual void on_watch_video_click_incent(game::IncentType type);
	void on_watch_video_unavailable_click(); // says that it is not ready yet
	// Called when the requested video or offer has completed. Returns true if the piece handles the reward.
	virtual bool on_incent_complete(game::IncentType /*type*/, int32_t /*points*/) { return false; }
	virtual void on_purchase_complete(ProductBase* product, bool is_success);
	void on_facebook_connect_click();
	void on_facebook_inbox_click();
	static void show_facebook_request(CurrencyType type);

	static inline engine::Event<UIBase*, game::IncentType> on_offerwall_click_event;
	static inline engine::Event<UIBase*, game::IncentType> on_watch_video_click_event;

protected:
	// ---- Steps of showing and dismissing; overrides call the base
	virtual void on_show_start();
	virtual void on_dismiss_start();
	virtual void on_tombstone();
	virtual void on_wait_for_show_tweens_complete();
	virtual void start_coroutines() {}       // when the show is complete
	virtual void send_events_on_show() {}    // after start_coroutines()
	virtual void send_events_on_dismiss() {} // when it is hidden
	void invoke_show(const Arguments& arguments);
	void finish_dismiss(); // completes a running dismissal now instead of in the next frame
	void stop_wait_to_dismiss() { m_wait_to_dismiss.stop(); }

	void add_listeners() override;
	virtual void on_main_midnight_updated_listener() { wait_to_refresh_end_of_frame(); }
	virtual void on_save_system_load_finished_listener() {}
	double& flyoff_cooldown_end() override { return s_flyoff_cooldown_end; }

	Tweens m_tweens_show;
	bool m_pull_currency_premium = false;
	bool m_pull_currency_soft = false;
	bool m_pull_currency_treat = false;
	bool m_pull_currency_xp = false;
	Arguments
	    m_show_args; // of the last activation; after resurrect() only the source, so read them in show()

private:
	void set_visible(bool is_visible); // for screens and popups; the others are always visible
	void complete_show();
	void complete_dismiss();
	void hide_after_failure();
	void record_time(std::map<std::string, double, std::less<>>& times) const;
	bool is_occluded_by_class(std::string_view class_name);
	const std::vector<engine::Ref<engine::UIPanel>>& panels();
	void on_interstitial_displayed_listener(const std::string& provider, const std::string& placement);
	void on_interstitial_dismissed_listener(const std::string& provider, const std::string& placement);

	static inline std::map<std::string, double, std::less<>> s_time_show;
	static inline std::map<std::string, double, std::less<>> s_time_dismiss;
	static inline double s_flyoff_cooldown_end = 0;

	// These flags outlive the routines that reset them: a piece deactivated during a transition still counts
	// as transitioning.
	bool m_is_show_in_progress = false;
	bool m_is_dismiss_in_progress = false;
	bool m_is_tombstoned = false;
	UISource m_show_source = INVALID_MEMBER<game::UISource>;
	UISource m_dismiss_source = INVALID_MEMBER<game::UISource>;
	engine::RoutineSlot m_wait_for_show_complete;
	engine::RoutineSlot m_wait_for_dismiss_complete;
	engine::RoutineSlot m_wait_for_show_tweens_complete;
	engine::RoutineSlot m_wait_to_dismiss;
	engine::RoutineSlot m_wait_to_update_colliders;
	std::vector<engine::Ref<engine::UIPanel>> m_panels;
};

} // namespace game
