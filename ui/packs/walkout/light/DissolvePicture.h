#pragma once

#include "engine/elements/ImageElement.h"

/// A picture that comes out of the light grain by grain: nothing of it is there at a progress of 0, and all of it at 1.
/// A flag is `waving`: it lies in folds, with a pale edge.
class DissolvePicture : public ImageElement
{
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(bool waving MEMBER waving)
public:
    explicit DissolvePicture(QQuickItem* parent = nullptr) : ImageElement(parent) {}

    void SetProgress(double value);
    /// What a picture that keeps its proportions really covers of its place.
    QSizeF DrawnSize() const;
    bool HasPicture() const { return IsActive() && !IsEmpty(); }

protected:
    void componentComplete() override;

private:
    void ChangePicture();

    double progress = 1;
    bool waving = false;
};
