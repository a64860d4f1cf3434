// A particle effect in the interface.
#pragma once

#include "engine/ui/widget.h"

#include <memory>
#include <string>

namespace engine {

class Particles;

// Plays from its beginning whenever it is enabled, unless told to wait.
class ParticleSystem : public UIWidget {
	COMPONENT(ParticleSystem, UIWidget)
	FIELDS(m_effect, m_plays_at_once)

public:
	ParticleSystem();
	~ParticleSystem() override;

	void set_effect(const std::string& name);
	void play();
	void stop(bool clears = false); // those that are out finish their course, unless cleared
	void clear();
	void set_time(float time); // as if it had played from its beginning
	float time() const;
	bool is_playing() const; // also while the last ones fade
	int count() const;
	float start_delay() const, duration() const, start_lifetime() const; // seconds; the longest life

	bool is_drawn() const override { return is_playing(); }
	void paint(DrawList& list, const Place& place, float alpha) override;

protected:
	void on_wake() override;
	void on_enable() override;
	void on_frame(float delta) override;

private:
	friend struct UIElements;
	std::string m_effect;
	bool m_plays_at_once = true;
	std::unique_ptr<Particles> m_particles;
};

} // namespace engine
