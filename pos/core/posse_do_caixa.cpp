#include "posse_do_caixa.h"

#include <QSysInfo>

#include "core/session/sessao.h"
#include "platform/base/caminhos.h"
#include "platform/base/texto.h"

namespace pos {

Linha estaEstacao() {
    return {{"USO_MAQUINA", ajusta1252(QSysInfo::machineHostName()).left(64)}, {"USO_PASTA", ajusta1252(pastaDoPrograma()).left(255)}};
}

PosseDoCaixa::PosseDoCaixa() : banco_(sessao().banco->conexao()), empresa_(sessao().iEmp), caixa_(sessao().iCaixa) {
    ocupa(Transacao::Espera);
    vigia_.reset(QThread::create([this] {
        constexpr int intervaloMs = 15'000;  // OCUPA_CAIXA gives up a holder that was silent for a minute
        while (!fim_.tryAcquire(1, intervaloMs)) renova();
    }));
    vigia_->start();
}

PosseDoCaixa::~PosseDoCaixa() {
    fim_.release();
    vigia_->wait();
}

void PosseDoCaixa::ocupa(Transacao::Bloqueios bloqueios) {
    Transacao t(banco_, bloqueios);
    t.procedimento("OCUPA_CAIXA", {empresa_, caixa_, estacao["USO_MAQUINA"], estacao["USO_PASTA"]});
    t.confirma();
}

// There is nothing to write while the register is ours, and any but a reading transaction begins with a write to the disk.
// After a lost connection it is taken again; one that somebody else has got meanwhile stays his, as the next sale will find.
void PosseDoCaixa::renova() noexcept {
    for (const auto bloqueios : {Transacao::SoLeitura, Transacao::Espera}) {
        try {
            return ocupa(bloqueios);
        } catch (const std::exception&) {
            // The server may be away: the next beat tries again.
        }
    }
}

}  // namespace pos
