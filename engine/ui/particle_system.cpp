#include "engine/ui/particle_system.h"

#include "engine/render/look.h"
#include "engine/render/particles.h"

namespace engine {

ParticleSystem::ParticleSystem() : m_particles(std::make_unique<Particles>()) {}
ParticleSystem::~ParticleSystem() = default;

// play() and set_time() call this early if the system has not woken yet. The second call must not restart it.
void ParticleSystem::on_wake()
{
	if (!m_particles->effect()) set_effect(m_effect);
}

void ParticleSystem::on_enable()
{
	UIWidget::on_enable();
	if (!m_plays_at_once) return;
	set_time(0);
	play();
}

void ParticleSystem::on_disable()
{
	stop(/*clears=*/true);
	UIWidget::on_disable();
}

void ParticleSystem::set_effect(const std::string& name)
{
	m_effect = name;
	*m_particles = Particles(name.empty() ? nullptr : Look::main().find_effect(name));
	Invalidate(false);
}

void ParticleSystem::play()
{
	if (!is_woken()) on_wake();
	m_is_held = false;
	m_particles->play();
}

void ParticleSystem::stop(bool clears)
{
	m_particles->stop();
	if (clears) clear();
}

void ParticleSystem::clear()
{
	m_particles->clear();
	Invalidate(false);
}

void ParticleSystem::set_time(float time)
{
	if (!is_woken()) on_wake();
	m_particles->set_time(time);
	Invalidate(false);
}

void ParticleSystem::hold_at(float time)
{
	m_is_held = true;
	set_time(time);
}

float ParticleSystem::time() const { return m_particles->time(); }
bool ParticleSystem::is_emitting() const { return m_particles->is_emitting(); }
bool ParticleSystem::is_playing() const { return m_particles->effect() && m_particles->is_playing(); }
int ParticleSystem::count() const { return m_particles->count(); }

float ParticleSystem::start_delay() const { return m_particles->effect() ? m_particles->effect()->delay : 0; }
float ParticleSystem::duration() const { return m_particles->effect() ? m_particles->effect()->duration : 0; }
float ParticleSystem::start_lifetime() const
{
	return m_particles->effect() ? m_particles->effect()->life.greatest : 0;
}

void ParticleSystem::on_frame(float delta)
{
	if (m_is_held || !is_playing()) return;
	m_particles->advance(delta);
	Invalidate(false);
}

void ParticleSystem::paint(DrawList& list, const Place& place, float alpha)
{
	m_particles->draw(list, place, color().with_alpha(alpha));
}

} // namespace engine
