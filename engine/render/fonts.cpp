#include "engine/render/fonts.h"

#include "engine/core/log.h"
#include "engine/values/utf8.h"

#include <SDL_ttf.h>
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <fcntl.h>
#include <filesystem>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <map>
#include <sys/mman.h>
#include <unistd.h>
#include <utility>

namespace engine {

static constexpr int MEASURED = 1000, EMOJI_FONT_SIZE = 109;

namespace {
struct FontFile {
	const char *file, *package;
	float emboldening = 0; // by how much its strokes are widened, in font sizes
};
} // namespace
static constexpr FontFile FILES[] = {
    {"truetype/quicksand/Quicksand-Bold.ttf", "fonts-quicksand"},
    {"truetype/manrope/Manrope-ExtraBold.ttf", "fonts-manrope"},
    {"truetype/droid/DroidSansFallbackFull.ttf", "fonts-droid-fallback", 0.03f},
    {"opentype/mplus/Mplus2-Bold.otf", "fonts-mplus"},
    {"truetype/nanum/NanumSquareRoundB.ttf", "fonts-nanum", 0.02f},
    {"truetype/nanum/NanumBarunGothicBold.ttf", "fonts-nanum"},
    {"truetype/noto/NotoColorEmoji.ttf", "fonts-noto-color-emoji"}};

// Returns the path of a font file: where its package installs it, else anywhere among the fonts of the system
// or of the user. Returns an empty string if there is none.
static std::string find_font(const std::filesystem::path& file)
{
	namespace fs = std::filesystem;
	std::error_code error;
	const fs::path usual = fs::path("/usr/share/fonts") / file;
	if (fs::exists(usual, error)) return usual;
	const char* home = std::getenv("HOME");
	for (const fs::path& folder : {fs::path("/usr/share/fonts"), fs::path("/usr/local/share/fonts"),
	                               fs::path(home ? home : "/") / ".local/share/fonts"})
		for (fs::recursive_directory_iterator i(folder, error), end; !error && i != end; i.increment(error))
			if (i->path().filename() == file.filename()) return i->path();
	return {};
}

// Returns a mapping of the file, which all threads share and which is never released; empty on failure. Read
// as a stream, each new letter would cost several system calls.
static std::string_view map_file(const std::string& path)
{
	static auto& s_files = *new std::map<std::string, std::string_view>;
	std::string_view& bytes = s_files[path];
	if (const int file = bytes.empty() ? open(path.c_str(), O_RDONLY | O_CLOEXEC) : -1; file >= 0) {
		const auto length = size_t(lseek(file, 0, SEEK_END));
		const void* const start = mmap(nullptr, length, PROT_READ, MAP_PRIVATE, file, 0);
		if (start != MAP_FAILED) bytes = {static_cast<const char*>(start), length};
		close(file);
	}
	return bytes;
}

static TTF_Font* open_font(std::string_view bytes, int size)
{
	if (bytes.empty()) return nullptr;
	return TTF_OpenFontRW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), /*freesrc=*/1, size);
}

static FT_Face open_face(std::string_view bytes)
{
	static FT_Library s_library = nullptr;
	FT_Face face = nullptr;
	if (!s_library && FT_Init_FreeType(&s_library) != 0) return nullptr;
	FT_New_Memory_Face(s_library, reinterpret_cast<const FT_Byte*>(bytes.data()), FT_Long(bytes.size()), 0,
	                   &face);
	return face;
}

// A font file, opened by two libraries.
struct Fonts::OpenFont {
	TTF_Font* ttf = nullptr;    // for metrics, opened at 1,000 pixels, and for drawing emoji
	FT_Face freetype = nullptr; // for drawing all other letters
};

Fonts& Fonts::main()
{
	static Fonts& s_fonts = *new Fonts;
	return s_fonts;
}

Fonts::Fonts() : m_fonts(std::make_unique<OpenFont[]>(FACES))
{
	if (TTF_Init() != 0) {
		log_error(std::string("Texts can't be drawn: ") + TTF_GetError());
		return;
	}
	for (uint32_t i = 0; i < FACES; i++) {
		const std::string_view bytes = map_file(find_font(FILES[i].file));
		m_fonts[i].ttf = open_font(bytes, i == EMOJI ? EMOJI_FONT_SIZE : MEASURED);
		if (!m_fonts[i].ttf) {
			log_error(std::string("The font ") + FILES[i].file + " is missing. Install the package " +
			          FILES[i].package + ".");
			continue;
		}
		if (i == EMOJI) continue;
		TTF_SetFontHinting(m_fonts[i].ttf, TTF_HINTING_NONE);
		m_fonts[i].freetype = open_face(bytes);
	}
}

Fonts::~Fonts()
{
	for (uint32_t i = 0; i < FACES; i++) {
		FT_Done_Face(m_fonts[i].freetype);
		TTF_CloseFont(m_fonts[i].ttf);
	}
}

