// Shows one quest slot.
#pragma once

#include "game/save/saved.h"
#include "game/ui/base/widget_base.h"
#include "game/util/ptr.h"

#include <vector>

namespace engine {
class UIBasicSprite;
}

namespace game {

class Currency;
class CurrencyDelta;
class ProductQuestRefresh;
class Quest;
class RewardBundle;
class TweenController;
class WidgetImage;
class WidgetProductQuestRefresh;
class WidgetQuestType;
enum class CurrencySource : int32_t;
enum class PurchaseType : int32_t;
enum class QuestCategory : int32_t;
enum class QuestType : int32_t;

// A slot is locked, resting, active or complete, and has a part for each. A new and a completed quest are
// animated once; which of these the player has seen is saved for each slot. Progress makes the bar grow, and
// the widget takes no input meanwhile.
class WidgetQuest : public WidgetBase {
	COMPONENT(WidgetQuest, WidgetBase)
	FIELDS(m_progress_bar_width_max, m_widgets_quest_type, m_widgets_reward, m_display_active,
	       m_display_complete, m_display_cooldown, m_display_locked, m_display_unlocked, m_label_difficulty,
	       m_label_level_requirement, m_label_timer, m_label_xp_amount_min, m_progress_fill_speed,
	       m_tween_controller_complete, m_tween_controller_new, m_widget_image, m_widget_image_difficulty,
	       m_widget_product_refresh, m_labels_description, m_labels_progress, m_progress_bars,
	       m_tween_controllers_progress)
	ACTIONS(on_active_click, on_claim_click, on_locked_click)

	static constexpr const char* SAVE_KEY_BASE = "WidgetQuest::";

	void populate(int32_t index);
	void populate(const Ptr<Quest>& quest);
	void clear();
	void refresh() override;

	game::QuestCategory QuestCategory() const;
	game::QuestType QuestType() const;
	bool IsFilling() const { return bool(m_coroutine_fill); }
	bool IsIdle() const override { return !IsFilling() && WidgetBase::IsIdle(); }
	engine::SceneObject* get_flyoff_origin();

	// All are false before populate().
	bool IsViewedComplete() const { return m_is_viewed_complete; }
	bool IsViewedNew() const { return m_is_viewed_new; }
	bool IsFirstQuest() const { return !m_is_first_quest.key().empty() && m_is_first_quest; }

	void on_active_click();
	void on_claim_click();
	void on_locked_click();

protected:
	void add_listeners() override;
	void on_disable() override;
	void stop_tweens() override;
	double get_timer_seconds(Label label) override;

private:
	using Display = engine::Ref<engine::SceneObject>;
	using Controller = engine::Ref<TweenController>;

	Ptr<Quest> quest() const; // the slot's; may be null
	bool claim_directly(RewardBundle& bundle);

	void play_tweens();
	void play_new_quest();
	void play_completed_quest();

	int32_t get_visible_bar() const; // its index, or -1
	int32_t get_width_max() const;
	float get_width_target() const;
	void set_width(int32_t width);
	void refresh_progress_labels();
	void start_fill();
	engine::Routine fill_routine();

	void on_currency_token_changed_listener(Currency& currency, double change, CurrencySource source);
	void on_product_quest_refresh_purchased_listener(ProductQuestRefresh& product, const CurrencyDelta& price,
	                                                 PurchaseType type, ValidationBehavior* source);
	void on_quest_progress_listener(const Ptr<Quest>& quest);
	void on_quest_removed_listener(const Ptr<Quest>& quest, int32_t index);

	std::vector<int32_t> m_progress_bar_width_max; // one for each bar
	List<WidgetQuestType> m_widgets_quest_type;
	List<WidgetReward> m_widgets_reward;
	Display m_display_active;
	Display m_display_complete;
	Display m_display_cooldown;
	Display m_display_locked;
	Display m_display_unlocked; // shown with the slot's first quest
	Label m_label_difficulty;
	Label m_label_level_requirement;
	Label m_label_timer;
	Label m_label_xp_amount_min;
	float m_progress_fill_speed = 0.1f; // units of width per second
	Controller m_tween_controller_complete;
	Controller m_tween_controller_new;
	engine::Ref<WidgetImage> m_widget_image;
	engine::Ref<WidgetImage> m_widget_image_difficulty;
	engine::Ref<WidgetProductQuestRefresh> m_widget_product_refresh;
	Labels m_labels_description;
	Labels m_labels_progress;
	List<engine::UIBasicSprite> m_progress_bars; // the visible one is the first whose parent is active
	List<TweenController> m_tween_controllers_progress;

	int32_t m_index = -1;
	Saved<bool> m_is_viewed_complete;
	Saved<bool> m_is_first_quest{std::string(), true};
	Saved<bool> m_is_viewed_new;
	engine::RoutineSlot m_coroutine_fill;
	engine::RoutineSlot m_wait_for_tween_new;
	engine::RoutineSlot m_wait_for_tween_complete;
};

} // namespace game
