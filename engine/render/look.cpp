#include "engine/render/look.h"

#include "engine/core/content_folder.h"
#include "engine/core/log.h"
#include "engine/core/curve.h"
#include "engine/render/particles.h"

#include <algorithm>
#include <charconv>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <map>
#include <pugixml.hpp>
#include <set>
#include <sstream>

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

// Reads files of one folder and reports what is wrong in them.
class LookReader {
public:
	explicit LookReader(Look& look) : m_look(look), m_names(*look.m_names) {}

	// Everything of one kind in all files, before the next kind: looks refer to colours, effects to pictures.
	void read(const std::string& content_folder, const char* folder,
	          std::initializer_list<const char*> kinds);

private:
	using Node = pugi::xml_node;
	struct File {
		std::string name, text;
		pugi::xml_document document;
	};

	void open(const std::string& path, const std::string& name, File& file);
	void read(const File& file, const char* kind);
	void report(ptrdiff_t offset, const std::string& what);
	void check_attributes(Node node, std::initializer_list<const char*> known);
	template<class T> T* add(Table<T>& table, Node node);

	std::vector<std::string_view> words(Node node, const char* name, size_t most);
	bool number(std::string_view text, float& value);
	void numbers(Node node, const char* name, std::initializer_list<float*> values);
	void flag(Node node, const char* name, bool& value);
	void color(Node node, std::string_view text, Color& value);
	void colors(Node node, const char* name, Color& from, Color& to);
	void edge(Node node, const char* name, Color& color, float& size, float* more = nullptr);
	void curve(Node node, const char* name, Curve& curve);

	void read_shape(Node node);
	void read_sprite(Node node);
	void read_layer(Node node, Sprite& sprite);
	void read_text(Node node);
	void read_effect(Node node);

	Look& m_look;
	Look::Names& m_names;
	const File* m_file = nullptr;
};

static bool is_known(std::string_view name, std::initializer_list<const char*> names)
{
	return std::any_of(names.begin(), names.end(), [&](const char* known) { return name == known; });
}

void LookReader::read(const std::string& content_folder, const char* folder,
                      std::initializer_list<const char*> kinds)
{
	std::vector<std::string> paths;
	std::error_code error;
	for (const auto& entry : std::filesystem::directory_iterator(content_folder + "/" + folder, error))
		if (entry.path().extension() == ".xml") paths.push_back(entry.path());
	std::sort(paths.begin(), paths.end());
	std::vector<File> files(paths.size());
	for (size_t i = 0; i < paths.size(); i++)
		open(paths[i], paths[i].substr(content_folder.size() + 1), files[i]);
	for (const File& file : files) {
		m_file = &file;
		for (const Node node : file.document.document_element())
			if (node.type() == pugi::node_element && !is_known(node.name(), kinds))
				report(node.offset_debug(), std::string("unknown element ") + node.name());
	}
	for (const char* kind : kinds)
		for (const File& file : files) read(file, kind);
}

void LookReader::open(const std::string& path, const std::string& name, File& file)
{
	std::ostringstream text;
	text << std::ifstream(path, std::ios::binary).rdbuf();
	file.name = name;
	file.text = text.str();
	m_file = &file;
	const auto result = file.document.load_buffer(file.text.data(), file.text.size());
	if (!result) report(result.offset, result.description());
}

void LookReader::read(const File& file, const char* kind)
{
	m_file = &file;
	for (const Node node : file.document.document_element().children(kind)) {
		if (!std::strcmp(kind, "color")) {
			check_attributes(node, {"name", "value"});
			if (Color* added = add(m_names.colors, node))
				color(node, node.attribute("value").value(), *added);
		} else if (!std::strcmp(kind, "curve")) {
			check_attributes(node, {"name", "keys"});
			if (Curve* added = add(m_names.curves, node)) curve(node, "keys", *added);
		} else if (!std::strcmp(kind, "text")) {
			read_text(node);
		} else if (!std::strcmp(kind, "shape")) {
			read_shape(node);
		} else if (!std::strcmp(kind, "sprite")) {
			read_sprite(node);
		} else {
			read_effect(node);
		}
	}
}

