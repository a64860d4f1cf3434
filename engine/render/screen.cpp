#include "engine/render/screen.h"

#include "engine/core/log.h"
#include "engine/render/atlas.h"
#include "engine/render/draw_list.h"
#include "engine/render/view.h"
#include "engine/render/window_place.h"

#include <SDL.h>
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <png.h>
#include <stdexcept>
#include <string_view>
#include <utility>

namespace engine {

static constexpr uint32_t REST = 200; // milliseconds from the last resize until pictures are rasterised again

struct Screen::Buffers {
	std::vector<Vertex> vertices;
	std::vector<int> indices;
	std::vector<Batch> batches;

	// The two triangles of each quad. In this order the software renderer takes them for a rectangle.
	void reserve_quads(size_t count)
	{
		for (int i = int(indices.size()) / 6 * 4; indices.size() < count * 6; i += 4)
			indices.insert(indices.end(), {i, i + 1, i + 3, i, i + 3, i + 2});
	}
};

// Without a reachable display, SDL falls back to windows that are never shown. These are accepted only when
// SDL_VIDEODRIVER asks for them.
static bool is_visible()
{
	const char* const wanted = std::getenv("SDL_VIDEODRIVER");
	if ((wanted && *wanted) || std::string_view(SDL_GetCurrentVideoDriver()) != "offscreen") return true;
	SDL_SetError("no display can be reached");
	return false;
}

// Whether OpenGL draws on the processor, as in many virtual machines and where the graphics card has no
// driver.
static bool is_drawn_on_processor()
{
	if (!SDL_GL_GetCurrentContext()) return false;
	constexpr unsigned RENDERER = 0x1F01;
	using GetString = const char* (*)(unsigned);
	const auto get_string = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
	const char* const name = get_string ? get_string(RENDERER) : nullptr;
	return name && std::string_view(name).starts_with("llvmpipe");
}

Screen::Screen(const std::string& title, int width, int height)
{
	SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
	SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
	SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
	SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
	SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"); // The click that focuses the window counts too.
	const int least_width = width / 2, least_height = height / 2;
	if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0 && is_visible()) {
		SDL_StopTextInput(); // Until a TextEntry opens, keys go to the game and not to input methods.
		const WindowPlace place = WindowPlace::find(width, height);
		width = place.width;
		height = place.height;
		// With a depth buffer, Mesa's software renderer would also draw what is hidden.
		SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
		const int middle = SDL_WINDOWPOS_CENTERED_DISPLAY(place.display);
		m_window = SDL_CreateWindow(title.c_str(), middle, middle, width, height,
		                            SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | place.state);
	}
	if (m_window) m_renderer = SDL_CreateRenderer(m_window, -1, SDL_RENDERER_PRESENTVSYNC);
	if (m_window && !m_renderer) m_renderer = SDL_CreateRenderer(m_window, -1, 0);
	if (!m_renderer) {
		const std::string reason = SDL_GetError();
		close();
		throw std::runtime_error("There is no window to play in: " + reason);
	}
	m_is_on_processor = is_drawn_on_processor();
	SDL_SetWindowMinimumSize(m_window, std::min(least_width, width), std::min(least_height, height));
	start();
	m_atlas->make_sprites_in_background();
}

Screen::Screen(int width, int height)
    : m_picture(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888))
{
	if (m_picture) m_renderer = SDL_CreateSoftwareRenderer(m_picture);
	if (!m_renderer) {
		const std::string reason = SDL_GetError();
		close();
		throw std::runtime_error("There is no picture to draw into: " + reason);
	}
	start();
}

void Screen::start()
{
	m_buffers = std::make_unique<Buffers>();
	take_size();
	// A window's atlas starts at its full size, because Mesa's software renderer never frees a texture that
	// an atlas has outgrown.
	m_atlas = std::make_unique<Atlas>(m_renderer, View::main().scale(), m_window ? Atlas::LARGEST : 0);
}

Screen::~Screen() { close(); }

