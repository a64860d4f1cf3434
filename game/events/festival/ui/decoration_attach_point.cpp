#include "game/events/festival/ui/decoration_attach_point.h"

#include "framework/runtime/lifecycle/coroutine_helper.h"
#include "game/events/festival/decoration_definition.h"
#include "game/resources/resource_manager.h"
#include "game/ui/managers/ui_manager.h"
#include "game/ui/widgets/widget_image.h"

#include <algorithm>
#include <utility>

namespace game {

void DecorationAttachPoint::set_ResourceLoadCounter(int32_t count)
{
	const int32_t previous = std::exchange(m_resource_load_counter, std::max(count, 0));
	UIManager::set_ResourceLoadCounter(UIManager::ResourceLoadCounter() + count - previous);
}

WidgetImage* DecorationAttachPoint::image()
{
	if (!m_widget_image && m_target) m_widget_image = m_target->get<WidgetImage>();
	return m_widget_image.get();
}

bool DecorationAttachPoint::IsShowing()
{
	if (image()) return image()->object().active_self();
	return m_decoration && m_decoration->object().active_self();
}

bool DecorationAttachPoint::is_valid(const Ptr<DecorationDefinition>& decoration)
{
	if (!decoration || !m_target) return false;
	return (!decoration->IsSprite() && !decoration->IsTexture()) || image();
}

void DecorationAttachPoint::load(engine::Component* host)
{
	set_ResourceLoadCounter(0); // a load that was waiting is replaced
	hadrix::CoroutineHelper::start_coroutine(host, load_routine(), m_coroutine_load);
}

// A new instance waits one frame for each pending load, so that many decorations are not made in one frame.
engine::Routine DecorationAttachPoint::load_routine()
{
	const Ptr<DecorationDefinition> decoration = UIManager::get_definition(m_decoration_type);
	if (!is_valid(decoration)) co_return;
	const Ptr<ResourceID> id = decoration->ResourceID();
	if (decoration->IsSprite()) {
		image()->set_sprite(decoration->SpriteName());
		co_return;
	}
	if (decoration->IsTexture()) {
		image()->set_texture(id.get());
		co_return;
	}
	if (m_decoration && m_decoration->ResourceFilePath() == decoration->FilePath()) co_return;
	return_to_pool();
	if (!id) co_return;

	if (!ResourceManager::is_in_pool(*id)) {
		set_ResourceLoadCounter(1);
		for (int32_t frames = UIManager::ResourceLoadCounter() + 1; frames > 0; --frames)
			co_await engine::next_frame;
		set_ResourceLoadCounter(0);
	}
	if (m_target) m_decoration = ResourceManager::create<ResourceBase>(*id, m_target.get());
	if (m_decoration) m_decoration->object().set_active(true);
}

void DecorationAttachPoint::return_to_pool()
{
	if (const engine::Ref<ResourceBase> instance = std::exchange(m_decoration, nullptr))
		instance->return_to_pool(/*send_to_recycling=*/false);
	set_ResourceLoadCounter(0);
}

} // namespace game
