/*
 * Shows one quest slot, chosen by m_index, as locked, resting, active or complete. The quest is
 * looked up at each use, so an emptied slot yields null. populate() fills in texts and images,
 * refresh() picks the visible part and sets the bar, and play_tweens() decides whether an arrival
 * or a completion still has to be shown. Saved flags and the quest's seen progress keep those
 * animations from replaying. Progress on the slot's quest starts a coroutine that grows the bar
 * and then asks for a refresh.
 */
#include "game/quests/ui/widget_quest.h"

#include "engine/core/loop.h"
#include "engine/ui/sprite.h"
#include "framework/runtime/collections/list_extensions.h"
#include "game/animals/animal.h"
#include "game/economy/player/lock_texts.h"
#include "game/economy/wallet/currency.h"
#include "game/enums/ui_source.h"
#include "game/fx/animation/tween_controller.h"
#include "game/fx/sound/sound_manager.h"
#include "game/habitat_ui/collection/screen_animal_acquired.h"
#include "game/hud/flyoffs/flyoff_manager.h"
#include "game/quests/product_quest_refresh.h"
#include "game/quests/quest_manager.h"
#include "game/quests/ui/popup_quest_info.h"
#include "game/quests/ui/widget_product_quest.h"
#include "game/quests/ui/widget_quest_type.h"
#include "game/rewards/reward_bundle.h"
#include "game/rewards/reward_kinds.h"
#include "game/rewards/ui/widget_reward.h"
#include "game/text/sprite_helper.h"
#include "game/text/string_cache.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/popup_manager.h"
#include "game/ui/managers/screen_manager.h"
#include "game/ui/widgets/widget_image.h"
#include "game/util/collection_helper.h"

#include <algorithm>

