#pragma once

#include <QDateTime>

// Texts never follow the machine's language. Masks: dd mm yy yyyy hh nn ss zzz; "mm" after "hh" means minutes;
// "mmmm" and "dddd" are the names of month and weekday; what stands in quotes is literal. No date gives "".
QString formataData(QDate data, QStringView mascara = u"dd/mm/yyyy");
QString formataHora(QTime hora, QStringView mascara = u"hh:nn:ss");
QString formataDataHora(const QDateTime& momento, QStringView mascara = u"dd/mm/yyyy hh:nn:ss");
QString formataDataHora(QDate data, QTime hora, QStringView mascara);

// "dd/mm/yyyy", "dd/mm/yy" or "ddmmyyyy"; "hh:nn" or "hh:nn:ss". An empty text or blank mask is none; an impossible one fails.
QDate leData(QStringView texto);
QTime leHora(QStringView texto);

int horasUtcDoEstado(QStringView uf);  // -3 for most of the country
