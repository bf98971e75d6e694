#include "client/shell/Canvas.h"
