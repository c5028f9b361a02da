/*
 * Gives the logo and the kit popups one shared presenter, in which a derived class supplies the
 * ids, the pictures and the access to the selection. FillAsync awaits the derived FetchAsync, then
 * builds the cells with GetSprite and GetSelected. A click comes back through OnSelected to the
 * derived SetSelected, so the selection is kept by the logo or kit service and not here.
 */
#pragma once

#include "doors/Popups.h"
#include "engine/elements/ButtonElement.h"
#include "engine/elements/ImageElement.h"
#include "foundation/pool/Pool.h"
#include "foundation/screens/PopupViewBase.h"
#include "foundation/screens/PresenterBase.h"
#include "services/analytics/AnalyticsReporter.h"
#include "services/club/KitService.h"
#include "services/club/LogoService.h"
#include "ui/common/RetryOffer.h"

/// One logo or kit to choose.
class EmblemElement : public ButtonElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ImageElement, iconImage)
    ELEMENT(VisualElement, tick)
    Q_PROPERTY(QString defaultSprite MEMBER defaultSprite)
public:
    // An empty `iconSprite` shows `defaultSprite`. The pool can hand the same cell out for another
    // id, so each call sets handler, tick and picture together.
    void Setup(const QString& iconSprite, std::function<void()> onSelected, bool isSelected);
    void SetSelected(bool value) { tick->SetActive(value); }

private:
    QString defaultSprite; // where the game has no picture of its own
    Subscription click;
};

class EmblemSelectionPopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQuickItem, cellContainer)
    ELEMENT(QQmlComponent, cellTemplate)
    ELEMENT(ButtonElement, closeButton)
    ELEMENT(RetryOffer, retry)
};

/// Lets a new club choose from a catalogue. A pick closes the popup; it is sent to the server later, with the rest of
/// the registration.
class EmblemSelectionPresenter : public PresenterBase
{
public:
    /// `word`: "logo" or "kit", as the analytics say.
    EmblemSelectionPresenter(const char* word, IAnalyticsReporter& analytics) : word(word), analytics(analytics) {}

protected:
    void OnOpen() override;
    /// Nothing when the server doesn't say.
    virtual Task<std::vector<int>> FetchAsync(CancellationToken token) = 0;
    // Works for a service that has EnsureLoadedAsync and a GetAll whose items carry an Id. An
    // empty catalogue gives an empty vector, which FillAsync answers with the retry offer.
    template <class Emblems>
    static Task<std::vector<int>> IdsOf(Emblems* emblems, CancellationToken token)
    {
        co_await emblems->EnsureLoadedAsync(token);
        // The load can end after the popup has closed; throwing here stops FillAsync before it
        // touches the cells.
        token.ThrowIfCancelled();
        std::vector<int> ids;
        for (const auto& item : emblems->GetAll())
            ids.push_back(item.Id);
        co_return ids;
    }

    virtual int GetSelected() const = 0;
    virtual void SetSelected(int id) = 0;
    virtual QString GetSprite(int id) const = 0;

private:
    Task<> FillAsync(Until closed);
    void AddCell(int id);
    void OnSelected(int id);

    // Goes into the event's name and value: "kit" and id 7 give "kit_changed" and "kit_7".
    QString word;
    IAnalyticsReporter& analytics;
    // Empty until the first OnOpen, because the pool needs the view's template and container.
    std::optional<Pool<EmblemElement>> cells;
    // The cells of the current fill, handed out by the pool. Cleared together with
    // DeactivateAllItems, so that no tick is set on a cell that was given back.
    std::map<int, EmblemElement*> cellsById;
};

class LogoSelectionPopupPresenter : public EmblemSelectionPresenter
{
public:
    using DataModel = LogoSelectionPopupDataModel;

    LogoSelectionPopupPresenter(LogoService& logos, IAnalyticsReporter& analytics)
        : EmblemSelectionPresenter("logo", analytics), logos(logos)
    {
    }

private:
    Task<std::vector<int>> FetchAsync(CancellationToken token) override { return IdsOf(&logos, std::move(token)); }
    int GetSelected() const override { return logos.GetSelectedLogoId(); }
    void SetSelected(int id) override { logos.SetSelectedLogo(id); }
    QString GetSprite(int id) const override { return logos.GetLogoSprite(id); }
    LogoService& logos;
};

class KitSelectionPopupPresenter : public EmblemSelectionPresenter
{
public:
    using DataModel = KitSelectionPopupDataModel;

    KitSelectionPopupPresenter(KitService& kits, IAnalyticsReporter& analytics)
        : EmblemSelectionPresenter("kit", analytics), kits(kits)
    {
    }

private:
    Task<std::vector<int>> FetchAsync(CancellationToken token) override { return IdsOf(&kits, std::move(token)); }
    int GetSelected() const override { return kits.GetSelectedKitId(); }
    void SetSelected(int id) override { kits.SetSelectedKit(id); }
    QString GetSprite(int id) const override { return kits.GetKitSprite(id); }
    KitService& kits;
};
