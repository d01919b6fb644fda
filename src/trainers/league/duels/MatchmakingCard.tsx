/*
 * Draws the matchmaking panel of a duel from the current ticket and the server's clock, which come
 * in as props. A ticket that is active or started gets the stage card with its status and buttons;
 * otherwise the idle view offers the rules or the choice of bot level. The button that accepts the
 * rules or starts a search is built apart from the card by searchAction, and both decide with
 * isIdle, so the two never disagree about whether a search is on. Taps leave through the search
 * object or the callbacks, and the result comes back as new props.
 */
import { type ReactNode, useId } from "react";
import {
  type BotLevel,
  DUEL_SEARCH_SEC,
  type DuelOpponent,
  type MatchmakingTicket,
} from "../../../api/schemas/duels";
import { clamp } from "../../../core/util/clamp";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Card } from "../../../ui/kit/Card";
import { Choice, Choices } from "../../../ui/kit/Choices";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import { RingArc } from "../../../ui/kit/RingArc";
import { BOT_LABELS, botStepsInLine } from "./duel-copy";
import { botHasLeft, isActiveTicket, type Matchmaking, type MatchmakingState } from "./matchmaking";
import "../../../ui/patterns/Stage.css";

const COPY = {
  title: "Найти соперника",
  // Expects the whole, non-negative seconds that secondsUntil gives.
  searching: (seconds: number) => `Ищем участника · ${seconds} с`,
  cancel: "Отменить",
  resume: "Продолжить дуэль",
  waits: (seconds: number) => `На подтверждение: ${seconds} с. Поиск не начинается заново.`,
  confirmed: "Готовность подтверждена",
  ready: "Я готов",
  startBot: "Начать раунд",
  botLeft: "Время ожидания истекло. Отмените этот поиск, чтобы начать новый.",
  botReady: "Бот готов.",
  youReady: "Вы готовы. Ждём подтверждения соперника.",
  peerReady: "Соперник подтвердил готовность. Подтвердите свою.",
  bothReady: "Подтвердите готовность. Игра начнётся, когда готовы оба.",
  over: "Поиск завершён.",
  how: `Сначала ищем участника — до ${DUEL_SEARCH_SEC} секунд. Если он не найдётся, сыграете с ботом выбранной сложности.`,
  levels: "Сложность бота",
  acceptRules: "Принимаю правила дуэлей",
  accept: "Принять правила",
  noRules: "Правила пока недоступны. Попробуйте позже.",
  refresh: "Обновить",
};

interface SearchProps {
  state: MatchmakingState;
  search: Matchmaking;
  /** By the server's clock, in ms. */
  now: number;
  /**
   * Holds back the button of searchAction in both its roles, accepting the rules as well as
   * searching.
   */
  maySearch: boolean;
  /**
   * Concerns the confirming button of a ready ticket only; resuming and cancelling do not look at
   * it.
   */
  mayStart: boolean;
}

/**
 * Rounds up, so the count reaches 0 only when the moment has come: 30 400 ms left shows 31, 200 ms
 * left shows 1. A moment already past stays at 0 and never goes negative.
 */
const secondsUntil = (moment: string, now: number) =>
  Math.max(0, Math.ceil((Date.parse(moment) - now) / 1000));

const nameOf = (opponent: DuelOpponent) =>
  opponent.kind === "bot" ? BOT_LABELS[opponent.level] : opponent.nickname;

/**
 * A started ticket is no longer active, yet it is not idle either, because its duel can still be
 * resumed. No ticket and a ticket that ended in some other way both count as idle.
 */
const isIdle = ({ ticket }: MatchmakingState) =>
  !isActiveTicket(ticket) && ticket?.state !== "started";

