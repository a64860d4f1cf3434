// The named resources of the content folder: pictures, text styles, colours, curves, particle effects.
#pragma once

#include "engine/values/math.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Curve;
class Document;
struct Effect;

// A rounded shape, drawn from these parameters at any size. Lengths are in view units.
struct Shape {
	enum class Corner { Fixed, Round, Oval }; // Round: radius is half the height; Oval: an ellipse
	struct Edge {
		Color color{0, 0, 0, 0};
		float size = 0;
	};

	Corner corner = Corner::Fixed;
	float radius = 0;
	Color fill, fill_end;   // gradient from top to bottom
	bool is_across = false; // runs the gradient from left to right
	Edge lip;               // a solid edge below the shape; above it if the size is negative
	Edge border;            // a rim inside the edge
	Edge inner;             // a shade inside the upper edge
	Edge shadow;            // its size is the downward offset
	float shadow_blur = 0;
	bool is_glow = false; // draws only a soft oval in the fill colour
	float tail = 0;       // height of a speech bubble's tip
};

// A picture made of glyphs, in a square cell.
struct Sprite {
	struct Layer {
		std::string glyph;
		Color tint;
		Color dye{0, 0, 0, 0};      // a new hue that keeps light and shade; its alpha is the strength
		bool is_silhouette = false; // fills the glyph with the tint
		bool is_flipped = false;    // mirrored horizontally
		float turn = 0;             // degrees, counter-clockwise
		float size = 1;             // fraction of the cell
		Vec2 move;                  // fractions of the cell, to the right and up
	};

	enum class Half { Both, Top, Bottom };

	Half half = Half::Both;    // the side that is kept of a zigzag cut across the middle
	std::vector<Layer> layers; // from back to front
	Color outline{0, 0, 0, 0};
	float outline_size = 0; // fraction of the cell
	float slice = 0;        // fraction of the cell left unstretched at each edge; 0 stretches everything
};

// A named shape or sprite. Pointers to it stay valid as long as the Look exists.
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

// Holds the sprites, shapes and particles of every content folder. Pictures and shapes share
// one set of names. Mistakes in the files are reported with file and line and never stop the loading.
class Look {
public:
	Look();
	~Look();
	static Look& main(); // The game's instance, loaded from the content folder on first use.
	void load();
	// Adds the <sprite> at the document's root under `name`, unless an image has that name already. Returns
	// the image of that name, or null if the root is another element.
	const Image* add_sprite(const std::string& name, const Document& document);

	// These return null or false for an unknown name, so that a loader can report it with file and line.
	const Image* find_image(std::string_view name) const;
	const TextStyle* find_style(std::string_view name) const;
	const Curve* find_curve(std::string_view name) const;
	const Effect* find_effect(std::string_view name) const;
	bool find_color(std::string_view name_or_code, Color& color) const; // "sand", "#d9c3a3", "#00000033"

	// These never return null. An unknown name is reported once and gets a conspicuous fallback.
	const Image* image(std::string_view name);
	const TextStyle* style(std::string_view name);

private:
	friend class LookReader;
	struct Names;
	std::unique_ptr<Names> m_names;
};

} // namespace engine
