#pragma once

#include "foundation/popups/loading/ILoadingService.h"
#include "server/payments/FreshFacts.h"
#include "server/rpc/GameServerRpcCaller.h"

/// The player's turn to pay, from his tap until its outcome is dealt with. Nobody else pays meanwhile, so give it back
/// before you ask him anything in which he may buy or sell.
class PaymentTurn
{
public:
    PaymentTurn(PaymentTurn&&) = default;
    PaymentTurn& operator=(PaymentTurn&&) = default;

    /// Brings up to date what the payment can change, also after a refusal: that a balance is gone is news, too.
    Task<> RefreshAsync() const { return facts->RefreshAsync(payment->touched, payment->isTold); }
    /// The same without waiting, and without a word to the player.
    void Outdate() const { facts->Outdate(payment->touched); }
    /// For a payment that the game repeats by itself: the player hears nothing of a lost line.
    void KeepQuiet() const { payment->isTold = true; }

private:
    friend class PaidCalls;
    struct Payment
    {
        Facts touched;       // what it can change
        bool isTold = false; // The player knows that the line is lost. One tap is told once.
    };
    PaymentTurn(FreshFacts& facts, std::shared_ptr<Payment> payment) : facts(&facts), payment(std::move(payment)) {}

    FreshFacts* facts;
    std::shared_ptr<Payment> payment;
};

/// Every call that takes, gives or uses something up goes through here, so that a lost answer is no second payment.
/// Flows take the turn, the services' adapters ask.
///
///     const std::optional<PaymentTurn> turn = paid.TryBegin({Fact::Wallet, Fact::Shop});
///     if (!turn)
///         co_return; // Two taps are one.
///     const Result<> bought = co_await shop.BuyAsync(code, {});
///     co_await turn->RefreshAsync();
class PaidCalls
{
public:
    /// `loading` may be null.
    PaidCalls(FreshFacts& facts, INetworkErrorNotifier& networkErrors, ILoadingService* loading)
        : facts(facts), networkErrors(networkErrors), loading(loading)
    {
    }
    ~PaidCalls() { life.Cancel(); }
    /// Its tasks end with it.
    CancellationToken Life() const { return life.Token(); }

    /// Nothing while another payment is open. `touched` is what this one can change.
    std::optional<PaymentTurn> TryBegin(Facts touched);

    /// For who asks the player before he pays: what had no answer when he began to choose stays the same payment until
    /// this is gone. He does not see facts that come under the question.
    [[nodiscard]] std::shared_ptr<const void> BeginChoice();

    /// How long a call without an answer keeps its id: the same words are then the same payment.
    enum class Keeps
    {
        UntilFactsCome, // They show whether it was done, and the next wish is a new one.
        UntilAnswered,  // Its answer cannot be read off the facts, like the card that a pack held.
    };
    /// It runs until the game ends, whoever has left meanwhile.
    template <class T>
    Task<Result<T>> AskAsync(GameServerRpcCaller& caller, QString rpcId, Json request, QString logText = {},
                             Keeps keeps = Keeps::UntilFactsCome)
    {
        const QByteArray words = WriteJson(request);
        Call call{rpcId, words, {}, TouchedNow(), keeps};
        const std::optional<GameServerError> unsettled = co_await SettleOthersAsync(call);
        if (unsettled)
            co_return Result<T>::Fail(*unsettled);
        call.id = IdFor(call);
        const CancellationToken token = IsTold() ? CancellationToken().Quietly() : CancellationToken();
        const Result<T> reply =
            co_await caller.CallAsync<T>(rpcId, words, logText.isEmpty() ? rpcId : logText, token, call.id);
        Remember(call, reply.Error(), reply.IsSuccess());
        co_return reply;
    }

private:
    struct Call
    {
        QString rpcId;
        QByteArray words;
        QByteArray id;
        Facts touched;
        Keeps keeps;
        GameServerError error{};
        bool IsSameWish(const Call& other) const { return rpcId == other.rpcId && words == other.words; }
    };
    Facts TouchedNow() const;
    bool IsTold() const;
    void RememberTold();
    /// Another payment without an answer may have changed what this one is about. The error when nobody can tell.
    Task<std::optional<GameServerError>> SettleOthersAsync(Call call);
    void ForgetSettled();
    QByteArray IdFor(const Call& call);
    void Remember(Call call, const GameServerError& error, bool isSuccess);

    FreshFacts& facts;
    INetworkErrorNotifier& networkErrors;
    ILoadingService* loading;
    std::weak_ptr<PaymentTurn::Payment> open;
    std::weak_ptr<const void> choice;
    std::vector<Call> unanswered;
    CancellationSource life;
};
