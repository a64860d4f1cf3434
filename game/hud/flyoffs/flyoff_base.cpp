#include "game/hud/flyoffs/flyoff_base.h"

#include "engine/core/curve.h"
#include "engine/ui/label.h"
#include "game/fx/sound/sound_manager.h"
#include "game/hud/flyoffs/flyoff_manager.h"

#include <algorithm>

namespace game {

using engine::Vec3;

Vec3 FlyoffBase::place_of(const engine::Ref<engine::SceneObject>& object) const
{
	return this->object().parent()->world().apply_inverse(object->world_position());
}

void FlyoffBase::play(const FlyoffOptions& options)
{
	m_options = options;
	m_elapsed = -options.show_delay;
	if (m_label) m_label->set_text(options.text);
	const Vec3 way{m_way};
	m_end = options.end ? place_of(options.end) : options.start ? place_of(options.start) + way : way;
	const engine::SceneObject* const beside = options.becomes ? options.becomes->parent() : nullptr;
	m_size = beside ? beside->world().scale.x / object().parent()->world().scale.x : 1;
	m_start = options.start ? place_of(options.start) : m_end - way;
	show(0);
	object().set_active(true);
}

void FlyoffBase::show(float factor)
{
	if (m_options.end) m_end = place_of(m_options.end);
	const float height = m_arc * 4 * factor * (1 - factor);
	object().set_position(engine::lerp(m_start, m_end, factor) + Vec3{0, height});
	const bool is_waiting = m_elapsed < 0;
	object().set_scale(is_waiting ? 0 : m_scale.empty() ? m_size : m_size * m_scale.evaluate(factor));
	const auto widget = object().get<engine::UIWidget>();
	if (widget && !m_alpha.empty()) widget->set_alpha(std::clamp(m_alpha.evaluate(factor), 0.f, 1.f));
}

void FlyoffBase::on_frame(float delta)
{
	m_elapsed += delta;
	if (m_elapsed >= m_duration) {
		SoundManager::play_sound(m_sound_type_end, 0, 1);
		return skip();
	}
	const float factor = std::max(m_elapsed, 0.f) / m_duration;
	show(factor * factor * (3 - 2 * factor));
}

void FlyoffBase::skip() { return_to_pool(false); }

void FlyoffBase::on_enable()
{
	ResourceBase::on_enable();
	listen<&FlyoffBase::skip>(FlyoffManager::on_flyoff_skip_event);
}

void FlyoffBase::on_disable()
{
	stop_listening();
	const FlyoffOptions options = std::exchange(m_options, {});
	if (options.on_finished) options.on_finished();
}

} // namespace game
