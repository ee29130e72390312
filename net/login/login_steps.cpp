#include "net/login/login_steps.h"

namespace braxel {

LoginSteps& LoginSteps::Get() {
    static LoginSteps steps;
    return steps;
}

}  // namespace braxel