void Screen::close()
{
	m_atlas.reset();
	if (m_renderer) SDL_DestroyRenderer(m_renderer);
	if (m_picture) SDL_FreeSurface(m_picture);
	if (m_window) SDL_DestroyWindow(m_window);
	if (!m_picture) SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Screen::set_icon(const Pixels& icon)
{
	if (!m_window) return;
	SDL_Surface* const surface =
	    SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint32_t*>(icon.colors.data()), icon.width, icon.height,
	                                       32, icon.width * 4, SDL_PIXELFORMAT_ARGB8888);
	if (surface) SDL_SetWindowIcon(m_window, surface);
	SDL_FreeSurface(surface);
}

void Screen::take_size()
{
	int width = 0, height = 0;
	SDL_GetRendererOutputSize(m_renderer, &width, &height);
	View::main() = View({float(width), float(height)});
}

// The mouse counts in the desktop's points, of which each may be several pixels.
void Screen::to_pixels(int& x, int& y) const
{
	int width = 0, height = 0;
	SDL_GetWindowSize(m_window, &width, &height);
	const Vec2 pixels = View::main().window();
	if (width > 0) x = int(float(x) * pixels.x / float(width));
	if (height > 0) y = int(float(y) * pixels.y / float(height));
}

bool Screen::next_event(SDL_Event& event)
{
	if (!SDL_PollEvent(&event)) return false;
	if (event.type == SDL_WINDOWEVENT && (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED ||
	                                      event.window.event == SDL_WINDOWEVENT_DISPLAY_CHANGED)) {
		take_size();
		m_resized_at = std::max(1u, SDL_GetTicks());
	}
	if (event.type == SDL_MOUSEMOTION) to_pixels(event.motion.x, event.motion.y);
	if (event.type == SDL_MOUSEBUTTONDOWN) to_pixels(event.button.x, event.button.y);
	if (event.type == SDL_RENDER_TARGETS_RESET) m_atlas->empty(m_atlas->scale());
	return true;
}

void Screen::begin_frame()
{
	m_lists.clear();
	const bool has_rested = m_resized_at == 0 || SDL_GetTicks() - m_resized_at >= REST;
	if (has_rested && std::exchange(m_resized_at, 0) != 0) WindowPlace::keep(m_window);
	if (has_rested && View::main().scale() != m_atlas->scale()) m_atlas->empty(View::main().scale());
	m_atlas->make_room();
	m_atlas->collect_sprites();
}

void Screen::draw(const DrawList& list)
{
	if (!list.m_vertices.empty() && list.m_generation == m_atlas->generation() && list.alpha > 0)
		m_lists.push_back(&list);
}

static Vertex midpoint(const Vertex& a, const Vertex& b)
{
	const uint32_t color =
	    (a.color & b.color) + ((a.color ^ b.color) >> 1 & 0x7F7F7F7F); // averages each byte
	return {(a.x + b.x) / 2, (a.y + b.y) / 2, color, (a.u + b.u) / 2, (a.v + b.v) / 2};
}

// The software renderer computes texture coordinates in 32 bits, which overflow in a large triangle. Halves
// the quads from `first` on until they are small enough. Upright quads of one colour are copied as rectangles
// and are safe.
static void split_large_quads(std::vector<Vertex>& vertices, size_t first)
{
	constexpr float LONGEST_SIDE = 240; // pixels
	const auto length = [](const Vertex& a, const Vertex& b) { return std::hypot(a.x - b.x, a.y - b.y); };
	for (size_t i = first; i < vertices.size();) {
		Vertex* const q = &vertices[i];
		const bool is_upright = q[0].y == q[1].y && q[2].y == q[3].y && q[0].x == q[2].x && q[1].x == q[3].x;
		const bool is_copied = is_upright && q[0].color == q[3].color;
		const float width = std::max(length(q[0], q[1]), length(q[2], q[3]));
		const float height = std::max(length(q[0], q[2]), length(q[1], q[3]));
		if (is_copied || !std::isfinite(width + height) || std::max(width, height) <= LONGEST_SIDE ||
		    std::max(width, height) > 32 * LONGEST_SIDE) {
			i += 4;
			continue;
		}
		const int along = width > height ? 1 : 2; // the corner that shares the longer side with the first one
		const int other = 3 - along;
		Vertex second[4] = {q[0], q[1], q[2], q[3]};
		second[0] = q[along] = midpoint(q[0], q[along]);
		second[other] = q[3] = midpoint(q[other], q[3]);
		vertices.insert(vertices.begin() + long(i) + 4, second, second + 4);
	}
}

