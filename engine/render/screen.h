// The window, or a picture in its place, and the render queue.
#pragma once

#include "engine/core/math.h"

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

// A frame: begin_frame(), draw() for every panel, end_frame().
// It keeps View::main() as its window is. While the window changes its size, what is there gets stretched;
// once the size has rested for a moment, everything is made anew for the new pixels.
class Screen {
public:
	// The renderer of a picture in memory does not smooth what is turned or scaled. Screenshots are therefore
	// drawn this many times larger, and reduced when they are saved.
	static constexpr int SHOT_OVERSAMPLING = 2;

	// A window; throws std::runtime_error when there can be none.
	// It is made smaller, in proportion, where the desktop has no room for that size.
	Screen(const std::string& title, int width, int height);
	Screen(int width, int height); // a picture in memory: needs no display
	~Screen();

	Color background{0, 0, 0, 1};
	bool has_letter_box = false; // covers what the window shows beyond the view

	void set_icon(const Pixels& icon);
	bool next_event(SDL_Event& event); // of the platform, its mouse in pixels; false when there is none
	void begin_frame();
	void draw(const DrawList& list); // keep the list as it is until end_frame()
	void hand_over();                // gives the lists to the renderer, in the order of their queues
	void end_frame();                // does that, and shows the frame

	// Of the picture in memory; with a window there is none.
	// Writes a PNG, smaller by the reduction factor. Returns false if it was not written.
	bool save_picture(const std::string& path, int reduction = 1) const;
	uint32_t pixel(int x, int y) const; // 0xRRGGBB, from the upper left corner

	Atlas& atlas() const { return *m_atlas; }
	SDL_Window* window() const { return m_window; } // none for a picture
	SDL_Renderer* renderer() const { return m_renderer; }
	int draw_calls() const { return m_draw_calls; } // of the last frame
	const std::vector<Vertex>& vertices() const;    // likewise, four a quad, as the renderer got them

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
	void submit(const Batch& batch);
	void cover_borders();

	SDL_Window* m_window = nullptr;
	SDL_Surface* m_picture = nullptr;
	SDL_Renderer* m_renderer = nullptr;
	std::unique_ptr<Atlas> m_atlas;
	std::vector<const DrawList*> m_lists; // of this frame
	struct Buffers;
	std::unique_ptr<Buffers> m_buffers;
	uint32_t m_resized_at = 0; // 0 while the size rests
	int m_draw_calls = 0;
};

} // namespace engine
