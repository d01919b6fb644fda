/*
 * Finds an opponent: it loads the rules and the day's count, joins a search, polls its ticket and
 * hands the duel over through onStarted. The server's ticket drives everything, going from
 * "searching" to "ready" to "started" or "cancelled". Server calls of the running search go
 * through `act`, one at a time, while `prepare` wraps the slower wait for consent and microphone
 * so that polling can go on beside it. Since the ticket may change during any wait, conditions are
 * checked again afterwards. armedDuelId and handedDuelId record whose microphone it is, and so
 * whether it has to be released here.
 */
import type {
  BotLevel,
  DuelGame,
  DuelList,
  DuelRulesDocument,
  DuelView,
  MatchmakingTicket,
} from "../../../api/schemas/duels";
import { createStore } from "../../../core/store";
import { pause } from "../../../core/util/pause";

/** What the search screen shows. */
export interface MatchmakingState {
  /**
   * Null when there is no search, or when its duel has been played already.
   */
  ticket: MatchmakingTicket | null;
  rules: DuelRulesDocument | null;
  /** This person has accepted these rules. */
  accepted: boolean;
  /**
   * Set once the day's count and the current ticket are known. Until then accept and join do
   * nothing.
   */
  loaded: boolean;
  busy: boolean;
  error: string | null;
  usedToday: number;
  perDay: number;
  /** The server's clock as of the last ticket, in ms. */
  serverNow: number;
}

export interface MatchmakingServices {
  /** Whether what comes back still belongs on the screen. */
  current(): boolean;
  /** The same for the account alone, when the screen is gone already. */
  accountCurrent(): boolean;
  /**
   * Also called when no microphone was taken, for instance when a plain search is cancelled, so it
   * has to bear that.
   */
  releaseMicrophone(): void;
  onStarted(duel: DuelView): void;
  /** Consent and microphone. False: they don't play now. */
  preflight(game: DuelGame): Promise<boolean>;
  api: {
    current(): Promise<{ ticket: MatchmakingTicket | null }>;
    list(): Promise<DuelList>;
    rules(): Promise<DuelRulesDocument | null>;
    accepted(version: string): Promise<boolean>;
    accept(rules: DuelRulesDocument): Promise<boolean>;
    join(game: DuelGame, botLevel: BotLevel, clientRequestId: string): Promise<MatchmakingTicket>;
    resolve(ticketId: string): Promise<MatchmakingTicket>;
    cancel(ticketId: string): Promise<MatchmakingTicket>;
    confirm(ticketId: string, duelId: string): Promise<MatchmakingTicket>;
    start(ticketId: string): Promise<DuelView>;
    view(duelId: string): Promise<DuelView>;
  };
  newId(): string;
  clock?(): number;
}

const MATCHMAKING_FAILED = "Не удалось обновить дуэль. Попробуйте ещё раз.";

/**
 * The states in which polling and cancelling make sense. A started ticket isn't among them, but
 * join is still blocked by it.
 */
export const isActiveTicket = (ticket: MatchmakingTicket | null) =>
  ticket?.state === "searching" || ticket?.state === "ready";

/** A bot waits only so long. */
export const botHasLeft = (ticket: MatchmakingTicket | null, serverNow: number) =>
  ticket?.state === "ready" &&
  ticket.opponent.kind === "bot" &&
  serverNow >= Date.parse(ticket.readyDeadline);

/**
 * The search for an opponent, from the rules to the duel that it hands over. The microphone is taken
 * when somebody is ready, and goes along with the duel; in every other case it is given back here.
 */
