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

// What was typed over a date, "27/  /    ": what is blank is taken from the date before. A day without its year may be meant of the
// neighbouring one, and then is never more than 8 months away. Of one digit it needs its sign, as in "5/12"; "27/1" may be 271: none.
QDate completaData(QStringView digitado, QDate antes, bool anoVizinho);

int horasUtcDoEstado(QStringView uf);  // -3 for most of the country