/** The one big button, pinned under the page while nobody is looked for: first the rules, then the search. */
export function searchAction({
  state,
  search,
  maySearch,
  isTicked,
  onSearch,
}: SearchProps & { isTicked: boolean; onSearch: () => void }): ReactNode {
  const { rules, accepted } = state;
  // Without a rules document there is no button, even if accepted is set, since the idle view then
  // has nothing to search with.
  if (!isIdle(state) || !rules) return null;
  // One button plays two parts. Until the rules are accepted it needs the tick and calls accept;
  // afterwards the tick no longer counts and it calls onSearch.
  return (
    <Button
      size="lg"
      full
      loading={state.busy || !state.loaded}
      disabled={!maySearch || !(accepted || isTicked)}
      onClick={accepted ? onSearch : () => void search.accept()}
    >
      {accepted ? COPY.title : COPY.accept}
    </Button>
  );
}

interface MatchmakingCardProps extends SearchProps {
  level: BotLevel;
  levels: readonly BotLevel[];
  onLevel: (level: BotLevel) => void;
  /** The rules are ticked, and not accepted yet. */
  isTicked: boolean;
  /**
   * Gets the new value of the tick, not the event.
   */
  onTick: (isTicked: boolean) => void;
}

/** How the search stands. */
export function MatchmakingCard(props: MatchmakingCardProps) {
  const { state, search, now } = props;
  const { ticket, error } = state;
  // Counts the time before the first load as busy too, so no action runs on a state that is not
  // known yet. The refresh button below looks at state.busy alone and can be pressed while loaded
  // is still false.
  const isBusy = state.busy || !state.loaded;
  // An error is added under the current view and does not replace it, so a running search stays
  // visible and can still be cancelled.
  return (
    <>
      {ticket && !isIdle(state) ? (
        <Card tone="raised" className="sv-seek">
          <SeekStage ticket={ticket} now={now} />
          <div className="sv-seek__words">
            {ticket.state === "searching" && (
              <>
                <p role="status">{COPY.searching(secondsUntil(ticket.deadline, now))}</p>
                <p>
                  <BoundText text={botStepsInLine(ticket.botLevel)} />
                </p>
              </>
            )}
            {ticket.state === "ready" && <Ready {...props} ticket={ticket} isBusy={isBusy} />}
            {ticket.state === "started" && (
              <>
                <h3>{nameOf(ticket.opponent)}</h3>
                <Button size="lg" full loading={isBusy} onClick={() => void search.resume()}>
                  {COPY.resume}
                </Button>
              </>
            )}
            {isActiveTicket(ticket) && (
              <Button
                variant="secondary"
                full
                disabled={isBusy}
                onClick={() => void search.cancel()}
              >
                {COPY.cancel}
              </Button>
            )}
          </div>
        </Card>
      ) : (
        <Idle {...props} />
      )}
      {error && (
        <>
          <ErrorNotice text={error} />
          <Button variant="secondary" full disabled={state.busy} onClick={() => void search.load()}>
            {COPY.refresh}
          </Button>
        </>
      )}
    </>
  );
}

/** Two places on one stage. The other one is empty until somebody comes; its ring counts down. */
function SeekStage({ ticket, now }: { ticket: MatchmakingTicket; now: number }) {
  const isEmpty = ticket.state === "searching";
  // The part of the search time that is left: 1 at the start, 0.5 halfway, below 0 once the
  // deadline has passed. The clamp in the next step keeps the ring between empty and full, and a
  // place that is taken has a full ring.
  const left = (Date.parse(ticket.deadline) - now) / (DUEL_SEARCH_SEC * 1000);
  const share = isEmpty ? clamp(left, 0, 1) : 1;
  return (
    <div className="sv-stage">
      <h2>{COPY.title}</h2>
      <img src="/trainers/reel/mascot-ready.webp" alt="" />
      <span className={isEmpty ? "sv-ring is-empty" : "sv-ring"}>
        <RingArc size={130} radius={60} width={6} share={share} />
        <img src="/trainers/reel/mascot-ready.webp" alt="" />
      </span>
    </div>
  );
}

