#pragma once

#include "platform/base/valor.h"
#include "platform/net/email.h"

// The account in a row of USUARIO. Its two switches are 0 for yes; whatever PROTOCOLOSSL says, TLS is 1.2 or newer, and verified.
ContaDeEmail contaDeEmail(const Linha& usuario);