// Lists with the same clip follow each other in one batch.
void Screen::append(const DrawList& list)
{
	std::vector<Vertex>& all = m_buffers->vertices;
	std::vector<Batch>& batches = m_buffers->batches;
	const int first = int(all.size()), count = int(list.m_vertices.size());
	if (batches.empty() || batches.back().is_clipped != list.is_clipped ||
	    (list.is_clipped && batches.back().clip != list.clip))
		batches.push_back({first, 0, list.clip, list.is_clipped});

	const View& view = View::main();
	const float ratio = view.scale() / m_atlas->scale(); // other than 1 while the window changes its size
	const float x = view.middle().x, y = view.window().y - view.middle().y,
	            texel = 1 / float(m_atlas->size());
	const auto alpha = uint32_t(std::lround(std::clamp(list.alpha, 0.f, 1.f) * 256));
	all.resize(size_t(first + count));
	Vertex* to = all.data() + first;
	for (const Vertex& v : list.m_vertices)
		*to++ = {v.x * ratio + x, v.y * ratio + y,
		         (v.color & 0xFFFFFF) | ((v.color >> 24) * alpha >> 8) << 24, v.u * texel, v.v * texel};
	if (m_picture) split_large_quads(all, size_t(first));
	batches.back().count += int(all.size()) - first;
}

// Whether the quad that begins with this vertex is drawn without the texture and without blending. Mesa's
// software renderer then leaves out what it hides, which can be half of the frame. A small quad would save
// less than its own draw call costs.
bool Screen::is_drawn_apart(int first) const
{
	if (!m_is_on_processor) return false;
	const Vertex* const quad = &m_buffers->vertices[size_t(first)];
	const Vec2 window = View::main().window(), size{quad[3].x - quad[0].x, quad[3].y - quad[0].y};
	if (size.x * size.y < window.x * window.y / 10) return false;
	const Atlas::Region& dot = m_atlas->dot();
	const Vec2 texel = Vec2{quad->u, quad->v} * float(m_atlas->size());
	return Rect{dot.x, dot.y, dot.width, dot.height}.contains(texel) &&
	       (quad[0].color & quad[1].color & quad[2].color & quad[3].color) >> 24 == 255;
}

void Screen::submit(const Batch& batch)
{
	const View& view = View::main();
	if (batch.is_clipped) {
		const Vec2 low = view.to_screen({batch.clip.x, batch.clip.y});
		const Vec2 high = view.to_screen({batch.clip.x + batch.clip.width, batch.clip.y + batch.clip.height});
		const int left = int(std::lround(low.x)), top = int(std::lround(view.window().y - high.y));
		const int right = int(std::lround(high.x)), bottom = int(std::lround(view.window().y - low.y));
		if (right <= left || bottom <= top) return; // the renderer takes an empty clip for none
		const SDL_Rect clip{left, top, right - left, bottom - top};
		SDL_RenderSetClipRect(m_renderer, &clip);
	} else {
		SDL_RenderSetClipRect(m_renderer, nullptr);
	}
	static_assert(sizeof(Vertex) == sizeof(SDL_Vertex));
	const auto* const vertices = reinterpret_cast<const SDL_Vertex*>(m_buffers->vertices.data());
	const int end = batch.first + batch.count;
	for (int first = batch.first, next = first; first < end; first = next) {
		const bool is_apart = is_drawn_apart(first);
		while (next < end && is_drawn_apart(next) == is_apart) next += 4;
		SDL_RenderGeometry(m_renderer, is_apart ? nullptr : m_atlas->texture(), vertices + first,
		                   next - first, m_buffers->indices.data(), (next - first) / 4 * 6);
		m_draw_calls++;
	}
}

