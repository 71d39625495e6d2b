#pragma once
#include "common/Record.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/GameTimer.h"

#include <list>
#include <map>
#include <utility>

namespace game {

// The texts of a list's notices. A list gives its own as `static constexpr ListNotices NOTICES`.
struct ListNotices {
    const char *update = "Update", *updateList = "UpdateList", *removeList = "RemoveList";
};
template <class List> constexpr ListNotices noticesOf() {
    if constexpr (requires { List::NOTICES; }) return List::NOTICES;
    return {};
}

// A list of server records, in order of arrival. The list owns them: other code keeps a key and looks the
// record up when needed, since it may have been removed.
//
//     class ItemListProxy
//         : public ListProxy<ItemListProxy, common::ItemRecord, &common::ItemRecord::itemTypeId> { .. };
//
// KEY is the member, or a function of the record, by which a record is found. A list may keep more of a
// record than the server sends: then `Sent` is the part that the server sends.
template <class Self, class Record, auto KEY, class Sent = Record> class ListProxy : public Module {
public:
    using Key = std::remove_cvref_t<std::invoke_result_t<decltype(KEY), const Record&>>;

    // UPDATE: the whole list was replaced. UPDATE_LIST carries the keys of added and changed records,
    // REMOVE_LIST the records that were removed.
    static constexpr Notice<> UPDATE{noticesOf<Self>().update};
    static constexpr Notice<std::vector<Key>> UPDATE_LIST{noticesOf<Self>().updateList};
    static constexpr Notice<std::vector<Sent>> REMOVE_LIST{noticesOf<Self>().removeList};

    using Module::Module;

    // Valid until the list changes.
    const Record* find(const Key& key) const {
        const auto found = index_.find(key);
        return found == index_.end() ? nullptr : &*found->second.record;
    }
    const std::list<Record>& getList() const { return records_; }
    std::size_t getListN() const { return records_.size(); }
    // Copies of the records whose member differs from the id.
    std::vector<Sent> getExceptedList(common::Id Sent::* member, const common::Id& id) const {
        std::vector<Sent> others;
        for (const Sent& record : records_)
            if (record.*member != id) others.push_back(record);
        return others;
    }

    void update(const std::vector<Sent>& all) {
        index_.clear();
        records_.clear();
        updateList(all, false);
        this->send(UPDATE);
    }
    void updateList(const std::vector<Sent>& changed, bool notifies = true) {
        std::vector<Key> keys;
        for (const Sent& sent : changed) {
            keys.push_back(keyOf(sent));
            Record& record = place(keys.back());
            static_cast<Sent&>(record) = sent;
            merged(record);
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
        on(
            DispatchResponseCmd::CHANGES, member, [this](const auto& changed) { updateList(changed); },
            belongs);
    }
    void removeListFrom(std::string_view member, Belongs belongs = {}) {
        on(DispatchResponseCmd::CHANGES, member, [this](const auto& gone) { removeList(gone); }, belongs);
    }
    // `take` gets the answer's records. Of one that a newer answer has written already, it gets only what
    // `salvage` returns.
    void on(DispatchResponseCmd::About about, std::string_view member,
            std::function<void(std::vector<Sent>)> take, Belongs belongs = {}) {
        this->template use<DispatchResponseCmd>().on(about, member, [=, this](const Answer& part) {
            auto records = part.as<std::vector<Sent>>();
            if (belongs) std::erase_if(records, std::not_fn(belongs));
            if (about != DispatchResponseCmd::CHANGES) newest_.reset(part);
            take(withoutOutdated(std::move(records), part));
        });
    }
    // What is still worth taking of a record that a newer answer has written already.
    virtual std::optional<Sent> salvage(const Sent&) const { return std::nullopt; }

    std::list<Record>& records() { return records_; }
    // Called after server data was merged into the record.
    virtual void merged(Record&) {}

    // Whether the records age now: fields and pets on an NPC farm don't.
    virtual bool timePasses() const { return true; }
    // Advances the elapsed-time counters of all records. A list whose tick compares the records before and
    // after must call this nowhere else, or the tick misses a change.
    void advanceTime() {
        const int64_t now = this->template use<GameTimer>().now();
        for (auto& indexed : index_) {
            Entry& entry = indexed.second;
            const int seconds = static_cast<int>(now - std::exchange(entry.time, now));
            if (seconds > 0 && timePasses()) passTime(*entry.record, seconds);
        }
    }
    void notify(const std::vector<Key>& changed) const {
        if (!changed.empty()) this->send(UPDATE_LIST, changed);
    }

private:
    struct Entry {
        typename std::list<Record>::iterator record;
        int64_t time = 0; // up to which its counters have run
    };

    static Key keyOf(const Sent& sent) { return std::invoke(KEY, sent); }
    std::vector<Sent> withoutOutdated(std::vector<Sent> records, const Answer& answer) {
        std::vector<Sent> fresh;
        for (Sent& sent : records) {
            if (newest_.accept(keyOf(sent), answer))
                fresh.push_back(std::move(sent));
            else if (auto rest = salvage(sent))
                fresh.push_back(std::move(*rest));
        }
        return fresh;
    }
    Record& place(const Key& key) {
        const auto [found, isNew] = index_.try_emplace(key);
        Entry& entry = found->second;
        if (isNew) entry.record = records_.emplace(records_.end());
        entry.time = this->template use<GameTimer>().now();
        return *entry.record;
    }
    bool remove(const Key& key) {
        const auto found = index_.find(key);
        if (found == index_.end()) return false;
        records_.erase(found->second.record);
        index_.erase(found);
        return true;
    }

    std::list<Record> records_;
    std::map<Key, Entry> index_;
    NewestAnswers<Key> newest_;
};

}
