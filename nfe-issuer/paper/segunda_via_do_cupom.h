#pragma once

void ImprimeSegundaViaDoCupom(int venda);
