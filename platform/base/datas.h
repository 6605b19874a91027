#pragma once

#include <QDateTime>

// Texts never follow the machine's language. Masks: dd mm yy yyyy hh nn ss; "mm" after "hh" means minutes. No date gives "".
QString formataData(QDate data, QStringView mascara = u"dd/mm/yyyy");
QString formataHora(QTime hora, QStringView mascara = u"hh:nn:ss");
QString formataDataHora(const QDateTime& momento, QStringView mascara = u"dd/mm/yyyy hh:nn:ss");

// "dd/mm/yyyy", "dd/mm/yy" or "ddmmyyyy"; "hh:nn" or "hh:nn:ss". An empty text or blank mask is none; an impossible one fails.
QDate leData(QStringView texto);
QTime leHora(QStringView texto);

int horasUtcDoEstado(QStringView uf);  // -3 for most of the country
