/*
 * Turns transition data into the motions that bring a view in and take it out. TransitionResolver
 * picks a configuration, from the view's own override or from the loaded defaults, and wraps it in
 * a TweenViewTransition. PlayIn and PlayOut then build one Sequence of fade, scale and offset and
 * hand it to ViewBase::Move. Where nothing is to move they call onComplete at once, since the view
 * finishes its showing or hiding in it.
 */
#include "foundation/screens/Transitions.h"

#include "engine/assets/AssetCatalog.h"
#include "engine/motion/Offset.h"

#include <map>

TransitionConfig TransitionConfig::From(const Json& data)
{
    static const std::map<std::string, TransitionKind> kinds{{"none", TransitionKind::None},
                                                             {"fade", TransitionKind::Fade},
                                                             {"scalePop", TransitionKind::ScalePop},
                                                             {"slide", TransitionKind::Slide}};
    static const std::map<std::string, QEasingCurve::Type> eases{
        {"linear", QEasingCurve::Linear},     {"inQuad", QEasingCurve::InQuad},   {"outQuad", QEasingCurve::OutQuad},
        {"outCubic", QEasingCurve::OutCubic}, {"inCubic", QEasingCurve::InCubic}, {"outBack", QEasingCurve::OutBack}};
    TransitionConfig config;
    // A missing name falls back to the one given here, but an unknown name makes `at` throw
    // std::out_of_range.
    config.kind = kinds.at(data.value("kind", "fade"));
    config.inDuration = data.value("inDuration", config.inDuration);
    config.outDuration = data.value("outDuration", config.outDuration);
    config.inEase = eases.at(data.value("inEase", "outQuad"));
    config.outEase = eases.at(data.value("outEase", "inQuad"));
    config.slideDistance = data.value("slideDistance", config.slideDistance);
    config.scaleFrom = data.value("scaleFrom", config.scaleFrom);
    return config;
}

TransitionConfig TransitionOverride::Config() const
{
    TransitionConfig config;
    // Cast by number, so TransitionOverride::Kind and TransitionKind must keep the same order:
    // ScalePop is 2 in both.
    config.kind = TransitionKind(kind);
    config.inDuration = inDuration;
    config.outDuration = outDuration;
    config.inEase = QEasingCurve::Type(inEase);
    config.outEase = QEasingCurve::Type(outEase);
    config.slideDistance = slideDistance;
    config.scaleFrom = scaleFrom;
    return config;
}

std::optional<TransitionSettings> TransitionSettings::Load()
{
    const std::optional<Json> data = AssetCatalog::LoadData(QStringLiteral("Transitions/TransitionSettings"));
    if (!data)
        return {};
    TransitionSettings settings;
    // An entry that is absent stays empty, and TweenViewTransition later makes the standard fade
    // of it.
    if (data->contains("pageDefault"))
        settings.PageDefault = TransitionConfig::From(data->at("pageDefault"));
    if (data->contains("popupDefault"))
        settings.PopupDefault = TransitionConfig::From(data->at("popupDefault"));
    return settings;
}

Tween TweenViewTransition::Fade(ViewBase& view, double opacity, double seconds, QEasingCurve::Type ease) const
{
    Tween fade = Tween::Opacity(&view, opacity, seconds);
    // Where something moves as well the ease is meant for that: it may swing beyond its end, and light cannot.
    return config.kind == TransitionKind::Fade ? fade.SetEase(ease) : fade;
}

void TweenViewTransition::Prepare(ViewBase& view)
{
    // Comes first, or a motion still under way would write over the values set below.
    view.StopMoving();
    ItemOffset::Put(&view, {});
    view.setOpacity(0);
    view.Rect()->setScale(config.kind == TransitionKind::ScalePop ? config.scaleFrom : 1);
}

void TweenViewTransition::PlayIn(ViewBase& view, std::function<void()> onComplete)
{
    view.StopMoving();
    ItemOffset::Put(&view, {});
    // A duration of zero or less counts as no motion: the end state is set and onComplete runs
    // before this method returns.
    if (config.kind == TransitionKind::None || config.inDuration <= 0)
    {
        view.setOpacity(1);
        view.Rect()->setScale(1);
        return onComplete();
    }
    // ViewBase::Show does not call Prepare, so the start values are set here as well.
    view.setOpacity(0);
    Sequence motion;
    motion.Append(Fade(view, 1, config.inDuration, config.inEase));
    view.Rect()->setScale(config.kind == TransitionKind::ScalePop ? config.scaleFrom : 1);
    if (config.kind == TransitionKind::ScalePop)
        motion.Join(Tween::Scale(view.Rect(), 1, config.inDuration).SetEase(config.inEase));
    if (config.kind == TransitionKind::Slide)
    {
        // With a distance of 800, a Forward view starts at 800 and a Back view at -800, and both
        // end at 0. TransitionDirection::None goes the way of Forward.
        const double side = direction == TransitionDirection::Back ? -1 : 1;
        ItemOffset::Put(&view, {side * config.slideDistance, 0});
        motion.Join(Tween::Offset(&view, {}, config.inDuration).SetEase(config.inEase));
    }
    view.Move(motion.SetLink(&view).OnComplete(std::move(onComplete)));
}

void TweenViewTransition::PlayOut(ViewBase& view, std::function<void()> onComplete)
{
    view.StopMoving();
    if (config.kind == TransitionKind::None || config.outDuration <= 0)
    {
        view.setOpacity(0);
        return onComplete();
    }
    Sequence motion;
    motion.Append(Fade(view, 0, config.outDuration, config.outEase));
    if (config.kind == TransitionKind::ScalePop)
        motion.Join(Tween::Scale(view.Rect(), config.scaleFrom, config.outDuration).SetEase(config.outEase));
    if (config.kind == TransitionKind::Slide)
    {
        // The mirror of PlayIn: going Forward the old view leaves to -800 while the new one comes
        // from 800, so both travel the same way.
        const double side = direction == TransitionDirection::Back ? 1 : -1;
        const QPointF away(side * config.slideDistance, 0);
        motion.Join(Tween::Offset(&view, away, config.outDuration).SetEase(config.outEase));
        // Appended, so it runs after the joined fade and slide, when the opacity is already 0 and
        // the jump back to the place cannot be seen.
        motion.AppendCallback([&view] { ItemOffset::Put(&view, {}); });
    }
    view.Move(motion.SetLink(&view).OnComplete(std::move(onComplete)));
}

std::shared_ptr<IViewTransition> TransitionResolver::Resolve(const ViewBase& view, TransitionKindTarget target,
                                                             TransitionDirection direction) const
{
    return std::make_shared<TweenViewTransition>(ResolveConfig(view, target), direction);
}

std::optional<TransitionConfig> TransitionResolver::ResolveConfig(const ViewBase& view,
                                                                  TransitionKindTarget target) const
{
    // The view's own transition wins before the settings are looked at, so such a view causes no
    // warning when they are missing.
    if (view.OwnTransition())
        return view.OwnTransition()->Config();
    if (!settings)
    {
        logger.Warn(QStringLiteral("[TransitionResolver] No TransitionSettings bound; falling back to Fade."));
        return {};
    }
    // The chosen default may itself be empty; that gives the standard fade too, without a warning.
    return target == TransitionKindTarget::Popup ? settings->PopupDefault : settings->PageDefault;
}
