// A particle effect in the interface.
#pragma once

#include "engine/ui/widget.h"

#include <memory>
#include <string>

namespace engine {

class Particles;

// Ends when it is disabled. Restarts whenever it is enabled, unless m_plays_at_once is false.
class ParticleSystem : public UIWidget {
	COMPONENT(ParticleSystem, UIWidget)
	FIELDS(m_effect, m_plays_at_once)

public:
	ParticleSystem();
	~ParticleSystem() override;

	void set_effect(const std::string& name);
	void play();
	void stop(bool clears = false); // stops emitting; live particles finish unless `clears` is set
	void clear();
	void set_time(float time); // simulates the effect from its start up to `time`
	void hold_at(float time);  // like set_time, but the effect then stands still until play()
	float time() const;
	bool is_emitting() const;
	bool is_playing() const; // true until the last particle has expired
	int count() const;
	// Seconds; start_lifetime() is the longest particle lifetime.
	float start_delay() const;
	float duration() const;
	float start_lifetime() const;

	bool is_drawn() const override { return is_playing(); }
	void paint(DrawList& list, const Place& place, float alpha) override;

protected:
	void on_wake() override;
	void on_enable() override;
	void on_disable() override;
	void on_frame(float delta) override;

private:
	friend struct UIElements;
	std::string m_effect;
	bool m_plays_at_once = true;
	bool m_is_held = false;
	std::unique_ptr<Particles> m_particles;
};

} // namespace engine
