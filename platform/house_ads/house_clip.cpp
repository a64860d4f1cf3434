#include "platform/house_ads/house_clip.h"

#include "engine/ui/basic_sprite.h"
#include "engine/ui/label.h"
#include "engine/ui/touch/late_taps.h"

#include <cmath>
#include <string>
#include <utility>

namespace platform {

void HouseClip::play(std::function<void(bool)> on_closed)
{
	m_on_closed = std::move(on_closed);
	if (!m_stories.empty()) m_stories[s_plays++ % m_stories.size()]->set_active(true);
	refresh();
	show();
}

void HouseClip::on_frame(float delta)
{
	m_elapsed += delta;
	if (m_elapsed < SECONDS) return refresh();
	engine::ignore_late_taps();
	finish(/*is_watched=*/true);
}

void HouseClip::on_cue(const std::string& object_name)
{
	if (engine::SceneObject* const part = object().find(object_name)) part->set_active(true);
}

void HouseClip::refresh()
{
	m_label_countdown->set_text(std::to_string(int(std::ceil(SECONDS - m_elapsed))));
	m_bar->set_fill_amount(m_elapsed / SECONDS);
}

void HouseClip::finish(bool is_watched)
{
	close();
	if (const auto on_closed = std::exchange(m_on_closed, nullptr)) on_closed(is_watched);
}

} // namespace platform
