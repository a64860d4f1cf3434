#include "game/animals/eggs/ui/toast_egg_hybrid.h"

#include "engine/core/loop.h"
#include "engine/motion/tween.h"
#include "engine/ui/basic_sprite.h"
#include "engine/ui/label.h"
#include "engine/ui/particle_system.h"
#include "game/animals/eggs/egg_manager.h"
#include "game/board/board_manager.h"
#include "game/board/queue_manager.h"
#include "game/enums/egg_source.h"
#include "game/enums/ui_source.h"
#include "game/habitat_ui/habitat/screen_habitat.h"
#include "game/ui/helpers/ui_helper_counting.h"
#include "game/ui/helpers/ui_helper_labels.h"
#include "game/ui/helpers/ui_helper_motion.h"
#include "game/ui/managers/screen_manager.h"

#include <cmath>

namespace game {

static constexpr float SECONDS_HELD = 1; // The display time that is left while the bar fills, and after it.

// The game may have been closed between the hatch and the end of the toast.
void ToastEggHybrid::setup()
{
	ToastBase::setup();
	if (EggManager::IsHybridReady()) set_IsPending(true);
}

bool ToastEggHybrid::is_relevant()
{
	if (RemainingWait() > 0) return true;
	return EggManager::IsHybridUnlocked() && EggManager::IsHybridReady() && ScreenHabitat::IsScreenIdle() &&
	       (IsPending() || IsFilling());
}

void ToastEggHybrid::on_click()
{
	if (IsFilling())
		ScreenManager::go_back_to<ScreenHabitat>({UISource::ToastEggHybrid});
	else
		ToastBase::on_click();
}

void ToastEggHybrid::refresh()
{
	if (IsFilling()) return; // The fill routine owns the label and the bar.
	int32_t current = 0;
	int32_t requirement = 0;
	UIHelper::set_fill(m_sprites_progress, EggManager::get_egg_hybrid_progress(current, requirement));
	UIHelper::set_progress(m_label_progress, current, requirement);
}

void ToastEggHybrid::on_show_start()
{
	UIHelper::stop(m_particles_complete, /*clear=*/true);
	UIHelper::reset(m_tweens_complete, /*is_relative=*/false);
	UIHelper::reset(m_tweens_filling, /*is_relative=*/false);
	ToastBase::on_show_start();
	if (object().active_in_hierarchy()) start_coroutine(fill_routine(), m_coroutine_fill);
}

void ToastEggHybrid::on_dismiss_start()
{
	set_IsPending(false);
	// Opening another screen cuts the filling short. The earned egg would then wait for the next hatch.
	if (IsFilling() && EggManager::IsHybridReady()) place_hybrid_egg();
	ToastBase::on_dismiss_start();
}

engine::Routine ToastEggHybrid::fill_routine()
{
	int32_t current = 0;
	int32_t requirement = 0;
	float target = EggManager::get_egg_hybrid_progress_percent();
	float fill = EggManager::get_egg_hybrid_progress(current, requirement, -1);
	if (fill > target) target = 1; // The last hatch completed a step.
	UIHelper::set_progress(m_label_progress, current, requirement);
	UIHelper::set_fill(m_sprites_progress, fill);

	while (IsShowInProgress()) {
		m_remaining_wait = SECONDS_HELD;
		co_await engine::next_frame;
	}
	UIHelper::play(m_tweens_filling);
	while (fill < target) {
		m_remaining_wait = SECONDS_HELD;
		co_await engine::next_frame;
		fill += engine::Loop::current().time().delta * m_fill_speed;
		UIHelper::set_fill(m_sprites_progress, std::min(fill, target));
	}
	UIHelper::set_progress(m_label_progress, int32_t(std::lround(target * float(requirement))), requirement);

	if (EggManager::IsHybridReady())
		place_hybrid_egg();
	else
		wait_to_refresh_end_of_frame();
	m_remaining_wait = SECONDS_HELD;
}

// On a full board the egg goes into the queue, where it counts as handed out too.
void ToastEggHybrid::place_hybrid_egg()
{
	const int32_t num_queued = QueueManager::NumEgg();
	if (!BoardManager::create_egg_box(EggSource::Hybrid) && QueueManager::NumEgg() <= num_queued) return;
	EggManager::set_IsHybridReady(false);
	UIHelper::play(m_particles_complete);
	UIHelper::play(m_tweens_complete);
}

} // namespace game
