// The UI element kinds of content files.
#include "engine/content/element.h"
#include "engine/content/texts.h"
#include "engine/objects/scene_object.h"
#include "engine/render/look.h"
#include "engine/ui/label.h"
#include "engine/ui/layout/grid.h"
#include "engine/ui/layout/ring.h"
#include "engine/ui/panel.h"
#include "engine/ui/particle_system.h"
#include "engine/ui/renderer.h"
#include "engine/ui/sprite.h"
#include "engine/ui/texture.h"
#include "engine/ui/tone.h"
#include "engine/ui/touch/box_collider.h"
#include "engine/ui/ui_camera.h"
#include "engine/ui/widget_color.h"
#include "engine/values/curve.h"

#include <algorithm>
#include <cctype>

namespace engine {

// Sets what authored data says, before anything wakes.
struct UIElements {
	using SizeFrom = UIWidget::SizeFrom;

	// Gives both axes the same default, which take_size() later replaces for an axis that has a
	// size of its own or two held edges.
	static void set_size_from(UIWidget& widget, SizeFrom both)
	{
		widget.m_width_from = widget.m_height_from = both;
	}

	// ---- Tones

	static void take_tone(SceneObject& object, Attributes& attributes)
	{
		const std::string tone = attributes.text("tone");
		if (tone.empty()) return;
		// The color found is not used: the lookup only checks the name, and UITone keeps the name
		// itself.
		if (Color color; Look::main().find_color(tone, color))
			object.add<UITone>().m_tone = tone;
		else
			attributes.report("there is no tone \"" + tone + "\"");
	}

	// Returns the name that an attribute gives, with the tone put in for an @. Such a name is remembered, so
	// that it follows the tone.
	static std::string take_toned(SceneObject& object, Attributes& attributes, std::string_view attribute,
	                              std::string UIToned::* pattern, std::string otherwise = {})
	{
		// The object's own tone has to be in place before resolve() is called with that object
		// below.
		take_tone(object, attributes);
		const std::string name = attributes.text(attribute, std::move(otherwise));
		// A name without an @ doesn't depend on the tone, so it needs no UIToned.
		if (name.find('@') == name.npos) return name;
		// One UIToned holds the patterns for image, style and color, each in the member that
		// `pattern` points to. A label with an @ in both its style and its color thus gets a
		// single UIToned with two patterns.
		const Ref<UIToned> toned = object.get<UIToned>();
		(toned ? *toned : object.add<UIToned>()).*pattern = name;
		return UITone::resolve(name, object);
	}

	// ---- Pictures

	// Returns the name of the picture that the attribute gives. Reports a name without a picture.
	static std::string take_image(SceneObject& object, Attributes& attributes, std::string_view attribute)
	{
		const std::string name = take_toned(object, attributes, attribute, &UIToned::m_image_pattern);
		// An empty name means that no picture was asked for and is no error. An unknown one is
		// reported but still returned.
		if (!name.empty() && !Look::main().find_image(name))
			attributes.report("there is no " + std::string(attribute) + " \"" + name + "\"");
		return name;
	}

	static void make_picture(UIBasicSprite& sprite, Attributes& attributes, std::string name)
	{
		set_size_from(sprite, SizeFrom::Parent);
		// Set directly, because set_image_name() would also prefetch and invalidate.
		sprite.m_image_name = std::move(name);
		sprite.m_drop = attributes.number("drop");
		const bool is_radial = attributes.truth("radial"), is_filled = attributes.has("fill");
		sprite.m_fill_amount = attributes.number("fill", 1);
		if (is_radial) sprite.m_fill_direction = UIBasicSprite::FillDirection::Radial;
		// Either attribute is enough: fill 0.25 shows a quarter, and radial without fill starts
		// complete, at 1. Without both, the type stays as it was.
		if (is_radial || is_filled) sprite.m_type = UIBasicSprite::Type::Filled;
	}