namespace game {

using UIHelper::set_displayed;

static constexpr float DELAY_REFRESH_AFTER_FILL = 0.1f; // seconds

Ptr<Quest> WidgetQuest::quest() const { return QuestManager::get_quest_active(m_index); }
QuestCategory WidgetQuest::QuestCategory() const { return QuestManager::get_quest_category(m_index); }
QuestType WidgetQuest::QuestType() const { return QuestManager::get_quest_type(m_index); }
double WidgetQuest::get_timer_seconds(Label) { return QuestManager::get_seconds_remaining(m_index); }

// Rewards fly from the active reward widget, or from this widget when none is active.
engine::SceneObject* WidgetQuest::get_flyoff_origin()
{
	engine::SceneObject* const reward = QuibHelper::get_active_transform(m_widgets_reward);
	return reward ? reward : &object();
}

// ---- Showing

void WidgetQuest::populate(int32_t index)
{
	clear();
	m_index = index;
	// Flags are saved per slot, not per quest: slot 2 uses SAVE_KEY_BASE followed by "IsNew2". The
	// keys must be set before populate(quest()), which may write two of the flags.
	const auto key = [=](const char* name) { return SAVE_KEY_BASE + (name + std::to_string(index)); };
	m_is_viewed_complete.set_key(key("IsComplete"));
	m_is_first_quest.set_key(key("IsFirst"));
	m_is_viewed_new.set_key(key("IsNew"));
	if (m_widget_product_refresh) m_widget_product_refresh->populate(index);
	populate(quest());
}

void WidgetQuest::populate(const Ptr<Quest>& quest)
{
	// Seen progress below 0 marks a quest whose arrival has not been shown, so a flag left by the
	// slot's previous quest must not suppress the animation.
	if (!quest || quest->ProgressSeen() < 0) m_is_viewed_new = false;
	if (!quest || !quest->IsComplete()) m_is_viewed_complete = false;
	if (!quest) {
		// The refresh shows the part for a resting or a locked slot.
		if (object().active_in_hierarchy()) wait_to_refresh_end_of_frame();
		return;
	}
	UIHelper::set_value(m_label_difficulty, StringCache::DISPLAY_NAMES_DIFFICULTY[quest->Difficulty()]);
	UIHelper::set_value(m_label_xp_amount_min, quest->XP(), 0, /*trim_zeros=*/false);
	UIHelper::set_value(m_labels_description, quest->Description());
	if (m_widget_image_difficulty)
		m_widget_image_difficulty->set_sprite(SpriteHelper::get_sprite_name(quest->Difficulty()));
	UIHelper::populate(m_widgets_quest_type, quest);
	if (quest->RewardTierType() == TierType::Invalid)
		UIHelper::populate(m_widgets_reward, CurrencyType::XP, quest->XP());
	else
		UIHelper::populate(m_widgets_reward, quest->RewardTierType());
	if (m_widget_image) m_widget_image->set_sprite(quest->SpriteName());
	show();
}

void WidgetQuest::clear()
{
	if (m_widget_image) m_widget_image->set_sprite({});
	if (m_widget_product_refresh) m_widget_product_refresh->populate(static_cast<ProductBase*>(nullptr));
	for (Saved<bool>* const flag : {&m_is_viewed_complete, &m_is_first_quest, &m_is_viewed_new})
		flag->set_key({});
	UIHelper::set_value(m_labels_description, std::string());
	UIHelper::populate(m_widgets_quest_type, Ptr<Quest>());
	UIHelper::populate(m_widgets_reward, TierType::Invalid);
	UIHelper::reset(UIHelper::TweenControllers{m_tween_controller_complete, m_tween_controller_new});
}

void WidgetQuest::refresh()
{
	// Setting the final width now would cut the growth short. fill_routine() asks for a refresh
	// when it is done.
	if (IsFilling()) return;
	const Ptr<Quest> current = quest();
	const bool is_unlocked = QuestManager::is_unlocked(m_index);
	const bool is_running = is_unlocked && current;
	// Exactly one of complete, cooldown, locked and active holds. A quest that finished before its
	// arrival was viewed stays in the active part until the new flag is set.
	const bool is_complete = is_running && current->IsComplete() && IsViewedNew();
	const int32_t width = is_running ? int32_t(get_width_target()) : 0;
	set_displayed(m_display_complete, is_complete);
	set_displayed(m_display_cooldown, is_unlocked && !current);
	set_displayed(m_display_locked, !is_unlocked);
	set_displayed(m_display_active, is_running && !is_complete);
	// The width is cut to a whole number, so a target of 0.8 becomes 0 and hides the bars.
	set_displayed(m_progress_bars, width > 0);

	const double seconds = QuestManager::get_seconds_remaining(m_index);
	// The product is offered only during a rest that has an end: not at 0 seconds, nor at
	// SECONDS_UNLIMITED or more.
	set_displayed(m_widget_product_refresh, seconds > 0 && seconds < Quest::SECONDS_UNLIMITED);
	UIHelper::set_value(m_label_level_requirement, QuestManager::get_player_level_requirement(m_index));
	set_width(width);
	UIHelper::skip(m_tween_controllers_progress); // stop() would leave the bar swollen.
	if (m_widget_product_refresh) m_widget_product_refresh->refresh();
	refresh_progress_labels();
	play_tweens();
	start_timer(m_label_timer);
}

void WidgetQuest::refresh_progress_labels()
{
	if (const Ptr<Quest> current = quest())
		UIHelper::set_progress(m_labels_progress, current->Progress(), current->Goal());
}

void WidgetQuest::on_disable()
{
	WidgetBase::on_disable();
	// play_new_quest() shows this part and refresh() never hides it, so it has to be taken down
	// here.
	set_displayed(m_display_unlocked, false);
	// The routine that marks an animation as seen has ended, so a later refresh must play it again.
	UIHelper::stop(UIHelper::TweenControllers{m_tween_controller_complete, m_tween_controller_new});
}

// ---- Animations

void WidgetQuest::play_tweens()
{
	const Ptr<Quest> current = quest();
	// Seen progress that differs from the real progress means there may be something to animate.
	// Both animations store the seen progress when they finish.
	if (current && current->ProgressSeen() != current->Progress()) {
		// Nothing is marked as seen while the widget is inactive, so the animation remains due.
		if (!object().active_in_hierarchy()) return;
		// Arrival is tested before completion, so a quest with seen progress -1 that is already
		// complete plays its arrival first.
		if (m_tween_controller_new && current->ProgressSeen() < 0 && !IsViewedNew()) return play_new_quest();
		if (m_tween_controller_complete && current->IsComplete() && !IsViewedComplete())
			return play_completed_quest();
	}
	// Reached for an empty slot, for progress already seen, and when no animation is due or its
	// controller is missing.
	UIHelper::skip(UIHelper::TweenControllers{m_tween_controller_complete, m_tween_controller_new});
}

void WidgetQuest::play_new_quest()
{
	// A refresh can arrive during the animation; without this check the sound would play again and
	// another wait would be started.
	if (m_tween_controller_new->is_playing()) return;
	set_displayed(m_display_unlocked, IsFirstQuest());
	SoundManager::play_sound(SoundType::UIQuestNew);
	// Runs after the animation, so an interrupted arrival is not marked as viewed. The flag is set
	// before the fill because the refresh that follows needs it to show a complete quest. The
	// quest is looked up again since the slot may have emptied meanwhile.
	const auto finish = [this] {
		m_is_viewed_new = true;
		start_fill();
		if (const Ptr<Quest> current = quest()) current->cache_progress_seen();
	};
	wait_to_call(finish, m_wait_for_tween_new, m_tween_controller_new->play());
}

void WidgetQuest::play_completed_quest()
{
	if (m_tween_controller_complete->is_playing()) return;
	const auto finish = [this] {
		m_is_viewed_complete = true;
		if (const Ptr<Quest> current = quest()) current->cache_progress_seen();
	};
	wait_to_call(finish, m_wait_for_tween_complete, m_tween_controller_complete->play());
}

void WidgetQuest::stop_tweens()
{
	WidgetBase::stop_tweens();
	UIHelper::stop(UIHelper::TweenControllers{m_tween_controller_complete, m_tween_controller_new});
}

// ---- The bar

int32_t WidgetQuest::get_visible_bar() const
{
	// The parts of the widget have their own bars, and the one under an active parent counts. The
	// result is negative when there is none.
	return CollectionHelper::index_of(m_progress_bars, [](const engine::Ref<engine::UIBasicSprite>& bar) {
		return QuibHelper::is_parent_active(bar);
	});
}

int32_t WidgetQuest::get_width_max() const
{
	const int32_t bar = get_visible_bar();
	// The two lists run in parallel, so a bar's index also finds its full width. With no visible
	// bar the first width stands in. A bar without an entry gives -1, which leaves no width above
	// 0 and so hides the bars.
	return bar < 0 ? hadrix::ListExtensions::first(m_progress_bar_width_max)
	               : hadrix::ListExtensions::value_or_default(m_progress_bar_width_max, bar, -1);
}

// The share done times the full width: 0.25 of 200 gives 50. An empty slot gives 0.
float WidgetQuest::get_width_target() const
{
	const Ptr<Quest> current = quest();
	return current ? current->PercentComplete() * float(get_width_max()) : 0;
}

void WidgetQuest::set_width(int32_t width)
{
	// Hidden bars get the width too, so they agree when the visible part changes.
	for (const auto& bar : m_progress_bars)
		if (bar) bar->set_width(float(width));
}

void WidgetQuest::start_fill() { start_coroutine(fill_routine(), m_coroutine_fill); }

engine::Routine WidgetQuest::fill_routine()
{
	// The lock lives in the coroutine's frame, so input stays disabled across the awaited frames
	// until the routine ends or is destroyed.
	const ScopedLock lock = disable_input_scoped();
	const int32_t bar = get_visible_bar();
	// Starts from the width on screen, so the bar grows from where it stands. A target at or below
	// that width skips the loop, and the refresh at the end sets the width.
	float width = bar < 0 ? 0 : m_progress_bars[size_t(bar)]->width();
	const float target = get_width_target();
	refresh_progress_labels();
	if (target > 0) {
		set_displayed(m_progress_bars, true);
		UIHelper::play(m_tween_controllers_progress, /*is_active_in_hierarchy=*/true);
	}
	while (width < target) {
		// At speed 100 and a delta of 0.02 a frame adds 2; from 49 towards 50, min() stops at 50
		// instead of 51. The running width stays a float so that steps below 1 add up, although
		// the bar is given whole numbers. The speed must be above 0 for the loop to end.
		width = std::min(target, width + m_progress_fill_speed * engine::Loop::current().time().delta);
		set_width(int32_t(width));
		co_await engine::next_frame;
	}
	// Delayed rather than called directly, because refresh() returns at once while IsFilling().
	wait_to_refresh(DELAY_REFRESH_AFTER_FILL);
}

// ---- Touches

void WidgetQuest::on_active_click()
{
	const Ptr<Quest> current = quest();
	// A tap counts as having viewed the arrival; an empty slot resets the flag for its next quest.
	m_is_viewed_new = bool(current);
	// The quest may have finished or gone since the widget was drawn, so the widget is filled
	// again instead of opening the popup.
	if (!current || current->IsComplete()) return populate(m_index);
	PopupManager::show<PopupQuestInfo>({m_index, UISource::WidgetQuestButton});
}

void WidgetQuest::on_locked_click()
{
	show_flyoff_text(StringHelper::get_error_locked(QuestManager::get_player_level_requirement(m_index)));
}

void WidgetQuest::on_claim_click()
{
	const Ptr<Quest> current = quest();
	m_is_viewed_new = bool(current);
	if (!current || !current->IsRewardAvailable()) return populate(m_index);
	// Taps are ignored until the completion animation ends.
	if (m_tween_controller_complete && m_tween_controller_complete->is_playing()) return;
	const Ptr<RewardBundle> bundle = current->Rewards();
	// False also covers a claim() that failed, so that bundle is queued for the rewards screen as
	// well.
	if (!claim_directly(*bundle)) ScreenManager::queue_rewards(bundle, UISource::WidgetQuestButtonClaim);
}

// Claims a bundle that needs no rewards screen: one with an animal, with an egg, or with a single currency.
bool WidgetQuest::claim_directly(RewardBundle& bundle)
{
	const Ptr<RewardAnimal> animal = bundle.get_reward<RewardAnimal>();
	const Ptr<RewardCurrency> currency = bundle.get_reward<RewardCurrency>();
	// A lone currency passes, but a currency beside another reward needs an animal or an egg in
	// the bundle to pass.
	if (!animal && !bundle.contains<RewardEgg>() && !(currency && bundle.NumRewards() == 1)) return false;
	if (!bundle.claim()) return false;
	// Only one presentation is chosen, with the animal first. An animal reward without an Animal()
	// shows its duplicate pay instead, and an egg without animal or currency shows nothing here.
	if (animal && animal->Animal())
		ScreenManager::show<ScreenAnimalAcquired>({animal->Animal(), UISource::WidgetQuestButtonClaim});
	else if (animal)
		FlyoffManager::show_flyoffs(this, animal->DuplicatePay(), get_flyoff_origin(), /*show_text=*/true,
		                            /*add_duration_text=*/false);
	else if (currency)
		FlyoffManager::show_flyoffs(this, currency, get_flyoff_origin(), /*show_text=*/true,
		                            /*add_duration_text=*/false);
	return true;
}

// ---- Listeners

void WidgetQuest::add_listeners()
{
	WidgetBase::add_listeners();
	listen<&WidgetQuest::on_currency_token_changed_listener>(Currency::on_currency_token_changed_event);
	listen<&WidgetQuest::on_product_quest_refresh_purchased_listener>(
	    ProductQuestRefresh::on_product_quest_refresh_purchased_event);
	listen<&WidgetQuest::on_quest_progress_listener>(Quest::on_quest_progress_event);
	listen<&WidgetQuest::on_quest_removed_listener>(QuestManager::on_quest_removed_event);
}

void WidgetQuest::on_currency_token_changed_listener(Currency& currency, double, CurrencySource)
{
	if (currency.IsQuest()) refresh();
}

void WidgetQuest::on_product_quest_refresh_purchased_listener(ProductQuestRefresh& product,
                                                              const CurrencyDelta&, PurchaseType,
                                                              ValidationBehavior*)
{
	// Hides the resting part at once, without waiting for a refresh.
	if (product.Index() == m_index) set_displayed(m_display_cooldown, false);
}

void WidgetQuest::on_quest_progress_listener(const Ptr<Quest>& advanced)
{
	// The event also reports quests of other slots. Filling instead of refreshing lets the bar
	// grow rather than jump, and the refresh after it can show the complete part.
	if (advanced == quest()) start_fill();
}

void WidgetQuest::on_quest_removed_listener(const Ptr<Quest>&, int32_t index)
{
	if (index != m_index) return;
	// The flags belong to the slot and outlive the quest, so they are reset here; otherwise the
	// next quest would count as already viewed.
	m_is_first_quest = false;
	m_is_viewed_new = false;
	m_is_viewed_complete = false;
	set_displayed(m_display_unlocked, false);
}

} // namespace game
