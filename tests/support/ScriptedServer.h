#pragma once

#include "tests/support/ServerRoad.h"

#include <map>

/// The road to the server with a player signed in and answers prepared by procedure. A procedure without an answer is
/// refused with 404; one that is held back answers when the test says so.
class ScriptedServer : public ServerRoad
{
public:
    std::map<QString, QByteArray> answers;
    QStringList held;

    ScriptedServer()
    {
        SignIn();
        http.rule = [this](FakeHttp::Exchange& exchange) {
            const QString id = exchange.Path().section('/', -1);
            requests[id] << exchange.request.body;
            order << id;
            if (!held.contains(id))
                Answer(exchange);
        };
    }
    void Answer(FakeHttp::Exchange& exchange)
    {
        const auto answer = answers.find(exchange.Path().section('/', -1));
        answer == answers.end() ? exchange.Answer("no such thing", 404) : exchange.Answer(answer->second);
    }
    void AnswerHeld()
    {
        held.clear();
        for (const auto& exchange : http.exchanges)
            if (!exchange->reply.IsDone())
                Answer(*exchange);
        frames.Advance(0.1);
    }
    /// The bodies that a procedure was called with.
    const QList<QByteArray>& Requests(const QString& id) { return requests[id]; }

    QStringList order;

private:
    std::map<QString, QList<QByteArray>> requests;
};
