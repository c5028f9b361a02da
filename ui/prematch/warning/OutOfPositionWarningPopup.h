/*
 * Holds the parts of the warning popup: the data, a builder that fills it, the view and the
 * presenter. A caller sets players and actions on the builder, and the model it builds is what the
 * presenter reads when it opens.
 */
#pragma once

#include "foundation/screens/PopupViewBase.h"
#include "foundation/screens/PresenterBase.h"
#include "services/cards/BannerAssets.h"
#include "ui/common/squad/SquadPlayerElement.h"

/// Shows who would play out of his position, before a match starts with them. Closing it starts nothing.
class OutOfPositionWarningPopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/OutOfPositionWarning";
    OutOfPositionWarningPopupDataModel() : DataModelBase(ADDRESS) {}
    std::vector<SquadPlayerModel> OutOfPositionPlayers;
    // May be left empty; the button then only closes the popup. The same holds for OnManageSquad.
    std::function<void()> OnStartMatch;
    std::function<void()> OnManageSquad;
};

class OutOfPositionWarningPopupBuilder : public BuilderBase
{
public:
    // The model exists from the start, and the setters write straight into it.
    OutOfPositionWarningPopupBuilder() : BuilderBase(std::make_shared<OutOfPositionWarningPopupDataModel>()) {}
    OutOfPositionWarningPopupBuilder& SetPlayers(std::vector<SquadPlayerModel> players)
    {
        Model().OutOfPositionPlayers = std::move(players);
        return *this;
    }
    OutOfPositionWarningPopupBuilder& SetOnStartMatch(std::function<void()> action)
    {
        Model().OnStartMatch = std::move(action);
        return *this;
    }
    OutOfPositionWarningPopupBuilder& SetOnManageSquad(std::function<void()> action)
    {
        Model().OnManageSquad = std::move(action);
        return *this;
    }
    OutOfPositionWarningPopupDataModel& Model() const
    {
        // The cast holds because the constructor creates exactly this type of model.
        return static_cast<OutOfPositionWarningPopupDataModel&>(*DataModel);
    }
    // Hands out the builder's own model, not a copy: a setter called afterwards still changes it,
    // and a second Build returns the same one.
    DataModelPointer Build() override { return DataModel; }
};

class OutOfPositionWarningPopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQuickItem, playerContainer)
    ELEMENT(QQmlComponent, playerTemplate)
    ELEMENT(ButtonElement, startMatchButton)
    ELEMENT(ButtonElement, manageSquadButton)
public:
    void RenderPlayers(const std::vector<SquadPlayerModel>& players, const BannerAssetService& banners);

private:
    // Empty until the first RenderPlayers, which needs the template and container from QML.
    std::optional<Pool<SquadPlayerElement>> pool;
};

class OutOfPositionWarningPopupPresenter
    : public Presenter<OutOfPositionWarningPopupView, OutOfPositionWarningPopupDataModel>
{
public:
    explicit OutOfPositionWarningPopupPresenter(BannerAssetService& banners) : banners(banners) {}

protected:
    void OnOpen() override;

private:
    // Only a reference, so the service must outlive the presenter.
    BannerAssetService& banners;
};
