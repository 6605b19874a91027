#pragma once

// Of a double click both halves go to the same window. Where the first has closed its own, or opened another, the second would open the
// row that lies there, or turn a tick, unseen.
void separaCliquesDuplos();
