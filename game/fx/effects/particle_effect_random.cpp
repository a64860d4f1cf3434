#include "game/fx/effects/particle_effect_random.h"

#include "engine/ui/particle_system.h"
#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "game/ui/helpers/ui_helper_motion.h"

namespace game {

float ParticleEffectRandom::ParticleEffectBranch::play()
{
	if (m_particle_systems.empty() && m_node) {
		const auto found = m_node->all_in_children<engine::ParticleSystem>(/*with_inactive=*/false);
		m_particle_systems.assign(found.begin(), found.end());
	}
	return UIHelper::play(m_particle_systems);
}

void ParticleEffectRandom::on_enable()
{
	if (m_play_on_enable) play_random();
}

void ParticleEffectRandom::play_random()
{
	if (m_current_branch && m_current_branch->LoopsRemaining() != 0) {
		m_current_branch->set_LoopsRemaining(m_current_branch->LoopsRemaining() - 1);
	} else {
		m_current_branch = RandomBranch::draw_next(m_branches, m_current_branch);
		if (!m_current_branch) return;
		m_current_branch->set_LoopsRemaining(m_current_branch->LoopMin());
	}
	const float natural_length = m_current_branch->play();
	const float delay_override = m_current_branch->DelayOverride();
	hadrix::CoroutineHelper::wait_to_call(
	    this, [this] { play_random(); }, m_wait_to_play,
	    delay_override > 0 ? delay_override : natural_length);
}

} // namespace game
