// A fly-off that moves straight up or down.
#pragma once

#include "game/hud/flyoffs/flyoff_base.h"

namespace game {

// Moves on a vertical line through its start, with the vertical spacing of its authored path.
class FlyoffVertical : public FlyoffBase {
	COMPONENT(FlyoffVertical, FlyoffBase)

	using FlyoffBase::play;
	void play(const Options& options) override;

private:
	void measure_path();

	std::vector<engine::Vec3> m_points;
	std::vector<float> m_dy; // local units from the previous control point
	int32_t m_count = 0;     // 0 until the path has been measured
};

} // namespace game
