#include "engine/audio/sound_reader.h"

#include "engine/audio/sound_recipe.h"
#include "engine/content/document.h"
#include "engine/content/value_text.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

namespace engine {

namespace {

struct Number {
	std::string_view name;
	float SoundLayer::* field;
	float lowest, highest;
};

constexpr float LONGEST = 60;
constexpr float LONGEST_SOUND = 300;
const Number NUMBERS[] = {
    {"gain", &SoundLayer::gain, 0, 10},
    {"pan", &SoundLayer::pan, -1, 1},
    {"spread", &SoundLayer::spread, 0, 12},
    {"delay", &SoundLayer::delay, 0, LONGEST},
    {"attack", &SoundLayer::attack, 0, LONGEST},
    {"hold", &SoundLayer::hold, 0, LONGEST},
    {"decay", &SoundLayer::decay, 0, LONGEST},
    {"sustain", &SoundLayer::sustain, 0, 1},
    {"release", &SoundLayer::release, 0, LONGEST},
    {"jitter", &SoundLayer::jitter, 0, 24},
    {"resonance", &SoundLayer::resonance, 0.3f, 30},
    {"throat", &SoundLayer::throat, -36, 36},
    {"every", &SoundLayer::every, 0, 10},
    {"step", &SoundLayer::step, -24, 24},
    {"fade", &SoundLayer::fade, 0, 2},
};

struct Pair {
	std::string_view name;
	float SoundLayer::* first;
	float SoundLayer::* second;
};
const Pair PAIRS[] = {
    {"vibrato", &SoundLayer::vibrato_rate, &SoundLayer::vibrato_depth},
    {"tremolo", &SoundLayer::tremolo_rate, &SoundLayer::tremolo_depth},
    {"fm", &SoundLayer::fm_ratio, &SoundLayer::fm_depth},
};

struct Slide {
	std::string_view name;
	SoundSlide SoundLayer::* field;
};
const Slide SLIDES[] = {
    {"pitch", &SoundLayer::pitch}, {"low", &SoundLayer::low},     {"high", &SoundLayer::high},
    {"band", &SoundLayer::band},   {"vowel", &SoundLayer::vowel},
};

constexpr std::string_view WAVES[] = {"sine", "triangle", "square", "saw", "noise"};

// "C4", "F#5", "Bb3" or hertz.
std::optional<float> to_pitch(std::string_view text)
{
	constexpr int SEMITONES[] = {9, 11, 0, 2, 4, 5, 7}; // of A to G above C
	if (text.empty() || text[0] < 'A' || text[0] > 'G') {
		const std::optional<float> hertz = read_number(text);
		return hertz && *hertz >= 1 ? std::optional(69 + 12 * std::log2(*hertz / 440)) : std::nullopt;
	}
	float note = float(SEMITONES[text[0] - 'A']);
	text.remove_prefix(1);
	if (text.starts_with('#') || text.starts_with('b')) {
		note += text[0] == '#' ? 1 : -1;
		text.remove_prefix(1);
	}
	if (text.size() != 1 || text[0] < '0' || text[0] > '9') return {};
	return note + 12 * float(text[0] - '0' + 1);
}

std::optional<float> to_vowel(std::string_view text)
{
	const std::size_t place = std::string_view("aeiou").find(text);
	return text.size() == 1 && place != std::string_view::npos ? std::optional(float(place)) : std::nullopt;
}

std::optional<SoundSlide> to_slide(std::string_view text, std::optional<float> (*to_value)(std::string_view))
{
	SoundSlide slide;
	const std::vector<std::string_view> keys = split_words(text);
	for (std::string_view key : keys) {
		const std::size_t colon = key.find(':');
		const std::optional<float> even =
		    keys.size() > 1 ? float(slide.keys.size()) / float(keys.size() - 1) : 0;
		const std::optional<float> time = colon == key.npos ? even : read_number(key.substr(0, colon));
		const std::optional<float> value = to_value(colon == key.npos ? key : key.substr(colon + 1));
		if (!time || !value || (!slide.keys.empty() && *time <= slide.keys.back().time)) return {};
		slide.keys.push_back({*time, *value});
	}
	return slide.keys.empty() ? std::nullopt : std::optional(slide);
}

// Timing settings of a sound; each `notes` element may override them.
struct Measure {
	float step = 0.25f; // seconds
	float bar = 1;      // steps
	float swing = 0;    // every second step comes later by this part of a step
};

class Reader {
public:
	std::vector<std::shared_ptr<const SoundRecipe>> read(const std::vector<std::string>& files)
	{
		for (const std::string& file : files)
			if (const Document* document = Document::load(file)) list(*document);
		std::vector<std::shared_ptr<const SoundRecipe>> sounds;
		for (const std::string& name : m_order)
			if (m_entries[name].node->name != "part") sounds.push_back(build(name));
		return sounds;
	}

private:
	struct Entry {
		const Node* node = nullptr;
		const Document* document = nullptr;
		std::shared_ptr<SoundRecipe> recipe;
		bool is_building = false;
	};