interface ReadyProps extends MatchmakingCardProps {
  /**
   * Narrowed to the ready state, so the opponent and both confirmations can be read without
   * further checks.
   */
  ticket: Extract<MatchmakingTicket, { state: "ready" }>;
  isBusy: boolean;
}

function Ready({ ticket, now, search, mayStart, isBusy }: ReadyProps) {
  const { opponent, ownConfirmed, peerConfirmed, readyDeadline } = ticket;
  const isBot = opponent.kind === "bot";
  const isLate = botHasLeft(ticket, now);
  // The order decides what is said. Being late outranks all else, a bot needs no talk of
  // confirmations, and the player's own confirmation comes before the peer's: if both are set, the
  // text is still youReady.
  const status = isLate
    ? COPY.botLeft
    : isBot
      ? COPY.botReady
      : ownConfirmed
        ? COPY.youReady
        : peerConfirmed
          ? COPY.peerReady
          : COPY.bothReady;
  // Shown until the player has confirmed. After that the button stays disabled with the confirmed
  // text, so a second confirmation cannot be sent from here.
  const label = isBot ? COPY.startBot : COPY.ready;
  return (
    <>
      <h3>{nameOf(opponent)}</h3>
      <p role="status">
        <BoundText text={status} />
      </p>
      {!isBot && (
        <p>
          <BoundText text={COPY.waits(secondsUntil(readyDeadline, now))} />
        </p>
      )}
      <Button
        size="lg"
        full
        loading={isBusy}
        disabled={!mayStart || ownConfirmed || isLate}
        onClick={() => void search.ready()}
      >
        {ownConfirmed ? COPY.confirmed : label}
      </Button>
    </>
  );
}

function Idle({ state, level, levels, onLevel, isTicked, onTick }: MatchmakingCardProps) {
  // Ties the radio buttons into one group whose name is unique on the page, so another group
  // elsewhere cannot clear the choice.
  const name = useId();
  const { ticket, rules, accepted, loaded } = state;
  // The card shows this view only when nothing is running, so a ticket that is still here must be
  // one that has ended.
  const ended = ticket && <p role="status">{COPY.over}</p>;
  if (rules && accepted) {
    return (
      <section className="sv-duel-search">
        <h2 className="sv-heading">{COPY.title}</h2>
        {ended}
        <p>
          <BoundText text={COPY.how} />
        </p>
        <Choices legend={COPY.levels}>
          {levels.map((one) => (
            <Choice
              key={one}
              type="radio"
              name={name}
              label={BOT_LABELS[one]}
              checked={one === level}
              onChange={() => onLevel(one)}
            />
          ))}
        </Choices>
      </section>
    );
  }
  // Reached when the rules are missing or not accepted. The notice about missing rules waits until
  // loading is done, or it would flash up at each start.
  return (
    <section className="sv-duel-search">
      <h2 className="sv-heading">{COPY.title}</h2>
      {rules && <Rules {...{ rules, isTicked, onTick }} />}
      {!rules && loaded && !state.busy && <p>{COPY.noRules}</p>}
    </section>
  );
}

function Rules({
  rules,
  isTicked,
  onTick,
}: Pick<MatchmakingCardProps, "isTicked" | "onTick"> & {
  rules: NonNullable<MatchmakingState["rules"]>;
}) {
  // The text of a paragraph serves as its key, which relies on the paragraphs being distinct.
  // Ticking the box sends nothing; it only unlocks the button of searchAction.
  return (
    <>
      <Card className="sv-duel-terms">
        <h3>{rules.title}</h3>
        {rules.paragraphs.map((paragraph) => (
          <p key={paragraph}>
            <BoundText text={paragraph} />
          </p>
        ))}
      </Card>
      <div className="sv-rows">
        <Choice
          type="checkbox"
          label={COPY.acceptRules}
          checked={isTicked}
          onChange={() => onTick(!isTicked)}
        />
      </div>
    </>
  );
}