	static void make_box(SceneObject& object, Attributes& attributes)
	{
		if (attributes.has("position")) return; // an object of the world, which needs no widget
		// Without a shape the box is a plain widget that fills its parent.
		if (!attributes.has("shape")) return set_size_from(object.add<UIWidget>(), SizeFrom::Parent);
		UISprite& sprite = object.add<UISprite>();
		make_picture(sprite, attributes, take_image(object, attributes, "shape"));
		// Has to follow make_picture(), which picks this type only for fill or radial. At the
		// default amount of 1 the whole shape shows, and set_fill_amount() works later without a
		// change of type.
		sprite.m_type = UIBasicSprite::Type::Filled; // any shape can be a bar
	}

	static void make_image(SceneObject& object, Attributes& attributes)
	{
		// When both attributes are present, texture wins and sprite is not looked at.
		const bool is_texture = attributes.has("texture");
		UIBasicSprite& sprite =
		    is_texture ? static_cast<UIBasicSprite&>(object.add<UITexture>()) : object.add<UISprite>();
		make_picture(sprite, attributes, take_image(object, attributes, is_texture ? "texture" : "sprite"));
		// Tells take_size() to use one given side for both: a width of 80 alone makes the image 80
		// by 80.
		sprite.m_is_square = true;
	}

	static void make_cutout(SceneObject& object, Attributes& attributes)
	{
		Renderer& renderer = object.add<Renderer>();
		set_size_from(renderer, SizeFrom::Parent);
		// An unknown sprite is reported, while the material name is taken unchecked.
		renderer.m_image_name = take_image(object, attributes, "sprite");
		renderer.m_material_name = attributes.text("material");
	}

	static void make_particles(SceneObject& object, Attributes& attributes)
	{
		ParticleSystem& particles = object.add<ParticleSystem>();
		set_size_from(particles, SizeFrom::Parent);
		particles.m_effect = attributes.text("effect");
		// Particles without an effect are allowed; only a name that Look doesn't know is reported.
		if (!particles.m_effect.empty() && !Look::main().find_effect(particles.m_effect))
			attributes.report("there is no effect \"" + particles.m_effect + "\"");
		particles.m_plays_at_once = attributes.truth("play", true);
	}

	// ---- Texts

	static bool looks_like_key(std::string_view text)
	{
		// SHOP_TITLE and LEVEL_2 pass; OK lacks the underscore and Level_2 has small letters. The
		// parameter is an unsigned char because isupper() and isdigit() are undefined for negative
		// values.
		return text.find('_') != text.npos && std::ranges::all_of(text, [](unsigned char c) {
			       return std::isupper(c) || std::isdigit(c) || c == '_';
		       });
	}

	static void make_label(SceneObject& object, Attributes& attributes)
	{
		UILabel& label = object.add<UILabel>();
		set_size_from(label, SizeFrom::Content);
		const std::string style =
		    take_toned(object, attributes, "style", &UIToned::m_style_pattern, label.m_style);
		// Without the attribute this is the label's own default style. After an unknown name the
		// label keeps that default.
		if (Look::main().find_style(style))
			label.set_style(style);
		else
			attributes.report("there is no text style \"" + style + "\"");
		label.m_font_size = attributes.number("font");
		label.m_max_lines = attributes.whole("lines");
		const std::string side = attributes.text("align");
		// Only the horizontal alignment can be set here; without the attribute, or with another
		// word, it stays as it was.
		if (side == "left" || side == "right")
			label.m_alignment.x = side == "left" ? 0 : 1;
		else if (!side.empty())
			attributes.report("align=\"" + side + "\" should be left or right");

		label.m_text = attributes.text("text");
		// The attribute holds either a key or the text itself. For a key, m_key receives it before
		// m_text is overwritten with the text found. Anything else is shown as written, and
		// reported only if it looks like a mistyped key.
		if (Texts::find(label.m_text))
			label.m_text = Texts::get(label.m_key = label.m_text);
		else if (looks_like_key(label.m_text))
			attributes.report("there is no text for the key " + label.m_text);
	}

	// ---- Layouts