	void list(const Document& document)
	{
		m_document = &document;
		for (const Node& node : document.root.children) {
			const std::string kind(node.name), name(node.value("name"));
			if (kind != "sound" && kind != "tune" && kind != "part")
				mistake(node.line, "<" + kind + "> is neither a sound, nor a tune, nor a part");
			else if (name.empty())
				mistake(node.line, "a " + kind + " without a name");
			else if (!m_entries.try_emplace(name, Entry{&node, &document, nullptr, false}).second)
				mistake(node.line, "there is another " + name);
			else
				m_order.push_back(name);
		}
	}

	void mistake(int line, const std::string& text) const { report_mistake(m_document->at(line), text); }
	void unknown(const Node::Attribute& attribute) const
	{
		mistake(attribute.line, "unknown attribute " + std::string(attribute.name));
	}
	void wrong_value(const Node::Attribute& attribute) const
	{
		mistake(attribute.line, std::string(attribute.name) + "=\"" + std::string(attribute.value) +
		                            "\" can't be understood");
	}

	std::shared_ptr<const SoundRecipe> build(const std::string& name)
	{
		Entry& entry = m_entries[name];
		if (entry.recipe) return entry.recipe;
		const Document* outer = std::exchange(m_document, entry.document);
		entry.is_building = true;
		auto recipe = std::make_shared<SoundRecipe>();
		recipe->name = name;
		recipe->is_tune = entry.node->name == "tune";
		read_recipe(*entry.node, *recipe);
		entry.is_building = false;
		entry.recipe = recipe;
		m_document = outer;
		return recipe;
	}

	std::shared_ptr<const SoundRecipe> find(const Node& node, std::string_view name)
	{
		const auto entry = m_entries.find(std::string(name));
		if (entry == m_entries.end()) return mistake(node.line, "there is no " + std::string(name)), nullptr;
		if (entry->second.is_building)
			return mistake(node.line, entry->first + " would contain itself"), nullptr;
		return build(entry->first);
	}

	void read_recipe(const Node& node, SoundRecipe& recipe)
	{
		Measure measure;
		float transpose = 0, speed = 1, loop = 0;
		for (const std::string_view like : split_words(node.value("like")))
			if (const auto other = find(node, like)) take_over(*other, recipe);
		for (const Node::Attribute& attribute : node.attributes) {
			const std::string_view name = attribute.name;
			if (name == "name" || name == "like") continue;
			if (name == "volume")
				read(attribute, recipe.volume, 0, 2);
			else if (name == "room")
				read(attribute, recipe.room, 0, 2);
			else if (name == "echo")
				read(attribute, recipe.echo_time, recipe.echo_gain);
			else if (name == "transpose")
				read(attribute, transpose, -48, 48);
			else if (name == "speed")
				read(attribute, speed, 0.1f, 10);
			else if (name == "loop")
				read(attribute, loop, 0, 1000);
			else if (name == "begin") {
				recipe.beginnings = read_bars(attribute);
				if (!std::ranges::is_sorted(recipe.beginnings)) wrong_value(attribute);
			} else if (!read_measure(attribute, measure))
				unknown(attribute);
		}
		recipe.echo_gain = std::clamp(recipe.echo_gain, 0.0f, 0.9f);
		change(recipe, transpose, speed);
		if (loop > 0) recipe.loop_length = loop * measure.bar * measure.step;
		for (float& beginning : recipe.beginnings) beginning *= measure.bar * measure.step;
		for (const Node& child : node.children) {
			const auto wave = std::find(std::begin(WAVES), std::end(WAVES), child.name);
			if (wave != std::end(WAVES))
				read_layer(child, recipe, SoundWave(wave - std::begin(WAVES)));
			else if (child.name == "notes")
				read_notes(child, recipe, measure);
			else
				mistake(child.line, "unknown element <" + std::string(child.name) + ">");
		}
		if (recipe.layers.empty() && recipe.notes.empty()) mistake(node.line, recipe.name + " is silent");
		if (recipe.is_tune && recipe.loop_length <= 0) mistake(node.line, recipe.name + " needs a loop");
		if (recipe.length() <= LONGEST_SOUND) return;
		mistake(node.line, recipe.name + " is longer than five minutes");
		recipe.layers.clear();
		recipe.notes.clear();
		recipe.loop_length = 0;
	}

