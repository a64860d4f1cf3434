// The render target, a window or a picture in memory, and the queue of draw lists.
#pragma once

#include "engine/values/math.h"

#include <memory>
#include <string>
#include <vector>

struct SDL_Renderer;
struct SDL_Surface;
struct SDL_Window;
union SDL_Event;

namespace engine {

class Atlas;
class DrawList;
struct Pixels;
struct Vertex;

// Each frame, call begin_frame(), draw() for every list, then end_frame().
// The screen keeps View::main() in step with the window. During a resize the existing pictures are stretched;
// 200 ms after the last change they are rasterised again for the new scale.
class Screen {
public:
	// The renderer of a picture in memory does not smooth rotated or scaled quads. Screenshots are therefore
	// drawn this many times larger, and reduced when they are saved.
	static constexpr int SHOT_OVERSAMPLING = 2;

	// Opens a window; throws std::runtime_error on failure. It opens as the player left the last one, or else
	// in the given size, scaled in proportion to suit the desktop.
	Screen(const std::string& title, int width, int height);
	Screen(int width, int height); // Draws into memory; needs no display.
	~Screen();

	Color background{0, 0, 0, 1};
	bool has_letter_box = false; // fills the window outside the view with the background

	void set_icon(const Pixels& icon);
	bool next_event(SDL_Event& event); // Polls an event, with the mouse in pixels; false if there is none.
	void begin_frame();
	void draw(const DrawList& list); // The list must stay alive and unchanged until end_frame().
	void hand_over();                // Submits the lists to the renderer, sorted by queue.
	void end_frame();                // Calls hand_over() and presents the frame.

	// The next two functions work only for a picture in memory.
	// Writes a PNG, smaller by the reduction factor. Returns false if it was not written.
	bool save_picture(const std::string& path, int reduction = 1) const;
	uint32_t pixel(int x, int y) const; // 0xRRGGBB, from the upper left corner

	Atlas& atlas() const { return *m_atlas; }
	SDL_Window* window() const { return m_window; } // null for a picture in memory
	SDL_Renderer* renderer() const { return m_renderer; }
	int draw_calls() const { return m_draw_calls; } // in the last frame
	const std::vector<Vertex>& vertices() const;    // as submitted in the last frame, four per quad

private:
	struct Batch {
		int first, count;
		Rect clip;
		bool is_clipped;
	};
	void start();
	void close();
	void take_size();
	void to_pixels(int& x, int& y) const;
	void set_color(const Color& color);
	void append(const DrawList& list);
	bool is_drawn_apart(int first) const;
	void submit(const Batch& batch);
	void cover_borders();

	SDL_Window* m_window = nullptr;
	SDL_Surface* m_picture = nullptr;
	SDL_Renderer* m_renderer = nullptr;
	bool m_is_on_processor = false; // true if OpenGL draws without a graphics card
	std::unique_ptr<Atlas> m_atlas;
	std::vector<const DrawList*> m_lists; // of this frame
	struct Buffers;
	std::unique_ptr<Buffers> m_buffers;
	uint32_t m_resized_at = 0; // SDL ticks of a resize in progress, else 0
	int m_draw_calls = 0;
};

} // namespace engine