	static void make_table(SceneObject& object, Attributes& attributes, int columns)
	{
		if (attributes.has("shape"))
			make_box(object, attributes);
		else
			object.add<UIWidget>();
		// Replaces the Parent size that make_box() chose: a table is as large as its content, with
		// or without a shape behind it.
		set_size_from(*object.get<UIWidget>(), SizeFrom::Content);
		UIGrid& grid = object.add<UIGrid>();
		grid.m_columns = columns;
		grid.m_gap = attributes.pair("gap");
		grid.m_padding = attributes.pair("pad");
		const Vec2 cell = attributes.pair("cell");
		grid.m_cell_width = cell.x;
		grid.m_cell_height = cell.y;
	}
	// Row, column and grid differ only in the number of columns they pass: 0, 1, or that of the
	// attribute, which is 1 if absent.
	static void make_row(SceneObject& object, Attributes& attributes) { make_table(object, attributes, 0); }
	static void make_column(SceneObject& object, Attributes& attributes)
	{
		make_table(object, attributes, 1);
	}
	static void make_grid(SceneObject& object, Attributes& attributes)
	{
		make_table(object, attributes, attributes.whole("columns", 1));
	}

	static void make_ring(SceneObject& object, Attributes& attributes)
	{
		set_size_from(object.add<UIWidget>(), SizeFrom::Content);
		object.add<UIRing>().m_radius = attributes.number("radius", 100);
	}

	static void make_space(SceneObject& object, Attributes&)
	{
		UIWidget& space = object.add<UIWidget>();
		const Ref<UITable> around = object.parent() ? object.parent()->get<UITable>() : nullptr;
		// The parent must already be set at this point. In a table with one column the space takes
		// its height from the parent; in any other table, or in none, it takes its width from
		// there. The other axis keeps the size of zero set below.
		const bool is_in_column = around && around->columns() == 1;
		space.m_size = {};
		(is_in_column ? space.m_height_from : space.m_width_from) = SizeFrom::Parent;
	}

	// <tint field="widgets_color" m_widgets="frame ribbon"/> hands its colour on to others.
	static void make_tint(SceneObject& object, Attributes& attributes)
	{
		UIWidgetColor& tint = object.add<UIWidgetColor>();
		set_size_from(tint, SizeFrom::Parent);
		attributes.bind(tint);
	}

	static void make_panel(SceneObject& object, Attributes& attributes)
	{
		UIPanel& panel = object.add<UIPanel>();
		set_size_from(panel, SizeFrom::Parent);
		panel.m_depth_above = attributes.whole("depth");
		panel.m_is_clipping = attributes.truth("clip");
	}

	// ---- What all have

	static void hold(UIEdge& edge, Attributes& attributes, std::string_view name, float relative,
	                 float inwards)
	{
		// `relative` is 0 for the left and bottom edges and 1 for the right and top ones, and
		// `inwards` gives the distance its sign, so that positive numbers lead inside. A right of
		// 20 becomes relative 1 and absolute -20. Without the attribute the edge is left alone.
		if (!attributes.has(name)) return;
		edge.is_held = true;
		edge.relative = relative;
		edge.absolute = attributes.number(name) * inwards;
	}

	static void take_size(UIWidget& widget, Attributes& attributes)
	{
		// -1 marks a side that was not given, so that 0 remains a valid size.
		Vec2 size{-1, -1};
		if (attributes.has("size")) size = attributes.pair("size");
		// Single sides override the pair: a size of 100 by 50 with a width of 80 gives 80 by 50.
		if (attributes.has("width")) size.x = attributes.number("width");
		if (attributes.has("height")) size.y = attributes.number("height");
		// If just one side is known, the other copies it. If neither is, both stay at -1 and the
		// defaults below apply.
		if (widget.m_is_square && size.x < 0) size.x = size.y;
		if (widget.m_is_square && size.y < 0) size.y = size.x;
		// A given size wins over held edges. Without one, two held edges stretch the widget with
		// its parent, and with fewer the default of its kind remains. The height follows the same
		// order.
		if (size.x >= 0) {
			widget.m_size.x = size.x;
			widget.m_width_from = SizeFrom::Itself;
		} else if (widget.m_left.is_held && widget.m_right.is_held) {
			widget.m_width_from = SizeFrom::Parent;
		}
		if (size.y >= 0) {
			widget.m_size.y = size.y;
			widget.m_height_from = SizeFrom::Itself;
		} else if (widget.m_bottom.is_held && widget.m_top.is_held) {
			widget.m_height_from = SizeFrom::Parent;
		}
		// Remembers the size at this point, given or default, so that take_picture_size() can
		// return to it after the widget was resized.
		if (auto* const sprite = dynamic_cast<UIBasicSprite*>(&widget))
			sprite->m_picture_size = widget.m_size;
	}