	static void take_over(const SoundRecipe& other, SoundRecipe& recipe)
	{
		recipe.layers.insert(recipe.layers.end(), other.layers.begin(), other.layers.end());
		recipe.notes.insert(recipe.notes.end(), other.notes.begin(), other.notes.end());
		recipe.volume = other.volume;
		recipe.room = other.room;
		recipe.echo_time = other.echo_time;
		recipe.echo_gain = other.echo_gain;
	}

	static void change(SoundRecipe& recipe, float transpose, float speed)
	{
		for (SoundLayer& layer : recipe.layers) {
			for (SoundSlide::Key& key : layer.pitch.keys) key.value += transpose;
			for (SoundSlide* edge : {&layer.low, &layer.high, &layer.band})
				for (SoundSlide::Key& key : edge->keys) key.value += transpose / 2;
			layer.throat += transpose / 2;
			for (float SoundLayer::* time : {&SoundLayer::delay, &SoundLayer::attack, &SoundLayer::hold,
			                                 &SoundLayer::decay, &SoundLayer::release, &SoundLayer::every})
				layer.*time /= speed;
		}
		for (SoundNotes& part : recipe.notes)
			for (SoundNote& note : part.notes) {
				note.pitch += transpose;
				note.start /= speed;
				note.length /= speed;
			}
	}

	void read(const Node::Attribute& attribute, float& value, float lowest, float highest) const
	{
		const std::optional<float> number = read_number(attribute.value);
		if (number && *number >= lowest && *number <= highest)
			value = *number;
		else
			wrong_value(attribute);
	}

	void read(const Node::Attribute& attribute, float& first, float& second) const
	{
		const std::vector<float> values = read_numbers(attribute.value, 2);
		if (values.size() != 2 || values[0] <= 0 || values[1] < 0) return wrong_value(attribute);
		first = values[0];
		second = values[1];
	}

	std::vector<float> read_bars(const Node::Attribute& attribute) const
	{
		std::vector<float> bars;
		for (const std::string_view word : split_words(attribute.value))
			if (const auto bar = read_number(word); bar && *bar >= 0 && *bar <= 1000)
				bars.push_back(*bar);
			else
				wrong_value(attribute);
		return bars;
	}

	bool read_measure(const Node::Attribute& attribute, Measure& measure) const
	{
		const std::string_view name = attribute.name;
		if (name == "step") return read(attribute, measure.step, 0.01f, 10), true;
		if (name == "bar") return read(attribute, measure.bar, 1, 64), true;
		if (name == "swing") return read(attribute, measure.swing, 0, 0.9f), true;
		return false;
	}

	void read_layer(const Node& node, SoundRecipe& recipe, SoundWave wave) const
	{
		SoundLayer layer;
		layer.wave = wave;
		for (const Node::Attribute& attribute : node.attributes)
			if (!read_field(attribute, layer)) unknown(attribute);
		recipe.layers.push_back(std::move(layer));
	}

