#include "fisc_nfe.h"
