// The services of the servers' stand-in. Each function adds the actions of one, at the path named beside it.
#pragma once

namespace platform {

class Servers;

void add_core_service(Servers& servers);       // "/core"
void add_receipt_service(Servers& servers);    // "/receipts"
void add_download_service(Servers& servers);   // "/downloads", and the content network
void add_account_service(Servers& servers);    // "/accounts"
void add_social_service(Servers& servers);     // "/social"
void add_tournament_service(Servers& servers); // "/tournaments"

} // namespace platform
