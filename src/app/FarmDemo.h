#pragma once
#include "lanholm/farm/FarmFacade.h"

namespace app {

// A farm to look at without the game. It can be panned, zoomed and tapped; whatever is pressed for a while is
// picked up, dragged, and put down by a tap where it fits. The times of day pass quickly.
class FarmDemo {
public:
    explicit FarmDemo(engine::Node& root);
    ~FarmDemo();

    Lanholm::FarmFacade& farm() { return *farm_; }

private:
    void plant();
    void build();
    void addSheep();
    void tapped(const std::string& object);
    void liftWhenPressed(const Lanholm::FarmObjectPtr& object);
    void lift(const Lanholm::FarmObjectPtr& object);
    void putDown();

    const std::shared_ptr<Lanholm::FarmFacade> farm_;
    int lastId_ = 0;
};

}
