#pragma once
#include "lanholm/farm/FarmFacade.h"

namespace app {

// A demo farm that runs without the game. It can be panned, zoomed and tapped; a long press picks an object
// up to be dragged, and a tap puts it down where it fits. The day cycle is sped up.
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
