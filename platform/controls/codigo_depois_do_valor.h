#pragma once

// Where Edicao::tiraCodigo has left an amount, which the next Enter takes.
inline constexpr char codigoDepoisDoValor[] = "Um código de barras foi lido depois deste valor.\nTecle Enter e passe o produto de novo.";
