#pragma once
#include "common/Record.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/GameTimer.h"

#include <list>
#include <map>

namespace game {

// A list of server records, in order of arrival. The list owns them: other code keeps a key and looks the
// record up when needed, since it may have been removed.
//
//     class OwnerStockPetListProxy
//         : public ListProxy<OwnerStockPetListProxy, common::PetRecord, &common::PetRecord::petId> { .. };
//
// KEY is the member, or a function of the record, by which one is found. A list may keep more of a record
// than the server sends: then `Sent` is the part that comes from there.
template <class Self, class Record, auto KEY, class Sent = Record> class ListProxy : public Module {
public:
    using Key = std::remove_cvref_t<std::invoke_result_t<decltype(KEY), const Record&>>;

    static constexpr Notice<> UPDATE{"Update"};                           // the whole list was replaced
    static constexpr Notice<std::vector<Key>> UPDATE_LIST{"UpdateList"};  // these were added or changed
    static constexpr Notice<std::vector<Sent>> REMOVE_LIST{"RemoveList"}; // these were removed

    using Module::Module;

    // Valid until the list changes.
    const Record* find(const Key& key) const {
        const auto found = index_.find(key);
        return found == index_.end() ? nullptr : &*found->second;
    }
    const std::list<Record>& getList() const { return records_; }
    std::size_t getListN() const { return records_.size(); }

    void update(const std::vector<Sent>& all) {
        index_.clear();
        records_.clear();
        updateList(all, false);
        this->send(UPDATE);
    }
    void updateList(const std::vector<Sent>& changed, bool notifies = true) {
        advanceTime();
        std::vector<Key> keys;
        for (const Sent& sent : changed) {
            keys.push_back(keyOf(sent));
            Record& record = place(keys.back());
            static_cast<Sent&>(record) = sent;
            taken(record);
        }
        if (notifies) notify(keys);
    }
    void removeList(std::vector<Sent> gone) {
        std::erase_if(gone, [this](const Sent& sent) { return !remove(keyOf(sent)); });
        if (!gone.empty()) this->send(REMOVE_LIST, gone);
    }

protected:
    // Registers the response members that fill this list. The predicate selects the changes that belong to
    // it.
    using Belongs = std::function<bool(const Sent&)>;
    void updateFrom(DispatchResponseCmd::About about, std::string_view member) {
        on(about, member, [this](const auto& all) { update(all); });
    }
    void updateListFrom(std::string_view member, Belongs belongs = {}) {
        on(DispatchResponseCmd::CHANGES, member,
           [this, belongs](auto changed) { updateList(only(belongs, std::move(changed))); });
    }
    void removeListFrom(std::string_view member, Belongs belongs = {}) {
        on(DispatchResponseCmd::CHANGES, member,
           [this, belongs](auto gone) { removeList(only(belongs, std::move(gone))); });
    }
    void on(DispatchResponseCmd::About about, std::string_view member,
            std::function<void(std::vector<Sent>)> take) {
        this->template use<DispatchResponseCmd>().on(
            about, member,
            [take = std::move(take)](const Answer& part) { take(part.as<std::vector<Sent>>()); });
    }

    std::list<Record>& records() { return records_; }
    // Called after server data was merged into the record.
    virtual void taken(Record&) {}

    // Time is frozen on NPC farms.
    virtual bool timePasses() const { return true; }
    // Advances the elapsed-time counters of all records.
    void advanceTime() {
        const int64_t now = this->template use<GameTimer>().now();
        const int seconds = static_cast<int>(now - std::exchange(time_, now));
        if constexpr (requires(Record & record) { passTime(record, seconds); })
            if (seconds > 0 && timePasses())
                for (Record& record : records_) passTime(record, seconds);
    }
    void notify(const std::vector<Key>& changed) const {
        if (!changed.empty()) this->send(UPDATE_LIST, changed);
    }

private:
    static Key keyOf(const Sent& sent) { return std::invoke(KEY, sent); }
    static std::vector<Sent> only(const Belongs& belongs, std::vector<Sent> records) {
        if (belongs) std::erase_if(records, std::not_fn(belongs));
        return records;
    }
    Record& place(const Key& key) {
        const auto found = index_.find(key);
        if (found != index_.end()) return *found->second;
        records_.emplace_back();
        index_.emplace(key, std::prev(records_.end()));
        return records_.back();
    }
    bool remove(const Key& key) {
        const auto found = index_.find(key);
        if (found == index_.end()) return false;
        records_.erase(found->second);
        index_.erase(found);
        return true;
    }

    std::list<Record> records_;
    std::map<Key, typename std::list<Record>::iterator> index_;
    int64_t time_ = 0; // when the records were last advanced
};

}
