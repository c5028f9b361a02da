#pragma once

#include "engine/events/Event.h"
#include "foundation/screens/PresenterBase.h"

#include <optional>

enum class MainMenuTab
{
    Club = 0,
    Squad = 1,
    Play = 2,
    Pack = 3,
    Store = 4,
};

/// Where the store should scroll to when it opens.
struct StoreScrollRequest
{
    QString SectionCode;
    bool Highlight = false;
    std::optional<QString> EntryPoint;
    friend bool operator==(const StoreScrollRequest&, const StoreScrollRequest&) = default;
};

/// Asks for a tab from anywhere in the game. While the menu is closed, open its page instead.
class MainMenuNavigator
{
public:
    Event<MainMenuTab, const std::optional<StoreScrollRequest>&> TabRequested;

    void RequestTab(MainMenuTab tab, const std::optional<StoreScrollRequest>& storeScrollRequest = {})
    {
        TabRequested.Raise(tab, storeScrollRequest);
    }
    bool IsOpen() const { return isOpen; }
    void SetOpen(bool value) { isOpen = value; }

private:
    bool isOpen = false;
};

/// The menu, at one of its tabs.
class MainMenuPageDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Page/MainMenu";
    explicit MainMenuPageDataModel(std::optional<MainMenuTab> initialTab = {},
                                   std::optional<::StoreScrollRequest> storeScrollRequest = {})
        : DataModelBase(ADDRESS), InitialTab(initialTab), StoreScrollRequest(std::move(storeScrollRequest))
    {
    }
    const std::optional<MainMenuTab> InitialTab; // Play, when it says nothing
    const std::optional<::StoreScrollRequest> StoreScrollRequest;
};

/// For the store's tab: told where to scroll before it is shown.
class IStoreScrollTarget
{
public:
    virtual ~IStoreScrollTarget() = default;
    virtual void RequestScrollTo(const std::optional<StoreScrollRequest>& request) = 0;
};