void LookReader::report(ptrdiff_t offset, const std::string& what)
{
	const auto end = m_file->text.begin() + std::clamp<ptrdiff_t>(offset, 0, ptrdiff_t(m_file->text.size()));
	const auto line = 1 + std::count(m_file->text.begin(), end, '\n');
	m_look.m_mistakes.push_back(m_file->name + ":" + std::to_string(line) + ": " + what);
	log_error(m_look.m_mistakes.back());
}

void LookReader::check_attributes(Node node, std::initializer_list<const char*> known)
{
	for (const auto attribute : node.attributes())
		if (!is_known(attribute.name(), known))
			report(node.offset_debug(), std::string(node.name()) + " has no attribute " + attribute.name());
}

template<class T> T* LookReader::add(Table<T>& table, Node node)
{
	const std::string name = node.attribute("name").value();
	const auto [entry, is_new] = table.try_emplace(name);
	if (!name.empty() && is_new) return &entry->second;
	report(node.offset_debug(),
	       name.empty() ? std::string(node.name()) + " needs a name" : name + " exists twice");
	return nullptr;
}

std::vector<std::string_view> LookReader::words(Node node, const char* name, size_t most)
{
	std::vector<std::string_view> result;
	const std::string_view text = node.attribute(name).value();
	for (size_t start = 0; start < text.size();) {
		const size_t end = std::min(text.find(' ', start), text.size());
		if (end > start) result.push_back(text.substr(start, end - start));
		start = end + 1;
	}
	if (result.size() > most) {
		report(node.offset_debug(), std::string("too many values in ") + name);
		result.resize(most);
	}
	return result;
}

bool LookReader::number(std::string_view text, float& value)
{
	float read = 0;
	const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
	if (error != std::errc() || end != text.data() + text.size()) return false;
	value = read;
	return true;
}

// With fewer numbers than there are values, the last one counts for the rest.
void LookReader::numbers(Node node, const char* name, std::initializer_list<float*> values)
{
	const auto found = words(node, name, values.size());
	size_t i = 0;
	for (float* value : values) {
		if (found.empty()) return;
		const std::string_view word = found[std::min(i++, found.size() - 1)];
		if (!number(word, *value))
			return report(node.offset_debug(),
			              std::string(name) + ": " + std::string(word) + " is no number");
	}
}

void LookReader::flag(Node node, const char* name, bool& value)
{
	const std::string_view text = node.attribute(name).value();
	if (text == "true" || text == "false")
		value = text == "true";
	else if (!text.empty())
		report(node.offset_debug(), std::string(name) + " must be true or false");
}

void LookReader::color(Node node, std::string_view text, Color& value)
{
	if (!m_look.find_color(text, value))
		report(node.offset_debug(), "there is no color " + std::string(text));
}

void LookReader::colors(Node node, const char* name, Color& from, Color& to)
{
	const auto found = words(node, name, 2);
	if (found.empty()) return;
	color(node, found.front(), from);
	color(node, found.back(), to);
}

void LookReader::edge(Node node, const char* name, Color& value, float& size, float* more)
{
	const auto found = words(node, name, more ? 3 : 2);
	if (found.empty()) return;
	color(node, found[0], value);
	if (found.size() < 2 || !number(found[1], size) || (more && found.size() > 2 && !number(found[2], *more)))
		report(node.offset_debug(), std::string(name) + " needs a color and numbers");
}

void LookReader::curve(Node node, const char* name, Curve& value)
{
	const std::string_view text = node.attribute(name).value();
	if (text.empty()) return;
	if (const Curve* named = m_look.find_curve(text))
		value = *named;
	else if (value = Curve::parse(text); value.empty())
		report(node.offset_debug(), "there is no curve " + std::string(text));
}

