#pragma once

#include "engine/tasks/SingleFlight.h"
#include "server/errors/Result.h"
#include "server/state/GameState.h"
#include "services/club/ClubAppearanceLibrary.h"

#include <functional>
#include <vector>

/// What kits and logos have in common: a catalogue on the server, fetched once, and one chosen id, which lives in the
/// club's profile.
template <class Item>
class ClubEmblems
{
public:
    using OnItems = std::function<void(const std::vector<Item>&)>;
    using OnUrls = std::function<void(const std::vector<QString>&)>;

    virtual ~ClubEmblems() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// Ends once a load has been tried. After a failure the next request tries again. Everybody shares it, so it goes
    /// on when one of them has left.
    Task<> EnsureLoadedAsync(CancellationToken)
    {
        if (cachedItems)
            return Done();
        return loading.Run([this] { return FetchAsync(); });
    }
    /// Hands the catalogue over once, when it is there.
    void BindItemsFetch(OnItems onReady, CancellationToken token)
    {
        if (onReady)
            Forget(DeliverAsync(std::move(onReady), std::move(token), words.one + " items"));
    }
    /// An empty list before the catalogue is there.
    std::vector<Item> GetAll() const { return cachedItems.value_or(std::vector<Item>()); }
    void SetAppearanceLibrary(ClubAppearanceLibraryPointer library) { appearanceLibrary = std::move(library); }
    /// Stops following the club's profile.
    void Dispose() { profileChanges.Detach(); }

protected:
    struct Words
    {
        QString one;
        QString many;
        QString property; // of the club's profile
    };

    ClubEmblems(Words words, IRestLogger& logger, ClubProfileStateUpdater& profileState,
                int (ClubProfileState::*chosen)() const)
        : logger(logger), profileState(profileState), selectedId((profileState.*chosen)()), words(std::move(words))
    {
        profileChanges = profileState.PropertyChanged.Subscribe([this, chosen](FeatureState&, const QString& changed) {
            if (changed == this->words.property)
                selectedId = (this->profileState.*chosen)();
        });
    }

    virtual Task<Result<std::vector<Item>>> Fetch(CancellationToken token) = 0;

    void BindUrls(OnUrls onReady, CancellationToken token)
    {
        if (!onReady)
            return;
        const auto onItems = [onReady = std::move(onReady)](const std::vector<Item>& items) {
            std::vector<QString> urls;
            for (const Item& item : items)
                urls.push_back(item.Url);
            onReady(urls);
        };
        Forget(DeliverAsync(onItems, std::move(token), words.many));
    }
    /// Null for 0, which means none, and before the catalogue is there.
    const Item* Find(int id) const
    {
        if (id != 0 && cachedItems)
            for (const Item& item : *cachedItems)
                if (item.Id == id)
                    return &item;
        return nullptr;
    }

    IRestLogger& logger;
    ClubProfileStateUpdater& profileState;
    ClubAppearanceLibraryPointer appearanceLibrary;
    int selectedId;

private:
    Task<> FetchAsync()
    {
        const Result<std::vector<Item>> reply = co_await Fetch({});
        if (reply.IsSuccess())
            cachedItems = reply.Value();
        else
            logger.Warn("Failed to fetch " + words.many + ": " + reply.Error().DebugMessage);
    }
    Task<> DeliverAsync(OnItems onReady, CancellationToken token, QString what)
    {
        const CancellationToken alive = life.Token();
        try
        {
            co_await EnsureLoadedAsync(token);
            if (token.IsCancelled())
                co_return;
            if (cachedItems)
                onReady(*cachedItems);
            else
                logger.Warn(what.left(1).toUpper() + what.mid(1) + " unavailable");
        }
        catch (const Cancelled&)
        {
            if (!alive.IsCancelled())
                logger.Debug("Serve " + what + " canceled");
        }
        catch (const std::exception& e)
        {
            if (!alive.IsCancelled())
                logger.Warn("Failed to serve " + what + ": " + QString::fromUtf8(e.what()));
        }
    }

    Words words;
    std::optional<std::vector<Item>> cachedItems;
    Subscription profileChanges;
    SingleFlight loading;
    CancellationSource life;
};