export function createMatchmaking(services: MatchmakingServices) {
  const { api, clock = Date.now } = services;
  const state = createStore<MatchmakingState>({
    ticket: null,
    rules: null,
    accepted: false,
    loaded: false,
    busy: false,
    error: null,
    usedToday: 0,
    perDay: 3,
    serverNow: clock(),
  });

  let isDisposed = false;
  let isVisible = true;
  // Off until setEnabled says otherwise. Without it nobody can accept, join or get ready, while
  // cancelling and resuming still work.
  let isEnabled = false;
  // The two flags are separate on purpose. isActing covers a request, isPreparing the wait for a
  // person to allow the microphone, during which polls must still get through.
  let isActing = false;
  let isPreparing = false;
  /** The microphone was taken for this duel. */
  let armedDuelId: string | null = null;
  // The duel that onStarted has received. It prevents a second handover and marks the microphone
  // as no longer ours to release.
  let handedDuelId: string | null = null;
  /** A search that may have reached the server: it is asked for again under the same id. */
  let pendingRequestId: string | null = null;
  let heardAt = clock();

  // Live means that results may still be shown. Seen asks in addition that the app is in front,
  // which is needed to start or hand over a duel.
  const isLive = () => !isDisposed && services.current();
  const isSeen = () => isLive() && isVisible;
  const ticketNow = () => state.get().ticket;
  // The last time the server told, plus what has passed here since. If a ticket says 10:00:00
  // while the phone shows 10:10:00, then 20 seconds later this gives 10:00:20: the phone's error
  // cancels out.
  const serverNow = () => state.get().serverNow + clock() - heardAt;

  function show(change: Partial<MatchmakingState>) {
    if (isLive()) state.set({ ...state.get(), ...change });
  }

  function showTicket(ticket: MatchmakingTicket | null) {
    // Without a ticket there is no new server time, so the clock is left as it was.
    if (!ticket) return show({ ticket });
    heardAt = clock();
    show({ ticket, serverNow: Date.parse(ticket.serverNow) });
  }

  function isHandedOver() {
    const ticket = ticketNow();
    // A started ticket isn't enough: it must be the very duel that was handed over, or nobody else
    // looks after the microphone.
    return ticket?.state === "started" && ticket.duelId === handedDuelId;
  }

  function releaseUnlessHandedOver() {
    if (!isHandedOver()) services.releaseMicrophone();
  }

  /** One thing at a time: a press meanwhile is dropped, and a poll comes again. */
  async function act(work: () => Promise<void>): Promise<void> {
    if (isActing || !isLive()) return;
    isActing = true;
    if (state.get().error) show({ error: null });
    try {
      await work();
    } catch {
      show({ error: MATCHMAKING_FAILED });
    } finally {
      isActing = false;
    }
  }

  // For what a person has asked for. Polls use act directly, so the screen doesn't turn busy with
  // each of them.
  const actBusy = (work: () => Promise<void>) =>
    act(async () => {
      show({ busy: true });
      try {
        await work();
      } finally {
        show({ busy: false });
      }
    });

  const load = () =>
    actBusy(async () => {
      const [list, { ticket }] = await Promise.all([api.list(), api.current()]);
      // The ticket stays "started" after the round has been played, so the duel itself is asked.
      // Otherwise a finished round would block every new search.
      const isStillOpen = ticket?.state !== "started" || (await isToBePlayed(ticket.duelId));
      if (!isStillOpen) armedDuelId = null;
      // Shown before the rules are asked for: if that request fails, the count and the ticket are
      // there already.
      show({ usedToday: list.usedToday, perDay: list.perDay, loaded: true });
      showTicket(isStillOpen ? ticket : null);

      const rules = await api.rules();
      show({ rules, accepted: rules !== null && (await api.accepted(rules.version)) });
    });

  async function isToBePlayed(duelId: string) {
    const { status, attempt } = await api.view(duelId);
    return status === "open" && !attempt?.submitted;
  }

  async function poll(): Promise<void> {
    const ticket = ticketNow();
    // Nothing is asked while the app is hidden, the search is over or the bot has left.
    if (!ticket || !isSeen() || !isActiveTicket(ticket) || botHasLeft(ticket, serverNow())) return;
    await act(async () => {
      // A disabled search only looks up the current ticket and doesn't ask to resolve it.
      const next = isEnabled ? await api.resolve(ticket.id) : (await api.current()).ticket;
      if (!next) return;
      showTicket(next);
      // The microphone was taken for one duel. If the new ticket is searching again, names another
      // duel or lacks this side's confirmation, it has to go.
      if (armedDuelId && !isMeantFor(next, armedDuelId)) {
        armedDuelId = null;
        services.releaseMicrophone();
      }
      // Without an armed microphone a started duel isn't opened by itself; it waits for resume.
      if (next.state === "started" && next.duelId === armedDuelId) await handOver(next.duelId);
    });
  }

  const isMeantFor = (ticket: MatchmakingTicket, duelId: string) =>
    (ticket.state === "started" || (ticket.state === "ready" && ticket.ownConfirmed)) &&
    ticket.duelId === duelId;

  async function handOver(duelId: string): Promise<void> {
    if (!isSeen() || handedDuelId === duelId) return;
    const duel = await api.view(duelId);
    const ticket = ticketNow();
    // Checked a second time, because the person may have left or the ticket changed while the duel
    // was loading.
    if (!isSeen() || ticket?.state !== "started" || ticket.duelId !== duelId) return;
    // Set before onStarted, so that a dispose which follows from it leaves the microphone to the
    // duel.
    handedDuelId = duelId;
    services.onStarted(duel);
  }

  async function accept(): Promise<void> {
    const { loaded, rules } = state.get();
    if (!isSeen() || !isEnabled || !loaded || !rules) return;
    await actBusy(async () => show({ accepted: await api.accept(rules) }));
  }

  async function join(game: DuelGame, botLevel: BotLevel): Promise<void> {
    const { loaded, rules, accepted, usedToday, perDay, ticket } = state.get();
    const mayLook = isSeen() && isEnabled && loaded && accepted && usedToday < perDay;
    // A started duel blocks a new search as an active one does: it has to be played first.
    if (!mayLook || !rules || isActiveTicket(ticket) || ticket?.state === "started") return;
    await actBusy(async () => {
      // They may have taken it back on another device.
      if (!(await api.accepted(rules.version)) || !isSeen()) return show({ accepted: false });
      // Made only if no earlier request is pending. A failed join skips the line that clears it,
      // so the next try carries the same id.
      pendingRequestId ??= services.newId();
      const found = await api.join(game, botLevel, pendingRequestId);
      pendingRequestId = null;
      showTicket(found);
      // Whoever left during the request had no ticket yet that setVisible could cancel.
      // cancelTicket is called directly, since cancel would wait for the very act it runs in.
      if (!isSeen()) await cancelTicket(found.id);
    });
  }

  /** What a press on "ready" and on "go on" have in common. */
  async function prepare(work: () => Promise<void>): Promise<void> {
    if (isPreparing) return;
    isPreparing = true;
    show({ busy: true, error: null });
    try {
      await work();
    } catch {
      show({ error: MATCHMAKING_FAILED });
    } finally {
      isPreparing = false;
      show({ busy: false });
    }
  }

  async function ready(): Promise<void> {
    const ticket = ticketNow();
    if (!isSeen() || !isEnabled || ticket?.state !== "ready" || ticket.ownConfirmed) return;
    if (botHasLeft(ticket, serverNow())) return;
    const { id, duelId, game, opponent } = ticket;

    function isStillWanted() {
      const now = ticketNow();
      // The id alone won't do: one search can offer another duel while the permission is being
      // asked for.
      const isSame = now?.state === "ready" && now.id === id && now.duelId === duelId;
      return isSame && isSeen() && isEnabled && !botHasLeft(now, serverNow());
    }

    await prepare(async () => {
      if ((await services.preflight(game)) && isStillWanted()) {
        await actWhenFree(async () => {
          // Asked again, because waiting for a poll to finish may have brought a new ticket.
          if (!isStillWanted()) return;
          // Set before the request. If its answer is lost, the microphone stays, and the next poll
          // decides whether the duel still stands.
          armedDuelId = duelId;
          if (opponent.kind === "bot") await startBot(id, duelId);
          else {
            const answer = await api.confirm(id, duelId);
            showTicket(answer);
            // The other side may have confirmed first; then this answer has started the duel and
            // no poll is needed.
            if (answer.state === "started") await handOver(answer.duelId);
          }
        });
      }
    });
    // Not armed means that the permission was refused or the offer had gone by then.
    if (!armedDuelId) releaseUnlessHandedOver();
  }

  /** A poll that is under way must not swallow the press. */
  async function actWhenFree(work: () => Promise<void>) {
    // Ends as well when the search is no longer live, and act then refuses the work. No wait lies
    // between the last check and act, so two waiting presses can't both get in.
    while (isActing && isLive()) await pause(50);
    await act(work);
  }

  async function startBot(ticketId: string, duelId: string) {
    const duel = await api.start(ticketId);
    const ticket = ticketNow();
    if (!isSeen() || ticket?.state !== "ready") return;
    // `start` returns a duel and no ticket, so the started ticket is built here from the ready
    // one, without the fields that only a ready ticket has. The reckoned server time goes in, so
    // the clock runs on unchanged.
    const { ownConfirmed: _, peerConfirmed: __, readyDeadline: ___, ...found } = ticket;
    showTicket({ ...found, state: "started", serverNow: new Date(serverNow()).toISOString() });
    handedDuelId = duelId;
    services.onStarted(duel);
  }

  async function cancelTicket(ticketId: string) {
    const answer = await api.cancel(ticketId);
    showTicket(answer);
    // The duel began before the cancel arrived. It is shown as started and can be taken up with
    // resume.
    if (answer.state === "started") return;
    armedDuelId = null;
    services.releaseMicrophone();
  }

  async function cancel(): Promise<void> {
    const ticket = ticketNow();
    if (!ticket || !isActiveTicket(ticket)) return;
    await actWhenFree(() => cancelTicket(ticket.id));
  }

  async function resume(): Promise<void> {
    const ticket = ticketNow();
    if (!isSeen() || ticket?.state !== "started") return;
    const { duelId, game } = ticket;
    await prepare(async () => {
      const mayPlay = await services.preflight(game);
      const now = ticketNow();
      if (!mayPlay || now?.state !== "started" || now.duelId !== duelId) return;
      // The same duel may have been handed over before, and handOver would then return at once.
      handedDuelId = null;
      await handOver(duelId);
    });
    releaseUnlessHandedOver();
  }

  /** Whoever leaves the app has stopped looking. */
  function setVisible(value: boolean): void {
    isVisible = value;
    if (value) return;
    void cancel();
    // Doesn't wait for the cancel: the microphone goes off immediately, unless a duel is being
    // played with it.
    releaseUnlessHandedOver();
  }

  function dispose(): void {
    if (isDisposed) return;
    const ticket = ticketNow();
    if (!isHandedOver()) {
      // Calls the API directly, because the screen may be gone already and act would refuse. If
      // the account has changed, no cancel is sent in its name. A failure is dropped, as nobody is
      // left to see it.
      if (ticket && isActiveTicket(ticket) && services.accountCurrent()) {
        api.cancel(ticket.id).catch(() => {});
      }
      services.releaseMicrophone();
    }
    isDisposed = true;
  }

  return {
    state,
    load,
    poll,
    accept,
    join,
    ready,
    cancel,
    resume,
    setVisible,
    dispose,
    // Switching off doesn't cancel a running search; its polls go on in the reading form.
    setEnabled(value: boolean) {
      isEnabled = value;
    },
  };
}

export type Matchmaking = ReturnType<typeof createMatchmaking>;
