#pragma once
#include "game/features/pets/PetCutScene.h"
#include "game/ui/SoundMediator.h"

namespace game {

class Layout;

// A pet's wool has become better: it wriggles in the spotlight, and then comes its surprise.
class QualityCutScene : public PetCutScene {
protected:
    QualityCutScene(Game& game, EffectStateProxy::Type type, const SoundEffectInfo& sound)
        : PetCutScene(game, type)
        , sound_(sound) {}

    virtual engine::Action surprise() = 0;
    void endSpotlight() const;

private:
    engine::Action perform() final;
    void wriggle();

    const SoundEffectInfo& sound_;
    std::weak_ptr<engine::Node> spotlight_;
};

// By one star: flowers bloom, and the pet's stars fly into its card.
class QualityUpLambPopupMediator : public QualityCutScene {
public:
    explicit QualityUpLambPopupMediator(Game& game);
    ~QualityUpLambPopupMediator() override;

private:
    engine::Action surprise() override;
    void bloom();
    void award();
    void fly(int index, engine::Point from, engine::Point to) const;

    std::weak_ptr<engine::Node> star_;
    std::unique_ptr<Layout> card_;
};

// All that it can be: it is lifted out of the farm into the middle of the screen, among lights and stars.
class QualityFullUpLambPopupMediator : public QualityCutScene {
public:
    explicit QualityFullUpLambPopupMediator(Game& game)
        : QualityCutScene(game, EffectStateProxy::PET_QUAILTY_FULL_UP, SoundMediator::QUALITY_FULL_UP) {}

private:
    void prepare() override;
    engine::Action surprise() override;
    void lift();
    void honour();
    void lower() const;
    void putBack() const;

    std::weak_ptr<engine::Node> home_, pedestal_, honours_;
};

}
