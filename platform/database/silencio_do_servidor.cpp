#include "silencio_do_servidor.h"

#ifdef __linux__
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

#include <charconv>
#include <filesystem>

// The client library keeps its sockets to itself. They are those that ask for signs of life; it leaves to the system how often.
void limitaSilencioDoServidor() {
    std::error_code falha;
    for (const auto& aberto : std::filesystem::directory_iterator("/proc/self/fd", falha)) {
        const std::string nome = aberto.path().filename();
        int soquete = -1, sinais = 0;
        socklen_t tamanho = sizeof sinais;
        std::from_chars(nome.data(), nome.data() + nome.size(), soquete);
        if (getsockopt(soquete, SOL_SOCKET, SO_KEEPALIVE, &sinais, &tamanho) != 0 || !sinais) continue;
        const std::pair<int, int> opcoes[] = {{TCP_KEEPIDLE, 30}, {TCP_KEEPINTVL, 10}, {TCP_KEEPCNT, 3}, {TCP_USER_TIMEOUT, 60'000}};
        for (const auto& [opcao, valor] : opcoes) setsockopt(soquete, IPPROTO_TCP, opcao, &valor, sizeof valor);
    }
}
#else
void limitaSilencioDoServidor() {}  // Windows gives up an unanswered request by itself after some twenty seconds
#endif
