#pragma once
#include "engine/Node.h"
#include "game/lib/Module.h"

namespace game {

// Clouds and flocks of birds that pass over the farm from morning to evening.
class SkyEffectMediator : public Module {
public:
    explicit SkyEffectMediator(Game& game);

private:
    struct Course;
    void onTimer();
    void showCloudEffect();
    void showBirdEffect(float count);
    void makeBirds(const Course& course, float count);
    Course chooseCourse() const;
    engine::NodePtr sky() const;
};

}
