#include "game/economy/ui/screen_player_level_up.h"

#include "engine/core/loop.h"
#include "engine/motion/tween.h"
#include "engine/ui/label.h"
#include "engine/ui/layout/grid.h"
#include "game/economy/player/player_manager.h"
#include "game/economy/ui/reward_slots.h"
#include "game/enums/ui_source.h"
#include "game/fx/animation/tween_controller.h"
#include "game/fx/sound/sound_manager.h"
#include "game/rewards/reward_bundle.h"
#include "game/shop/product_manager.h"
#include "game/ui/helpers/ui_helper_displays.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_layout.h"
#include "game/ui/helpers/ui_helper_lists.h"
#include "game/ui/helpers/ui_helper_motion.h"

namespace game {

void ScreenPlayerLevelUp::on_show_start()
{
	ScreenBase::on_show_start();
	const int32_t previous = PlayerManager::Level();
	m_reward_bundle = PlayerManager::update_level();
	if (!m_reward_bundle) return dismiss(UISource::NullReference);
	if (PlayerManager::Level() == previous) return dismiss(UISource::InvalidState);

	m_system_types = PlayerManager::get_system_types(previous, PlayerManager::Level());
	UIHelper::set_value(m_label_level, PlayerManager::Level());
	start_coroutine(populate_routine(), m_coroutine_populate);
}

bool ScreenPlayerLevelUp::navigate_backwards()
{
	validate_disable_input_requests();
	if (IsInputDisabled() || PlayerManager::IsPendingLevelUp()) return false;
	return ScreenBase::navigate_backwards();
}

void ScreenPlayerLevelUp::skip()
{
	if (std::exchange(m_is_skipped, true)) return;
	UIHelper::skip(m_tween_controllers);
	UIHelper::skip(m_tween_tap_to_close);
}

void ScreenPlayerLevelUp::reset()
{
	m_is_skipped = false;
	UIHelper::reset(m_tween_controllers);
	UIHelper::reset(m_tween_tap_to_close, /*is_relative=*/false);
	UIHelper::reset(m_widgets_reward);
}

// ---- The presentation

engine::Routine ScreenPlayerLevelUp::populate_routine()
{
	ScopedLock lock = disable_input_scoped();
	reset();
	UIHelper::play(m_tween_controllers, /*is_active_in_hierarchy=*/false);
	SoundManager::play_sound(SoundType::EventReward_03, /*delay=*/0, /*pitch=*/1);
	co_await rewards_routine();
	co_await systems_routine();
	pause_input();
	lock.release();
	if (!m_is_skipped) UIHelper::play(m_tween_tap_to_close);
	while (UIHelper::is_any_playing(m_tween_controllers)) co_await engine::next_frame;
}

engine::Routine ScreenPlayerLevelUp::rewards_routine()
{
	const size_t count = std::min(m_widgets_reward.size(), m_reward_bundle->Rewards().size());
	for (size_t i = 0; i < m_widgets_reward.size(); ++i)
		UIHelper::set_displayed(m_widgets_reward[i], i < count);
	UIHelper::reposition(m_grid_rewards);

	for (size_t i = 0; i < count; ++i) {
		if (!m_widgets_reward[i]) continue;
		m_widgets_reward[i]->object().set_active(false); // An active widget would not play its show tweens.
		m_widgets_reward[i]->show(m_reward_bundle->Rewards()[i]);
		UIHelper::reposition(m_grid_rewards);
		co_await wait_routine(m_delay_rewards);
	}
	UIHelper::reposition(m_grid_rewards);
}

engine::Routine ScreenPlayerLevelUp::systems_routine()
{
	std::vector<SystemType> types = m_system_types;
	// The first shop level comes with the shop itself, which is announced instead.
	if (ProductManager::ShopLevel() == 0) std::erase(types, SystemType::ShopLevelUp);
	const List<WidgetReward> slots = get_free_slots(m_widgets_reward);
	for (size_t i = 0; i < std::min(types.size(), slots.size()); ++i) {
		slots[i]->show(types[i]);
		UIHelper::reposition(m_grid_rewards);
		co_await wait_routine(m_delay_rewards_special);
	}
}

engine::Routine ScreenPlayerLevelUp::wait_routine(float seconds)
{
	const engine::FrameTime& time = engine::Loop::current().time();
	for (const double end = time.now + seconds; !m_is_skipped && time.now < end;) co_await engine::next_frame;
}

} // namespace game