void LookReader::read_shape(Node node)
{
	check_attributes(node, {"name", "radius", "fill", "across", "lip", "shadow", "border", "inner", "tail"});
	Image* image = add(m_names.images, node);
	if (!image) return;
	image->is_shape = true;
	Shape& shape = image->shape;
	const std::string_view radius = node.attribute("radius").value();
	if (radius == "round")
		shape.corner = Shape::Corner::Round;
	else if (radius == "oval")
		shape.corner = Shape::Corner::Oval;
	else
		numbers(node, "radius", {&shape.radius});
	colors(node, "fill", shape.fill, shape.fill_end);
	flag(node, "across", shape.is_across);
	edge(node, "lip", shape.lip.color, shape.lip.size);
	edge(node, "border", shape.border.color, shape.border.size);
	edge(node, "inner", shape.inner.color, shape.inner.size);
	edge(node, "shadow", shape.shadow.color, shape.shadow.size, &shape.shadow_blur);
	numbers(node, "tail", {&shape.tail});
}

void LookReader::read_layer(Node node, Sprite& sprite)
{
	Sprite::Layer layer;
	layer.glyph = node.attribute("glyph").value();
	if (layer.glyph.empty()) return report(node.offset_debug(), std::string(node.name()) + " needs a glyph");
	if (node.attribute("tint")) color(node, node.attribute("tint").value(), layer.tint);
	if (node.attribute("silhouette")) {
		color(node, node.attribute("silhouette").value(), layer.tint);
		layer.is_silhouette = true;
	}
	flag(node, "flip", layer.is_flipped);
	numbers(node, "turn", {&layer.turn});
	numbers(node, "size", {&layer.size});
	numbers(node, "move", {&layer.move.x, &layer.move.y});
	sprite.layers.push_back(layer);
}

void LookReader::read_sprite(Node node)
{
	check_attributes(
	    node, {"name", "glyph", "tint", "silhouette", "flip", "turn", "size", "move", "outline", "slice"});
	Image* image = add(m_names.images, node);
	if (!image) return;
	if (node.attribute("glyph") || !node.child("glyph")) read_layer(node, image->sprite);
	for (const Node child : node.children("glyph")) {
		check_attributes(child, {"glyph", "tint", "silhouette", "flip", "turn", "size", "move"});
		read_layer(child, image->sprite);
	}
	edge(node, "outline", image->sprite.outline, image->sprite.outline_size);
	image->sprite.outline_size = std::clamp(image->sprite.outline_size, 0.f, 0.25f);
	numbers(node, "slice", {&image->sprite.slice});
}

void LookReader::read_text(Node node)
{
	check_attributes(node, {"name", "size", "color", "shadow", "outline"});
	TextStyle* style = add(m_names.styles, node);
	if (!style) return;
	numbers(node, "size", {&style->size});
	if (node.attribute("color")) color(node, node.attribute("color").value(), style->color);
	edge(node, "shadow", style->shadow, style->shadow_distance);
	edge(node, "outline", style->outline, style->outline_size);
}

void LookReader::read_effect(Node node)
{
	check_attributes(node,
	                 {"name", "images", "delay", "duration", "loop", "rate", "burst", "life", "size", "speed",
	                  "direction", "turn", "spin", "gravity", "drag", "area", "color", "growth", "fade"});
	Effect* effect = add(m_names.effects, node);
	if (!effect) return;
	for (const std::string_view name : words(node, "images", 16)) {
		if (const Image* image = m_look.find_image(name))
			effect->images.push_back(image);
		else
			report(node.offset_debug(), "there is no picture " + std::string(name));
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
		look.load(content_folder());
		return look;
	}();
	return s_look;
}

void Look::load(const std::string& content_folder)
{
	LookReader reader(*this);
	reader.read(content_folder, "shapes", {"color", "curve", "text", "shape"});
	reader.read(content_folder, "sprites", {"sprite"});
	reader.read(content_folder, "particles", {"effect"});
	int number = 0;
	for (auto& [name, image] : m_names->images) {
		image.name = name;
		image.number = ++number;
	}
	for (auto& [name, style] : m_names->styles) style.name = name;
	for (auto& [name, effect] : m_names->effects) effect.name = name;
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
	uint32_t code = 0;
	const char* end = text.data() + text.size();
	const auto [stop, error] = std::from_chars(text.data() + 1, end, code, 16);
	if (error != std::errc() || stop != end || (text.size() != 7 && text.size() != 9)) return false;
	color = Color::from_rgba(text.size() == 7 ? code << 8 | 255 : code);
	return true;
}

// A sign that nobody takes for art.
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
