#include "banco.h"
