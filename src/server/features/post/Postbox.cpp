// The postbox and presents.
#include "server/model/Postbox.h"

#include "server/core/Feature.h"

namespace server {

extern const Feature POSTBOX{.addToLogin = answerPostbox};

}
