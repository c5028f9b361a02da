/*
 * Declares two popups about a newer game, one that must be obeyed and one that may be put off.
 * Each pairs a data model of texts and callbacks with a view and a presenter bound to both. The
 * shared base view holds the message, the change list and the update button, so both presenters
 * can fill those the same way.
 */
#pragma once

#include "engine/elements/ButtonElement.h"
#include "engine/elements/TextElement.h"
#include "foundation/screens/PopupViewBase.h"
#include "foundation/screens/PresenterBase.h"

#include <QStringList>

/// The installed game may no longer be used. The popup never closes by itself.
class HardUpdatePopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/HardUpdate";
    HardUpdatePopupDataModel() : DataModelBase(ADDRESS) {}
    QString StoreUrl;
    QString CurrentVersion;
    QString LatestVersion;
    QString Message;
    QStringList ChangeList;
    // Callbacks start out empty, and calling an empty std::function throws, so they have to be set
    // or tested before a call.
    std::function<void()> OnUpdate;
    std::function<void()> OnExit;
};

/// A newer game is there for who wants it.
class SoftUpdatePopupDataModel : public DataModelBase
{
public:
    static constexpr const char* ADDRESS = "Popup/SoftUpdate";
    SoftUpdatePopupDataModel() : DataModelBase(ADDRESS) {}
    QString StoreUrl;
    QString Message;
    QStringList ChangeList;
    std::function<void()> OnUpdate;
    std::function<void()> OnLater;
};

/// What both have in common.
class UpdatePopupView : public PopupViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, messageText)
    ELEMENT(VisualElement, changeListPanel)
    ELEMENT(TextElement, changeListText)
    ELEMENT(ButtonElement, updateButton)
public:
    // Needs messageText to be bound already, as it is used without a test.
    void SetMessage(const QString& text) { messageText->SetText(text); }
    /// One line for each; without any the panel goes.
    void SetChangeList(const QStringList& lines);
};

// Adds both versions to the shared elements, and offers leaving the game where the soft popup
// offers later.
class HardUpdatePopupView : public UpdatePopupView
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(TextElement, currentVersionText)
    ELEMENT(TextElement, latestVersionText)
    ELEMENT(ButtonElement, exitButton)
};

class SoftUpdatePopupView : public UpdatePopupView
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, laterButton)
};

class HardUpdatePopupPresenter : public Presenter<HardUpdatePopupView, HardUpdatePopupDataModel>
{
protected:
    void OnInitialize() override;
    void OnOpen() override;
};

class SoftUpdatePopupPresenter : public Presenter<SoftUpdatePopupView, SoftUpdatePopupDataModel>
{
protected:
    void OnInitialize() override;
    void OnOpen() override;
};