static bool is_joined_to_emoji(char32_t c)
{
	return c == 0xFE0F || c == 0x20E3 || (c >= 0x1F3FB && c <= 0x1F3FF) || (c >= 0xE0020 && c <= 0xE007F);
}

static bool is_flag_letter(char32_t c) { return c >= 0x1F1E6 && c <= 0x1F1FF; }

// Korean letters are looked up in the Korean font first, because the Chinese font before it has a few of them
// too.
static bool is_hangul(char32_t c) { return c >= 0xAC00 && c <= 0xD7A3; }

static char32_t first_character(std::string_view text) { return text.empty() ? 0 : next_character(text); }

// Cuts off what belongs to the emoji that began with this character.
static void skip_emoji(char32_t first, std::string_view& text)
{
	bool is_half_flag = is_flag_letter(first);
	while (!text.empty()) {
		std::string_view rest = text;
		const char32_t c = next_character(rest);
		if (c == 0x200D && !rest.empty())
			next_character(rest); // joins what follows
		else if (is_half_flag && is_flag_letter(c))
			is_half_flag = false;
		else if (!is_joined_to_emoji(c))
			return;
		text = rest;
	}
}

void Fonts::set_language(const std::string& language)
{
	m_is_traditional_chinese = language.starts_with("zh-Hant");
	const bool is_japanese = language.starts_with("ja");
	if (std::exchange(m_is_japanese, is_japanese) != is_japanese) m_glyphs.clear();
}

// The first Korean font has a blank for each rare syllable. Such syllables also appear for a moment while a
// common word is being typed.
static bool has_glyph(TTF_Font* font, char32_t character)
{
	int left = 0, right = 0;
	if (!font || !TTF_GlyphIsProvided32(font, character)) return false;
	TTF_GlyphMetrics32(font, character, &left, &right, nullptr, nullptr, nullptr);
	return left < right || !is_hangul(character);
}

Fonts::Face Fonts::face_with(char32_t character) const
{
	for (uint32_t i = is_hangul(character) ? KOREAN : TEXT; i < FACES; i++) {
		const bool is_swapped = m_is_japanese && (i == CHINESE || i == JAPANESE);
		const uint32_t face = is_swapped ? CHINESE + JAPANESE - i : i;
		if (has_glyph(m_fonts[face].ttf, character)) return Face(face);
	}
	return FACES;
}

uint32_t Fonts::next_glyph(std::string_view& text)
{
	const std::string_view all = text;
	const char32_t c = next_character(text), following = first_character(text);
	const bool is_made_emoji = m_fonts[EMOJI].ttf && (following == 0xFE0F || following == 0x20E3);
	if (!is_made_emoji) {
		if (const auto known = m_glyphs.find(c); known != m_glyphs.end()) return known->second;
		const Face face = face_with(c);
		if (face == FACES) return m_glyphs[c] = uint32_t(c); // the first font has a box for what is unknown
		if (face != EMOJI) return m_glyphs[c] = face << 24 | uint32_t(c);
	}
	skip_emoji(c, text);
	return emoji(all.substr(0, all.size() - text.size()));
}

bool Fonts::has_letter(char32_t character) const { return face_with(character) != FACES; }

uint32_t Fonts::emoji(std::string_view cluster)
{
	const auto known = std::find(m_emoji.begin(), m_emoji.end(), cluster);
	const auto index = uint32_t(known - m_emoji.begin());
	if (known == m_emoji.end()) m_emoji.emplace_back(cluster);
	return EMOJI << 24 | index;
}

const Fonts::Metrics& Fonts::metrics(uint32_t glyph)
{
	const auto [found, is_new] = m_metrics.try_emplace(glyph, Metrics{0, 0, 0, 0, MEASURED / 2});
	Metrics& m = found->second;
	if (is_new && m_fonts[glyph >> 24].ttf)
		TTF_GlyphMetrics32(m_fonts[glyph >> 24].ttf, glyph & 0xFFFFFF, &m.left, &m.right, &m.bottom, &m.top,
		                   &m.advance);
	return m;
}

float Fonts::advance(uint32_t glyph)
{
	return is_emoji(glyph) ? EMOJI_SIZE : float(metrics(glyph).advance) / MEASURED;
}

// The font library does not report kerning, so it is the width of the pair less those of its two letters.
float Fonts::kerning(uint32_t left, uint32_t right)
{
	constexpr float BESIDE_4 = 0.04f; // surplus space on each side of Quicksand's 4, in font sizes
	const uint32_t face = left >> 24;
	if (face != right >> 24 || face > CYRILLIC || !m_fonts[face].ttf) return 0;
	const auto [found, is_new] = m_kerning.try_emplace(uint64_t(left) << 32 | right, 0.f);
	if (!is_new) return found->second;
	const Metrics a = metrics(left), b = metrics(right);
	std::string pair;
	append_utf8(pair, left & 0xFFFFFF);
	append_utf8(pair, right & 0xFFFFFF);
	int width = 0;
	if (TTF_SizeUTF8(m_fonts[face].ttf, pair.c_str(), &width, nullptr) != 0) return 0;
	const int alone = a.advance + std::max(b.advance, b.right) - std::min(0, a.left);
	// Only in the first font, which is Quicksand, is a glyph's number that of its character.
	return found->second = float(width - alone) / MEASURED - BESIDE_4 * float((left == '4') + (right == '4'));
}

