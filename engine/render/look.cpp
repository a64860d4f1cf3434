#include "engine/render/look.h"

#include "engine/content/document.h"
#include "engine/content/resources.h"
#include "engine/content/value_text.h"
#include "engine/core/log.h"
#include "engine/render/particles.h"
#include "engine/values/curve.h"

#include <algorithm>
#include <map>
#include <optional>
#include <set>

namespace engine {

template<class T> using Table = std::map<std::string, T, std::less<>>; // entries keep their addresses

struct Look::Names {
	Table<Image> images;
	Table<TextStyle> styles;
	Table<Curve> curves;
	Table<Effect> effects;
	Table<Color> colors{{"white", {1, 1, 1, 1}}, {"black", {0, 0, 0, 1}}, {"clear", {0, 0, 0, 0}}};
	std::set<std::string, std::less<>> missing; // what was asked for in vain, and reported
};

// Reads the files of the looks and reports what is wrong in them.
class LookReader {
public:
	explicit LookReader(Look& look) : m_look(look), m_names(*look.m_names) {}

	// Reads one kind of element in all files, then the next kind, because elements refer to those of earlier
	// kinds: text styles to colours, and effects to pictures.
	void read(std::string_view file_kind, std::initializer_list<std::string_view> kinds);
	void read_root_sprite(const Document& document, Image& image);

private:
	using Names = std::initializer_list<std::string_view>;

	void read(const Node& node);
	void report(const Node& node, const std::string& what) const
	{
		report_mistake(m_document->at(node.line), what);
	}
	void check_attributes(const Node& node, Names known) const;
	template<class T> T* add(Table<T>& table, const Node& node);

	std::vector<std::string_view> words(const Node& node, std::string_view name, size_t most) const;
	void numbers(const Node& node, std::string_view name, std::initializer_list<float*> values) const;
	void flag(const Node& node, std::string_view name, bool& value) const;
	void color(const Node& node, std::string_view name, Color& value) const;
	void color_from(const Node& node, std::string_view text, Color& value) const;
	void colors(const Node& node, std::string_view name, Color& from, Color& to) const;
	void edge(const Node& node, std::string_view name, Color& color, float& size,
	          float* more = nullptr) const;
	void curve(const Node& node, std::string_view name, Curve& value) const;

	void read_shape(const Node& node);
	void read_sprite(const Node& node);
	void read_sprite(const Node& node, Image* image) const;
	void read_layer(const Node& node, Sprite& sprite) const;
	void read_text(const Node& node);
	void read_effect(const Node& node);