	static Vec2 take_pivot(Attributes& attributes)
	{
		// Pivots run from 0 to 1, to the right and up, so top is y = 1. A missing or unknown side
		// gives the center.
		const std::string side = attributes.text("pivot");
		if (side == "left") return {0, 0.5f};
		if (side == "right") return {1, 0.5f};
		if (side == "top") return {0.5f, 1};
		if (side == "bottom") return {0.5f, 0};
		if (!side.empty()) attributes.report("pivot=\"" + side + "\" should be left, right, top or bottom");
		return {0.5f, 0.5f};
	}

	static void take_common(SceneObject& object, Attributes& attributes)
	{
		take_tone(object, attributes);
		if (const auto layer = attributes.take("layer")) {
			const int number = Layer::find(*layer);
			if (number < 0) attributes.report("there is no layer \"" + *layer + "\"");
			// An unknown layer comes back negative and, once reported, falls back to layer 0.
			object.layer = std::max(number, 0);
		}
		if (attributes.has("touch")) {
			const std::string touch = attributes.text("touch");
			if (touch == "true")
				object.add<BoxCollider2D>();
			else
				attributes.report("touch=\"" + touch + "\" should be true");
		}

		const Ref<UIWidget> widget = object.get<UIWidget>();
		// An object without a widget, such as a box with a position, takes only tone, layer and
		// touch from here.
		if (!widget) return;
		// The edges come before take_size(), which checks whether opposite ones are held.
		hold(widget->m_left, attributes, "left", 0, 1);
		hold(widget->m_right, attributes, "right", 1, -1);
		hold(widget->m_bottom, attributes, "bottom", 0, 1);
		hold(widget->m_top, attributes, "top", 1, -1);
		take_size(*widget, attributes);
		widget->m_pivot = take_pivot(attributes);
		// Files scale only the width and height; depth stays at 1.
		if (attributes.has("scale")) object.set_scale(Vec3{attributes.pair("scale"), 1});
		widget->m_move = attributes.pair("move") * Vec2{1, -1}; // files count downwards
		const std::string color = take_toned(object, attributes, "color", &UIToned::m_color_pattern);
		// Writes the color straight into the widget. Without the attribute the widget keeps the
		// color it has.
		if (!color.empty() && !find_color(color, widget->m_color))
			attributes.report("there is no color \"" + color + "\"");
		// Multiplied after the color is set, so both count: a color with an alpha of 0.5 and an
		// alpha attribute of 0.5 give 0.25.
		widget->m_color.a *= attributes.number("alpha", 1);
	}

	static bool find_color(std::string_view name, Color& color)
	{
		return Look::main().find_color(name, color);
	}
	static bool find_curve(std::string_view name, Curve& curve)
	{
		const Curve* const found = Look::main().find_curve(name);
		// Copied only when found, so an unknown name leaves the caller's curve untouched.
		if (found) curve = *found;
		return found;
	}

	// Runs during static initialization, as the initializer of s_is_registered, which is the only
	// reason why it returns a value. A new make function has no effect until it gets a line here.
	static bool register_all()
	{
		add_element_kind({"box", make_box});
		add_element_kind({"image", make_image});
		add_element_kind({"cutout", make_cutout});
		add_element_kind({"label", make_label});
		add_element_kind({"row", make_row});
		add_element_kind({"column", make_column});
		add_element_kind({"grid", make_grid});
		add_element_kind({"ring", make_ring});
		add_element_kind({"space", make_space});
		add_element_kind({"panel", make_panel});
		add_element_kind({"tint", make_tint});
		add_element_kind({"particles", make_particles});
		add_common_attributes(take_common);
		set_named_looks(find_color, find_curve);
		return true;
	}
	static inline const bool s_is_registered = register_all();
};

} // namespace engine