// The Chinese font draws some commas, full stops and colons in the middle of their square, and others at its
// left. In simplified Chinese all of them belong at the lower left, in traditional Chinese in the middle.
Vec2 Fonts::shift(uint32_t glyph)
{
	constexpr std::u32string_view MARKS = U"，、。；：";
	// The left edge of a mark, and the height of the square's middle, as multiples of the font size.
	constexpr float LEFT = 0.07f, MIDDLE = 0.36f;
	if (glyph >> 24 != CHINESE || MARKS.find(char32_t(glyph & 0xFFFFFF)) == MARKS.npos) return {};
	const Metrics& m = metrics(glyph);
	if (!m_is_traditional_chinese) return {LEFT - float(m.left) / MEASURED, 0};
	return {0.5f - float(m.left + m.right) / (2 * MEASURED),
	        MIDDLE - float(m.bottom + m.top) / (2 * MEASURED)};
}

static Pixels take(SDL_Surface* surface, int x, int y, int width, int height)
{
	Pixels result;
	if (!surface) return result;
	x = std::clamp(x, 0, surface->w), y = std::clamp(y, 0, surface->h);
	result = Pixels(std::clamp(width, 0, surface->w - x), std::clamp(height, 0, surface->h - y));
	for (int row = 0; row < result.height; row++) {
		const auto* line = static_cast<const uint8_t*>(surface->pixels) + size_t(y + row) * surface->pitch;
		const auto* from = reinterpret_cast<const uint32_t*>(line) + x;
		std::copy(from, from + result.width, result.colors.begin() + size_t(row) * result.width);
	}
	SDL_FreeSurface(surface);
	return result;
}

const Pixels& Fonts::letter(uint32_t glyph, float size)
{
	if (glyph != m_last_glyph || size != m_last_size) m_last_letter = draw(glyph, size);
	m_last_glyph = glyph;
	m_last_size = size;
	return m_last_letter;
}

Pixels Fonts::draw(uint32_t glyph, float size)
{
	const FT_Face face = m_fonts[glyph >> 24].freetype;
	if (!face) return {};
	FT_Set_Char_Size(face, 0, std::lround(size * 64), 72, 72);
	// Light hinting sharpens level edges without changing any width.
	if (FT_Load_Char(face, glyph & 0xFFFFFF, FT_LOAD_TARGET_LIGHT) != 0) return {};
	const FT_GlyphSlot slot = face->glyph;
	if (const FT_Pos more = std::lround(FILES[glyph >> 24].emboldening * size * 64); more > 0) {
		FT_Outline_Embolden(&slot->outline, more); // grows to the right and up
		FT_Outline_Translate(&slot->outline, -more / 2, -more / 2);
	}
	if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0) return {};
	Pixels result(int(slot->bitmap.width), int(slot->bitmap.rows));
	for (int y = 0; y < result.height; y++)
		for (int x = 0; x < result.width; x++)
			result.at(x, y) = uint32_t(slot->bitmap.buffer[y * slot->bitmap.pitch + x]) << 24 | 0xFFFFFF;
	result.left = slot->bitmap_left;
	result.top = -slot->bitmap_top;
	return result;
}

Pixels Fonts::picture(std::string_view glyph)
{
	Pixels cell(EMOJI_PIXELS, EMOJI_PIXELS), drawn;
	const uint32_t first = next_glyph(glyph);
	if (is_emoji(first)) {
		SDL_Surface* surface =
		    TTF_RenderUTF8_Blended(m_fonts[EMOJI].ttf, text_of(first).c_str(), {255, 255, 255, 255});
		drawn = take(surface, 0, 0, EMOJI_PIXELS, EMOJI_PIXELS);
		// Empties the library's cache, which would keep up to 256 emoji at 70 KB each. The sprites made of
		// them are cached instead.
		TTF_SetFontSize(m_fonts[EMOJI].ttf, EMOJI_FONT_SIZE);
	} else {
		drawn = letter(first, EMOJI_PIXELS);
		for (uint32_t& color : drawn.colors) color = (color >> 24) * 0x01010101u;
	}
	const int left = (cell.width - drawn.width) / 2, top = (cell.height - drawn.height) / 2;
	for (int y = 0; y < drawn.height; y++)
		for (int x = 0; x < drawn.width; x++)
			if (y + top >= 0 && y + top < cell.height && x + left >= 0 && x + left < cell.width)
				cell.at(x + left, y + top) = drawn.at(x, y);
	return cell;
}

} // namespace engine
