#pragma once
#include "game/features/pets/PetCutScene.h"
#include "game/ui/SoundMediator.h"

namespace game {

class PetCard;

// Base of the quality-up cut scenes: the pet wriggles in the spotlight, then the subclass plays its finale.
class QualityCutScene : public PetCutScene {
protected:
    QualityCutScene(Game& game, EffectStateProxy::Type type, const SoundEffectInfo& sound)
        : PetCutScene(game, type)
        , sound_(sound) {}

    void prepare() override;
    virtual engine::Action surprise() = 0;
    void endSpotlight() const;

private:
    engine::Action perform() final;
    void wriggle();

    const SoundEffectInfo& sound_;
    std::weak_ptr<engine::Node> spotlight_;
};

// One more star: flowers bloom, and the pet's stars fly into its card.
class QualityUpLambPopupMediator : public QualityCutScene {
public:
    explicit QualityUpLambPopupMediator(Game& game);
    ~QualityUpLambPopupMediator() override;

private:
    engine::Action surprise() override;
    void bloom();
    void award();
    void fly(int number, const engine::Node& from, engine::Point to) const;
    void tidyUp();

    std::weak_ptr<engine::Node> star_, twinkle_;
    std::unique_ptr<PetCard> card_;
};

// Full quality: the pet is lifted out of the farm into the middle of the screen, among lights and stars.
class QualityFullUpLambPopupMediator : public QualityCutScene {
public:
    explicit QualityFullUpLambPopupMediator(Game& game)
        : QualityCutScene(game, EffectStateProxy::PET_QUAILTY_FULL_UP, SoundMediator::QUALITY_FULL_UP) {}

private:
    void prepare() override;
    engine::Action surprise() override;
    void lift();
    void showAwards() const;
    void putBack() const;

    std::weak_ptr<engine::Node> home_, pedestal_;
};

}
