#include "game/app/start_steps.h"

#include "engine/core/guarded.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/values/format.h"
#include "framework/runtime/diagnostics/debug_manager.h"

namespace game {

void log_start(const std::string& step)
{
	const double seconds = engine::Loop::current().time().unscaled_now;
	hadrix::DebugManager::log_debug(engine::format("--- {0} --- Time: {1:N4} ---", step, seconds));
}

bool run_start_step(const std::string& name, const std::function<void()>& step)
{
	try {
		step();
		return true;
	} catch (...) {
		engine::log(engine::LogKind::Exception,
		            name + " failed while the game started: " + engine::failure_text());
		return false;
	}
}

} // namespace game
