/*
 * Owns a stdio stream from the constructor to Dispose(), or to the destructor if that was not
 * called. m_is_current_row_empty links the writing methods: it decides whether a delimiter goes
 * before a field and whether Dispose() still has to end a row. Failed stdio calls surface as
 * std::system_error through fail(), which must run before anything else changes errno.
 */
#include "framework/runtime/text/csv_writer.h"

#include "engine/core/guarded.h"
#include "engine/system/files.h"

#include <cerrno>
#include <stdexcept>
#include <system_error>

namespace hadrix {

static void fail() { throw std::system_error(errno, std::generic_category(), "CsvWriter"); }

CsvWriter::CsvWriter(std::string csv_filename, std::string delimiter, bool append)
    : m_filename(std::move(csv_filename)), m_delimiter(std::move(delimiter))
{
	if (m_filename.empty()) throw std::invalid_argument("csv_filename");
	if (m_delimiter.empty()) throw std::invalid_argument("delimiter");
	engine::create_folders(engine::data_folder());
	// Appending assumes that the file ends with a line break, as Dispose() leaves it, since the
	// first field gets no delimiter.
	m_streamwriter = std::fopen(OutputFilepath().c_str(), append ? "a" : "w");
	if (!m_streamwriter) fail();
}

CsvWriter::~CsvWriter()
{
	// Dispose() can throw, which must not leave a destructor. Callers who need to know of a
	// failure call Dispose() themselves.
	engine::guarded({}, [&] { Dispose(); });
}

std::string CsvWriter::OutputFilepath() const { return engine::data_folder() + "/" + m_filename; }

void CsvWriter::check_if_disposed() const
{
	if (!m_streamwriter) throw std::logic_error("Cannot access a disposed object: hadrix::CsvWriter");
}

void CsvWriter::write(const std::string& text)
{
	// The stream is buffered, so a full disk may show up only in flush() or Dispose().
	if (std::fwrite(text.data(), 1, text.size(), m_streamwriter) != text.size()) fail();
}

void CsvWriter::write_field(const engine::Value& field_value)
{
	check_if_disposed();
	if (!m_is_current_row_empty) write(m_delimiter);
	write(field_value.text());
	// An empty text counts as a field too, so the next one still gets its delimiter.
	m_is_current_row_empty = false;
}

void CsvWriter::create_new_row()
{
	check_if_disposed();
	write("\n");
	m_is_current_row_empty = true;
}

void CsvWriter::flush()
{
	check_if_disposed();
	if (std::fflush(m_streamwriter) != 0) fail();
}

void CsvWriter::Dispose()
{
	if (!m_streamwriter) return;
	const bool is_written = m_is_current_row_empty || std::fputc('\n', m_streamwriter) != EOF;
	// The pointer is cleared even if closing fails, because fclose must not be called twice on one
	// stream. A failed line break does not prevent the close either.
	const bool is_closed = std::fclose(std::exchange(m_streamwriter, nullptr)) == 0;
	if (!is_written || !is_closed) fail();
}

} // namespace hadrix
