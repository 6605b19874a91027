#include "provedores_de_email.h"

ServidorDeEnvio servidorDoEndereco(const QString& email) {
    static const std::pair<const char*, ServidorDeEnvio> provedores[] = {{"gmail", {"smtp.gmail.com", 465}},
        {"hotmail", {"smtp-mail.outlook.com"}}, {"outlook", {"smtp-mail.outlook.com"}}, {"live", {"smtp-mail.outlook.com"}},
        {"yahoo", {"smtp.mail.yahoo.com"}}, {"bol", {"smtps.bol.com.br"}}, {"uol", {"smtps.uol.com.br"}}, {"terra", {"smtp.terra.com.br"}}};
    const QString dominio = email.section('@', 1).trimmed().toLower();
    for (const auto& [nome, servidor] : provedores)
        if (dominio == QString(nome) + ".com" || dominio == QString(nome) + ".com.br") return servidor;
    return {};
}