	bool read_field(const Node::Attribute& attribute, SoundLayer& layer) const
	{
		const std::string_view name = attribute.name;
		for (const Number& number : NUMBERS)
			if (number.name == name)
				return read(attribute, layer.*number.field, number.lowest, number.highest), true;
		for (const Pair& pair : PAIRS)
			if (pair.name == name) return read(attribute, layer.*pair.first, layer.*pair.second), true;
		for (const Slide& slide : SLIDES)
			if (slide.name == name) {
				const auto value = to_slide(attribute.value, name == "vowel" ? to_vowel : to_pitch);
				if (value)
					layer.*slide.field = *value;
				else
					wrong_value(attribute);
				return true;
			}
		if (name != "repeat") return false;
		float times = 1;
		read(attribute, times, 1, 100);
		layer.repeat = int(times);
		return true;
	}

	void read_notes(const Node& node, SoundRecipe& recipe, Measure measure)
	{
		SoundNotes part;
		float repeat = 1, transpose = 0;
		std::vector<float> bars;
		for (const Node::Attribute& attribute : node.attributes) {
			const std::string_view name = attribute.name;
			if (name == "play") continue;
			if (name == "by")
				part.instrument = find(node, attribute.value);
			else if (name == "gain")
				read(attribute, part.gain, 0, 10);
			else if (name == "pan")
				read(attribute, part.pan, -1, 1);
			else if (name == "repeat")
				read(attribute, repeat, 1, 1000);
			else if (name == "transpose")
				read(attribute, transpose, -48, 48);
			else if (name == "at")
				bars = read_bars(attribute);
			else if (!read_measure(attribute, measure))
				unknown(attribute);
		}
		if (!node.find("by")) mistake(node.line, "notes need an instrument: by=\"...\"");
		if (!part.instrument) return;
		if (bars.empty()) bars.push_back(0);

		float length = 0; // steps
		const std::vector<SoundNote> phrase = read_phrase(node, measure, length);
		for (const float bar : bars)
			for (int time = 0; time < int(repeat); ++time)
				for (SoundNote note : phrase) {
					const float start = note.start + bar * measure.bar + float(time) * length;
					const bool is_late = std::fmod(start, 2.0f) == 1;
					note.start = (start + (is_late ? measure.swing : 0)) * measure.step;
					note.length *= measure.step;
					note.pitch += transpose;
					// Vary the loudness like a human player.
					note.gain = 0.85f + 0.15f * std::sin(float(part.notes.size()) * 2.4f);
					part.notes.push_back(note);
				}
		recipe.notes.push_back(std::move(part));
	}

	// The notes of an element, counted in steps.
	std::vector<SoundNote> read_phrase(const Node& node, const Measure& measure, float& length) const
	{
		std::vector<SoundNote> phrase;
		for (const std::string_view word : split_words(node.value("play"))) {
			if (word == "|") {
				if (std::fmod(length, measure.bar) != 0)
					mistake(node.line, "bar " + std::to_string(int(length / measure.bar) + 1) +
					                       " has not the right length");
				continue;
			}
			const std::size_t colon = std::min(word.find(':'), word.size());
			const std::optional<float> steps = colon < word.size() ? read_number(word.substr(colon + 1)) : 1;
			if (!steps || *steps <= 0) {
				mistake(node.line, "\"" + std::string(word) + "\" has no length");
				continue;
			}
			read_chord(node, word.substr(0, colon), {length, *steps, 60, 1}, phrase);
			length += *steps;
		}
		return phrase;
	}

	void read_chord(const Node& node, std::string_view chord, SoundNote note,
	                std::vector<SoundNote>& phrase) const
	{
		if (chord == "-") return;
		while (!chord.empty()) {
			const std::size_t plus = std::min(chord.find('+'), chord.size());
			const std::string_view name = chord.substr(0, plus);
			chord.remove_prefix(std::min(plus + 1, chord.size()));
			const std::optional<float> pitch = name == "x" ? 60 : to_pitch(name);
			if (!pitch) {
				mistake(node.line, "\"" + std::string(name) + "\" is no note");
				continue;
			}
			note.pitch = *pitch;
			phrase.push_back(note);
		}
	}

	std::map<std::string, Entry> m_entries;
	std::vector<std::string> m_order;
	const Document* m_document = nullptr; // that of the sound being read
};

} // namespace

std::vector<std::shared_ptr<const SoundRecipe>> read_sounds(const std::vector<std::string>& files)
{
	return Reader().read(files);
}

} // namespace engine