void Screen::set_color(const Color& color)
{
	const uint32_t c = color.to_rgba();
	SDL_SetRenderDrawColor(m_renderer, c >> 24, c >> 16 & 255, c >> 8 & 255, c & 255);
}

void Screen::cover_borders()
{
	const View& view = View::main();
	const Vec2 low = view.to_screen({-View::WIDTH / 2, -View::HEIGHT / 2});
	const auto across = int(std::lround(low.x)), down = int(std::lround(low.y));
	const int width = int(view.window().x), height = int(view.window().y);
	const SDL_Rect borders[] = {{0, 0, across, height},
	                            {width - across, 0, across, height},
	                            {0, 0, width, down},
	                            {0, height - down, width, down}};
	SDL_RenderSetClipRect(m_renderer, nullptr);
	set_color(background);
	for (const SDL_Rect& border : borders) // an empty one would still cover a pixel
		if (border.w > 0 && border.h > 0) SDL_RenderFillRect(m_renderer, &border);
}

void Screen::hand_over()
{
	std::stable_sort(m_lists.begin(), m_lists.end(),
	                 [](const DrawList* a, const DrawList* b) { return a->queue < b->queue; });
	m_buffers->vertices.clear();
	m_buffers->batches.clear();
	for (const DrawList* list : m_lists) append(*list);
	m_buffers->reserve_quads(m_buffers->vertices.size() / 4);

	m_draw_calls = 0;
	SDL_RenderSetClipRect(m_renderer, nullptr);
	set_color(background);
	SDL_RenderClear(m_renderer);
	for (const Batch& batch : m_buffers->batches) submit(batch);
	if (has_letter_box) cover_borders();
}

const std::vector<Vertex>& Screen::vertices() const { return m_buffers->vertices; }

void Screen::end_frame()
{
	hand_over();
	if (m_picture)
		SDL_RenderFlush(m_renderer);
	else
		SDL_RenderPresent(m_renderer);
}

uint32_t Screen::pixel(int x, int y) const
{
	if (!m_picture || x < 0 || y < 0 || x >= m_picture->w || y >= m_picture->h) return 0;
	const auto* line = static_cast<const uint8_t*>(m_picture->pixels) + size_t(y) * m_picture->pitch;
	return reinterpret_cast<const uint32_t*>(line)[x] & 0xFFFFFF;
}

// Averages blocks of factor by factor pixels of an RGB24 picture into its upper left part.
static void reduce(SDL_Surface& picture, int factor)
{
	auto* const bytes = static_cast<uint8_t*>(picture.pixels);
	for (int y = 0; y < picture.h / factor; y++)
		for (int i = 0; i < picture.w / factor * 3; i++) {
			const uint8_t* const block = bytes + y * factor * picture.pitch + i / 3 * factor * 3 + i % 3;
			int sum = 0;
			for (int k = 0; k < factor * factor; k++)
				sum += block[k / factor * picture.pitch + k % factor * 3];
			bytes[y * picture.pitch + i] = uint8_t((sum + factor * factor / 2) / (factor * factor));
		}
}

bool Screen::save_picture(const std::string& path, int reduction) const
{
	SDL_Surface* picture =
	    m_picture ? SDL_ConvertSurfaceFormat(m_picture, SDL_PIXELFORMAT_RGB24, 0) : nullptr;
	if (!picture) return false;
	reduce(*picture, reduction);
	png_image image{};
	image.version = PNG_IMAGE_VERSION;
	image.width = unsigned(picture->w / reduction);
	image.height = unsigned(picture->h / reduction);
	image.format = PNG_FORMAT_RGB;
	const bool is_written =
	    png_image_write_to_file(&image, path.c_str(), 0, picture->pixels, picture->pitch, nullptr) != 0;
	SDL_FreeSurface(picture);
	if (!is_written) log_error("The picture " + path + " could not be written: " + image.message);
	return is_written;
}

} // namespace engine
