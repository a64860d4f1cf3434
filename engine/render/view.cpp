#include "engine/render/view.h"

#include <algorithm>
#include <cmath>

namespace engine {

View::View(Vec2 window)
    : m_window{std::max(1.f, window.x), std::max(1.f, window.y)},
      m_middle{std::floor(m_window.x / 2), std::ceil(m_window.y / 2)},
      m_scale(std::min(m_window.x / WIDTH, m_window.y / HEIGHT))
{}

View& View::main()
{
	static View s_view;
	return s_view;
}

} // namespace engine
