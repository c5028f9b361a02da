#pragma once

#include "engine/elements/ButtonElement.h"
#include "server/payments/FreshFacts.h"

class RetryForm : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(ButtonElement, button)
};

/// Stands where something could not be loaded, and lets the player ask for it again. Until then it is only a place:
/// most players never see its form.
class RetryOffer : public VisualElement
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(QQmlComponent, formTemplate)
public:
    using Ask = std::function<Task<>()>;

    explicit RetryOffer(QQuickItem* parent = nullptr) : VisualElement(parent) {}

    /// It stands there until `ask` has run without offering anew, or until its screen closes.
    void Offer(Ask ask);
    /// For what the game keeps asking for by itself. Ends when it has come, with or without a tap.
    Task<> UntilFreshAsync(FreshFacts& facts, Facts missing);
    /// Null before the first offer.
    ButtonElement* Button() const { return form ? form->button : nullptr; }

protected:
    void OnCreated() override { SetActive(false); }
    void itemChange(ItemChange change, const ItemChangeData& data) override;

private:
    Task<> AskAgainAsync();
    Task<> HurryAsync(FreshFacts* facts, Facts missing);

    RetryForm* form = nullptr;
    Ask ask;
    Subscription clicks;
};
