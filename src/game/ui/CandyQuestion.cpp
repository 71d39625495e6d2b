/*
 * Checks a candy price against what the player can still spend, then offers candy, spends at once,
 * or puts the question in the message box. A yes runs the caller's callback with a token, and the
 * price counts as spent until that token is released. Ticking the box saves the time of the tick,
 * which later calls compare with the present time before they ask.
 */
#include "game/ui/CandyQuestion.h"

#include "common/Record.h"
#include "game/lib/GameJSON.h"
#include "game/lib/GameTimer.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/player/ItemListProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/Prices.h"

namespace game {

namespace {

constexpr const char* FILE_NAME = "check.dat";
constexpr int WEEK = 7 * 24 * 60 * 60;

struct SavedCheckData {
    bool notShowNotWishMsgBox = false, notShowNotMagicMsgBox = false;
    int64_t notShowNotMagicMsgBoxTime = 0; // when "don't ask again" was ticked

    template <class R>
    static constexpr common::Member MEMBERS[] = {
        common::member<&R::notShowNotWishMsgBox>("notShowNotWishMsgBox"),
        common::member<&R::notShowNotMagicMsgBox>("notShowNotMagicMsgBox"),
        common::member<&R::notShowNotMagicMsgBoxTime>("notShowNotMagicMsgBoxTime"),
    };
};

}

void CandyQuestion::ask(int price, OnYes onYes, const char* question) {
    const auto& texts = use<LocalizeManager>();
    // Prices of commands still under way are taken off: with 10 candies owned and 8 unpaid, 2 are
    // left, so a price of 3 leads to the offer.
    const int64_t candies = use<ItemListProxy>().getItemNum(common::ItemType::CASH) - unpaid_;
    if (candies < price) return use<Prices>().offerCandy();
    const auto spend = [this, price, onYes = std::move(onYes)] {
        // Counted before the callback runs, so that another question asked from within it already
        // sees the smaller balance.
        unpaid_ += price;
        onYes(onRelease(game().whileRunning([this, price] { unpaid_ -= price; })));
    };
    if (isSuppressed()) return spend();
    use<MessageBox>().show({.text = texts.getString(question, price, candies),
                            .kind = MessageBox::Kind::SPEND_CANDY,
                            .onAnswer = [this, spend](MessageBox::Choice answer) {
                                if (answer != MessageBox::Choice::YES) return;
                                if (use<MessageBox>().isChecked()) suppress();
                                spend();
                            }});
}

bool CandyQuestion::isSuppressed() const {
    const auto saved = use<GameJSON>().loadTable<SavedCheckData>(FILE_NAME);
    // The second exactly a week after the tick asks again, as does a missing record.
    return saved && saved->notShowNotMagicMsgBox &&
           use<GameTimer>().now() < saved->notShowNotMagicMsgBoxTime + WEEK;
}

void CandyQuestion::suppress() const {
    // Loaded first, so that the other flag in the record keeps its value when the whole is written
    // back.
    auto saved = use<GameJSON>().loadTable<SavedCheckData>(FILE_NAME).value_or(SavedCheckData{});
    saved.notShowNotMagicMsgBox = true;
    saved.notShowNotMagicMsgBoxTime = use<GameTimer>().now();
    use<GameJSON>().updateTable(FILE_NAME, saved);
}

}
