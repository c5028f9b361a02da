/*
 * Builds a button from QML with a click trigger and a lifecycle trigger inside it, and records in
 * one list the ids they raise as the button is shown, clicked, hidden and shown again.
 */
#include "ui/common/AnalyticsTriggers.h"
#include "tests/support/Picture.h"

TEST(AnalyticsTriggerItemTest, TriggersFollowTheElementAroundThem)
{
    FrameLoop frames;
    Stage stage;
    QQmlComponent component(&stage.engine);
    component.setData(R"(import Engine
                         import Screens.Common
                         GameButton {
                             ButtonClickTrigger { triggerId: "click"; parameters: ({ ButtonName: "support" }) }
                             ObjectLifecycleTrigger { triggerId: "life"; triggerEvents: ObjectLifecycleTrigger.Started | ObjectLifecycleTrigger.Enabled | ObjectLifecycleTrigger.Disabled }
                         })",
                      {});
    const std::unique_ptr<QObject> made(component.create());
    auto* button = qobject_cast<ButtonElement*>(made.get());
    ASSERT_TRUE(button) << qUtf8Printable(component.errorString());
    QStringList fired;
    Subscriptions links;
    for (AnalyticsTrigger* trigger : AnalyticsTrigger::Existing())
        links += trigger->Triggered.Subscribe([&](AnalyticsTrigger& t) { fired << t.TriggerId; });
    // The button is hidden before it joins the canvas, so a frame can be drawn without the
    // lifecycle trigger raising anything.
    button->SetActive(false);
    button->setParentItem(&stage.canvas);
    stage.window.grabWindow();
    EXPECT_TRUE(fired.isEmpty());
    button->SetActive(true);
    stage.window.grabWindow();
    EXPECT_EQ(fired, QStringList{"life"});
    button->Click();
    EXPECT_EQ(fired, (QStringList{"life", "click"}));
    // Hiding and showing raise one "life" apiece through the Disabled and Enabled flags, while the
    // click after them adds nothing: four entries are expected, not five.
    button->SetActive(false);
    button->SetActive(true);
    button->Click(); // It listens no more.
    EXPECT_EQ(fired, (QStringList{"life", "click", "life", "life"}));
    EXPECT_EQ(made->findChild<ButtonClickTrigger*>()->Parameters().value("ButtonName"), "support");
}
