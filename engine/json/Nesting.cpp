/*
 * Counts open brackets outside of quoted text in one pass, skips the letter after a backslash, and
 * stops as soon as the depth exceeds `most`.
 */
#include "engine/json/Nesting.h"

bool IsNestedBeyond(int most, const QByteArray& text)
{
    int depth = 0;
    bool isInText = false;
    for (qsizetype i = 0; i < text.size() && depth <= most; ++i)
    {
        const char letter = text[i];
        if (letter == '"')
            isInText = !isInText;
        else if (isInText)
            i += letter == '\\';
        else if (letter == '[' || letter == '{')
            ++depth;
        else if (letter == ']' || letter == '}')
            --depth;
    }
    return depth > most;
}