	Look& m_look;
	Look::Names& m_names;
	const Document* m_document = nullptr;
};

void LookReader::read(std::string_view file_kind, Names kinds)
{
	std::vector<const Document*> documents;
	for (const std::string& path : content_files_of_kind(file_kind))
		if ((m_document = Document::load(path))) documents.push_back(m_document);
	for (const std::string_view kind : kinds)
		for (const Document* document : documents) {
			m_document = document;
			for (const Node& node : document->root.children)
				if (node.name == kind) read(node);
		}
	for (const Document* document : documents) {
		m_document = document;
		for (const Node& node : document->root.children)
			if (std::ranges::find(kinds, node.name) == kinds.end())
				report(node, "there is no element " + std::string(node.name) + " here");
	}
}

void LookReader::read(const Node& node)
{
	if (node.name == "color") {
		check_attributes(node, {"name", "value"});
		if (Color* added = add(m_names.colors, node)) color(node, "value", *added);
	} else if (node.name == "curve") {
		check_attributes(node, {"name", "keys"});
		if (Curve* added = add(m_names.curves, node)) curve(node, "keys", *added);
	} else if (node.name == "text") {
		read_text(node);
	} else if (node.name == "shape") {
		read_shape(node);
	} else if (node.name == "sprite") {
		read_sprite(node);
	} else {
		read_effect(node);
	}
}

void LookReader::check_attributes(const Node& node, Names known) const
{
	for (const Node::Attribute& attribute : node.attributes)
		if (std::ranges::find(known, attribute.name) == known.end())
			report(node, std::string(node.name) + " has no attribute " + std::string(attribute.name));
}

template<class T> T* LookReader::add(Table<T>& table, const Node& node)
{
	const std::string name(node.value("name"));
	if (name.empty()) {
		report(node, std::string(node.name) + " needs a name");
		return nullptr;
	}
	const auto [entry, is_new] = table.try_emplace(name);
	if (!is_new) report(node, name + " exists twice");
	return is_new ? &entry->second : nullptr;
}

std::vector<std::string_view> LookReader::words(const Node& node, std::string_view name, size_t most) const
{
	std::vector<std::string_view> result = split_words(node.value(name));
	if (result.size() <= most) return result;
	report(node, "too many values in " + std::string(name));
	result.resize(most);
	return result;
}

// With fewer numbers than there are values, the last one counts for the rest.
void LookReader::numbers(const Node& node, std::string_view name, std::initializer_list<float*> values) const
{
	if (!node.find(name)) return;
	const std::vector<float> found = read_numbers(node.value(name), values.size());
	if (found.empty()) return report(node, std::string(name) + " needs numbers, as in 0.5");
	size_t i = 0;
	for (float* value : values) *value = found[std::min(i++, found.size() - 1)];
}

void LookReader::flag(const Node& node, std::string_view name, bool& value) const
{
	const std::string_view given = node.value(name);
	if (given == "true" || given == "false")
		value = given == "true";
	else if (!given.empty())
		report(node, std::string(name) + " must be true or false");
}

void LookReader::color_from(const Node& node, std::string_view name, Color& value) const
{
	if (!m_look.find_color(name, value)) report(node, "there is no color " + std::string(name));
}

void LookReader::color(const Node& node, std::string_view name, Color& value) const
{
	if (node.find(name)) color_from(node, node.value(name), value);
}

void LookReader::colors(const Node& node, std::string_view name, Color& from, Color& to) const
{
	const auto found = words(node, name, 2);
	if (found.empty()) return;
	color_from(node, found.front(), from);
	to = from;
	if (found.size() == 2) color_from(node, found.back(), to);
}

void LookReader::edge(const Node& node, std::string_view name, Color& value, float& size, float* more) const
{
	const auto found = words(node, name, more ? 3 : 2);
	if (found.empty()) return;
	color_from(node, found[0], value);
	const auto number = [&](size_t i, float& to) {
		const auto parsed = found.size() > i ? read_number(found[i]) : std::nullopt;
		if (parsed) to = *parsed;
		return parsed.has_value();
	};
	if (!number(1, size) || (more && !number(2, *more)))
		report(node, std::string(name) + " needs a color and " +
		                 (more ? "two numbers, as in black 2 0.5" : "a number, as in white 0.5"));
}

void LookReader::curve(const Node& node, std::string_view name, Curve& value) const
{
	const std::string_view given = node.value(name);
	if (given.empty()) return;
	const Curve* named = m_look.find_curve(given);
	value = named ? *named : Curve::parse(given);
	if (value.empty()) report(node, "there is no curve " + std::string(given));
}

void LookReader::read_shape(const Node& node)
{
	check_attributes(
	    node, {"name", "radius", "fill", "across", "lip", "shadow", "border", "inner", "tail", "glow"});
	Image* image = add(m_names.images, node);
	if (!image) return;
	image->is_shape = true;
	Shape& shape = image->shape;
	const std::string_view radius = node.value("radius");
	if (radius == "round")
		shape.corner = Shape::Corner::Round;
	else if (radius == "oval")
		shape.corner = Shape::Corner::Oval;
	else
		numbers(node, "radius", {&shape.radius});
	colors(node, "fill", shape.fill, shape.fill_end);
	flag(node, "glow", shape.is_glow);
	flag(node, "across", shape.is_across);
	edge(node, "lip", shape.lip.color, shape.lip.size);
	edge(node, "border", shape.border.color, shape.border.size);
	edge(node, "inner", shape.inner.color, shape.inner.size);
	edge(node, "shadow", shape.shadow.color, shape.shadow.size, &shape.shadow_blur);
	numbers(node, "tail", {&shape.tail});
}

void LookReader::read_layer(const Node& node, Sprite& sprite) const
{
	Sprite::Layer layer;
	layer.glyph = node.value("glyph");
	if (layer.glyph.empty()) return report(node, std::string(node.name) + " needs a glyph");
	color(node, "tint", layer.tint);
	color(node, "dye", layer.dye);
	if (node.find("silhouette")) {
		color(node, "silhouette", layer.tint);
		layer.is_silhouette = true;
	}
	flag(node, "flip", layer.is_flipped);
	numbers(node, "turn", {&layer.turn});
	numbers(node, "size", {&layer.size});
	numbers(node, "move", {&layer.move.x, &layer.move.y});
	sprite.layers.push_back(layer);
}

void LookReader::read_sprite(const Node& node)
{
	if (Image* const image = add(m_names.images, node)) read_sprite(node, image);
}

void LookReader::read_root_sprite(const Document& document, Image& image)
{
	m_document = &document;
	read_sprite(document.root, &image);
}

void LookReader::read_sprite(const Node& node, Image* image) const
{
	check_attributes(node, {"name", "glyph", "tint", "dye", "silhouette", "flip", "turn", "size", "move",
	                        "outline", "slice", "from", "half"});
	if (node.find("from")) {
		const Image* const original = m_look.find_image(node.value("from"));
		if (!original) return report(node, "there is no earlier sprite " + std::string(node.value("from")));
		image->sprite = original->sprite;
	} else if (node.find("glyph") || node.children.empty()) {
		read_layer(node, image->sprite);
	}
	if (const std::string_view half = node.value("half"); half == "top" || half == "bottom")
		image->sprite.half = half == "top" ? Sprite::Half::Top : Sprite::Half::Bottom;
	else if (!half.empty())
		report(node, "half must be top or bottom");
	for (const Node& child : node.children) {
		if (child.name != "glyph") {
			report(child, "a sprite is made of glyphs");
			continue;
		}
		check_attributes(child, {"glyph", "tint", "dye", "silhouette", "flip", "turn", "size", "move"});
		read_layer(child, image->sprite);
	}
	edge(node, "outline", image->sprite.outline, image->sprite.outline_size);
	image->sprite.outline_size = std::clamp(image->sprite.outline_size, 0.f, 0.25f);
	numbers(node, "slice", {&image->sprite.slice});
}

void LookReader::read_text(const Node& node)
{
	check_attributes(node, {"name", "size", "color", "shadow", "outline"});
	TextStyle* style = add(m_names.styles, node);
	if (!style) return;
	numbers(node, "size", {&style->size});
	color(node, "color", style->color);
	edge(node, "shadow", style->shadow, style->shadow_distance);
	edge(node, "outline", style->outline, style->outline_size);
}

void LookReader::read_effect(const Node& node)
{
	check_attributes(node, {"name",    "images", "delay", "duration", "loop",      "settled", "rate",
	                        "burst",   "life",   "size",  "speed",    "direction", "turn",    "spin",
	                        "gravity", "drag",   "area",  "color",    "growth",    "fade"});
	Effect* effect = add(m_names.effects, node);
	if (!effect) return;
	for (const std::string_view name : words(node, "images", 16)) {
		if (const Image* image = m_look.find_image(name))
			effect->images.push_back(image);
		else
			report(node, "there is no picture " + std::string(name));
	}
	const auto span = [&](const char* name, Effect::Span& s) {
		numbers(node, name, {&s.least, &s.greatest});
	};
	float burst = 0;
	numbers(node, "delay", {&effect->delay});
	numbers(node, "duration", {&effect->duration});
	numbers(node, "rate", {&effect->rate});
	numbers(node, "burst", {&burst});
	effect->burst = int(burst);
	flag(node, "loop", effect->is_looping);
	flag(node, "settled", effect->is_settled);
	span("life", effect->life);
	span("size", effect->size);
	span("speed", effect->speed);
	span("direction", effect->direction);
	span("turn", effect->turn);
	span("spin", effect->spin);
	numbers(node, "gravity", {&effect->gravity});
	numbers(node, "drag", {&effect->drag});
	numbers(node, "area", {&effect->area.x, &effect->area.y});
	colors(node, "color", effect->color, effect->color_end);
	curve(node, "growth", effect->growth);
	curve(node, "fade", effect->fade);
}

Look::Look() : m_names(std::make_unique<Names>()) {}
Look::~Look() = default;

Look& Look::main()
{
	static Look& s_look = []() -> Look& {
		Look& look = *new Look;
		look.load();
		return look;
	}();
	return s_look;
}

void Look::load()
{
	LookReader reader(*this);
	reader.read("shapes", {"color", "curve", "text", "shape"});
	reader.read("sprites", {"sprite"});
	reader.read("particles", {"effect"});
	int number = 0;
	for (auto& [name, image] : m_names->images) {
		image.name = name;
		image.number = ++number;
	}
	for (auto& [name, style] : m_names->styles) style.name = name;
	for (auto& [name, effect] : m_names->effects) effect.name = name;
}

const Image* Look::add_sprite(const std::string& name, const Document& document)
{
	if (document.root.name != "sprite") return nullptr;
	const auto [entry, is_new] = m_names->images.try_emplace(name);
	Image& image = entry->second;
	if (!is_new) return &image;
	image.name = name;
	image.number = int(m_names->images.size());
	LookReader(*this).read_root_sprite(document, image);
	return &image;
}

template<class T> static const T* find(const Table<T>& table, std::string_view name)
{
	const auto found = table.find(name);
	return found == table.end() ? nullptr : &found->second;
}

const Image* Look::find_image(std::string_view name) const { return find(m_names->images, name); }
const TextStyle* Look::find_style(std::string_view name) const { return find(m_names->styles, name); }
const Curve* Look::find_curve(std::string_view name) const { return find(m_names->curves, name); }
const Effect* Look::find_effect(std::string_view name) const { return find(m_names->effects, name); }

bool Look::find_color(std::string_view text, Color& color) const
{
	if (!text.starts_with('#')) {
		const Color* named = find(m_names->colors, text);
		if (named) color = *named;
		return named;
	}
	const std::optional<Color> read = read_color(text);
	if (read) color = *read;
	return read.has_value();
}

// Returns the picture that stands in for a missing one: a question mark with a magenta outline.
static const Image* sign()
{
	static const Image s_sign = [] {
		Image image;
		image.name = "missing";
		image.sprite.layers.emplace_back().glyph = "❓";
		image.sprite.outline = {1, 0, 1, 1};
		image.sprite.outline_size = 0.08f;
		return image;
	}();
	return &s_sign;
}

const Image* Look::image(std::string_view name)
{
	if (const Image* found = find_image(name)) return found;
	if (m_names->missing.emplace(name).second) log_error("There is no picture " + std::string(name) + ".");
	return sign();
}

const TextStyle* Look::style(std::string_view name)
{
	static const TextStyle s_plain;
	if (const TextStyle* found = find_style(name)) return found;
	if (m_names->missing.emplace(name).second) log_error("There is no text style " + std::string(name) + ".");
	return &s_plain;
}

} // namespace engine
