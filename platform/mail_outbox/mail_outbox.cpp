#include "platform/mail_outbox/mail_outbox.h"

#include "engine/system/cryptography.h"
#include "engine/system/files.h"
#include "engine/values/date.h"

namespace platform {

std::string MailOutbox::folder() { return engine::data_folder() + "/outbox"; }

std::string MailOutbox::new_file_path()
{
	// The random part keeps apart the mails of one second.
	return folder() + "/" + engine::Date::now().text("yyyyMMdd-HHmmss") + "-" +
	       engine::to_hex(engine::random_bytes(3)) + ".eml";
}

} // namespace platform
