#pragma once

#include "foundation/screens/PresenterBase.h"
#include "ui/mainmenu/play/FeedbackBadge.h"

class PlayTabView : public ViewBase
{
    Q_OBJECT
    QML_ELEMENT
    ELEMENT(FeedbackBadge, feedbackBadge)
public:
    explicit PlayTabView(QQuickItem* parent = nullptr) : ViewBase(parent) {}
};

/// The menu's first tab.
class PlayTabPresenter : public PresenterBase
{
public:
    static constexpr const char* ADDRESS = "Tab/Play";

    struct Services
    {
        const FeedbackBadge::Services& feedback;
    };
    explicit PlayTabPresenter(Services services) : services(services) {}

protected:
    void OnCreated() override { GetView<PlayTabView>()->feedbackBadge->Follow(services.feedback); }
    void OnOpen() override
    {
        PresenterBase::OnOpen();
        GetView<PlayTabView>()->feedbackBadge->Refresh();
    }

private:
    Services services;
};
