// The looks that authored files give names to: pictures, text styles, colours, curves, particle effects.
#pragma once

#include "engine/core/math.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Curve;
struct Effect;

// A rounded shape, drawn from these numbers at any size. Lengths are units of the view.
struct Shape {
	enum class Corner { Fixed, Round, Oval }; // round: half the height; oval: the whole thing
	struct Edge {
		Color color{0, 0, 0, 0};
		float size = 0;
	};

	Corner corner = Corner::Fixed;
	float radius = 0;
	Color fill, fill_end;   // from top to bottom
	bool is_across = false; // from left to right instead
	Edge lip;               // the solid edge beneath; of negative size above
	Edge border;            // a rim inside the edge
	Edge inner;             // a shade inside the upper edge
	Edge shadow;            // its size is the distance downwards
	float shadow_blur = 0;
	bool is_glow = false; // nothing but a soft oval of light in the colour of the fill
	float tail = 0;       // the tip of a speech bubble
};

// A picture made of glyphs, in a square cell.
struct Sprite {
	struct Layer {
		std::string glyph;
		Color tint;
		Color dye{0, 0, 0, 0};      // a new hue that keeps light and shade; its alpha is the strength
		bool is_silhouette = false; // all of it in the colour of the tint
		bool is_flipped = false;    // left and right changed
		float turn = 0;             // degrees, counter-clockwise
		float size = 1;             // part of the cell
		Vec2 move;                  // parts of the cell, to the right and up
	};

	enum class Half { Both, Top, Bottom };

	Half half = Half::Both;    // what is kept of a picture that is broken along a zigzag
	std::vector<Layer> layers; // the first lies lowest
	Color outline{0, 0, 0, 0};
	float outline_size = 0; // part of the cell
	float slice = 0;        // part of the cell that stays unstretched at each edge; 0 stretches the whole
};

// Whatever has a name and can be drawn. Its address is its handle: it stays as long as the look.
struct Image {
	std::string name;
	int number = 0;
	bool is_shape = false;
	Shape shape;
	Sprite sprite;
};

// The forms in which a sprite can be drawn. White is its silhouette.
enum class Coloring : uint8_t { Original, Grey, White };

struct TextStyle {
	std::string name;
	float size = 24;
	Color color;
	Color shadow{0, 0, 0, 0}, outline{0, 0, 0, 0};
	float shadow_distance = 0, outline_size = 0;

	const Color& effect() const { return outline_size > 0 ? outline : shadow; }
};

// All names, from the sprites, shapes and particles of every content folder. Pictures and shapes share
// one set of names. Mistakes in the files are reported with file and line and never stop the loading.
class Look {
public:
	Look();
	~Look();
	static Look& main(); // that of the game, loaded from the content folder at its first use
	void load();

	// None when there is no such thing: for loaders, which know file and line.
	const Image* find_image(std::string_view name) const;
	const TextStyle* find_style(std::string_view name) const;
	const Curve* find_curve(std::string_view name) const;
	const Effect* find_effect(std::string_view name) const;
	bool find_color(std::string_view name_or_code, Color& color) const; // "sand", "#d9c3a3", "#00000033"

	// Always something: what is missing is reported once and draws a clear sign.
	const Image* image(std::string_view name);
	const TextStyle* style(std::string_view name);

private:
	friend class LookReader;
	struct Names;
	std::unique_ptr<Names> m_names;
};

} // namespace engine
