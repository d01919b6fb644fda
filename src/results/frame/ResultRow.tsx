/*
 * Draws the rows of a result list: one kind opens in place, one runs an action and one holds its
 * own buttons. The opening kind rests on `Disclosure`, which keeps a stage of closed, open or
 * closing and starts the matching animation. A ref to the icon lets a press or an opening replay
 * its motion.
 */
import {
  type ReactNode,
  useEffect,
  useEffectEvent,
  useId,
  useLayoutEffect,
  useRef,
  useState,
} from "react";
import { flushSync } from "react-dom";
import { hapticImpact, hapticSelection } from "../../core/bridge/haptics";
import { motionAllowed } from "../../core/device/motion";
import { replayBrandIcon } from "../../ui/brand/BrandIcon";
import { Chevron } from "../../ui/icons/Chevron";
import { BoundText } from "../../ui/kit/BoundText";
import {
  type ActionRowSpec,
  type ExpandableRowSpec,
  type InlineRowSpec,
  RESULT_SLOT_ICONS,
  type ResultRowSlot,
} from "./props";
import { ResultRowIcon } from "./ResultRowIcon";
import { animateRowClose, animateRowOpen, FOLLOWER, type StopMotion } from "./row-motion";
import "../../ui/kit/Row.css";
import "./ResultRow.css";

interface InList {
  /** The row's place in the list, from 0. */
  place: number;
}

/**
 * The row's own icon comes first, then the one for its slot. A slot the table does not know falls
 * back to "details", so a row is never left without an icon name.
 */
const iconOf = ({ icon, slot }: Pick<ExpandableRowSpec, "icon" | "slot">) =>
  icon ?? RESULT_SLOT_ICONS[slot as Exclude<ResultRowSlot, "level">] ?? "details";

/** Opens in place. */
export function ResultRow({ row, place }: { row: ExpandableRowSpec } & InList) {
  const icon = useRef<HTMLSpanElement>(null);
  return (
    <Disclosure
      id={row.id ?? row.slot}
      icon={<ResultRowIcon ref={icon} name={iconOf(row)} place={place} />}
      title={row.title}
      summary={row.summary}
      onOpen={() => replayBrandIcon(icon.current)}
    >
      {row.body}
    </Disclosure>
  );
}

export function ResultActionRow({ row, place }: { row: ActionRowSpec } & InList) {
  const icon = useRef<HTMLSpanElement>(null);

  function press() {
    hapticImpact("light");
    replayBrandIcon(icon.current);
    row.onAction();
  }
  return (
    <section className="sv-result-row" data-result-row={row.id ?? row.slot} {...FOLLOWER}>
      <button
        type="button"
        className="sv-row sv-row-tappable"
        aria-pressed={row.pressed}
        disabled={row.disabled}
        onClick={press}
      >
        <ResultRowIcon ref={icon} name={iconOf(row)} place={place} isLit={row.pressed} />
        <RowText title={row.title} summary={row.summary} />
        <span className="sv-row-trailing">
          <Chevron />
        </span>
      </button>
    </section>
  );
}

export function ResultInlineRow({ row, place }: { row: InlineRowSpec } & InList) {
  const icon = useRef<HTMLSpanElement>(null);
  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: the buttons inside are what is pressed
    <section
      className="sv-result-row"
      data-result-row={row.id ?? row.slot}
      aria-label={row.title}
      {...FOLLOWER}
      onClick={({ target }) => {
        // Clicks bubble up from the row's content; the icon moves only when the click landed in a
        // button, not on the text or the gaps around it.
        if ((target as Element).closest("button")) replayBrandIcon(icon.current);
      }}
    >
      <div className="sv-row">
        <ResultRowIcon ref={icon} name={iconOf(row)} place={place} />
        <div className="sv-result-row__inline">{row.inline}</div>
      </div>
    </section>
  );
}

interface DisclosureProps {
  id: string;
  icon: ReactNode;
  title: string;
  summary?: string | null;
  onOpen?: () => void;
  /** Its content has yet to say whether there is anything to show. */
  isHidden?: boolean;
  /** Once, unless somebody has pressed it before. */
  opensItself?: boolean;
  children: ReactNode;
}

/**
 * While "closing", the body is still displayed so that it can be animated; it gets hidden at
 * "closed".
 */
type Stage = "closed" | "open" | "closing";

export function Disclosure({
  id,
  icon,
  title,
  summary,
  onOpen,
  isHidden = false,
  opensItself = false,
  children,
}: DisclosureProps) {
  const [stage, setStage] = useState<Stage>("closed");
  // Set by a press or by the automatic opening, so a row somebody has already closed does not open
  // by itself later.
  const wasUsed = useRef(false);
  const row = useRef<HTMLElement>(null);
  const body = useRef<HTMLElement>(null);
  // Starts as an empty function, so it can be called without a check before any animation has run.
  const stopMotion = useRef<StopMotion>(() => {});
  const bodyId = useId();

  function press() {
    hapticSelection();
    wasUsed.current = true;
    // Stops the running motion before the next stage is chosen. Otherwise a closing that is still
    // under way could go on to its end and shut a row that was just pressed open again.
    stopMotion.current();
    // A press during "closing" counts as a wish to open, not to close. Without motion, or without
    // the elements to move, an open row goes straight to "closed".
    if (stage !== "open") setStage("open");
    else if (!motionAllowed() || !row.current || !body.current) setStage("closed");
    else {
      setStage("closing");
      // `flushSync` renders the hidden body before the callback returns, so no frame can show it
      // at full height between the end of the animation and a later render.
      stopMotion.current = animateRowClose(row.current, body.current, () =>
        flushSync(() => setStage("closed")),
      );
    }
  }

  // `opensItself` may turn true well after mounting, as when the level reports a celebration, so
  // this waits on the value and not on the first render.
  useEffect(() => {
    if (!opensItself || wasUsed.current) return;
    wasUsed.current = true;
    setStage("open");
  }, [opensItself]);

  // True for "closing" too. Going from "closing" back to "open" therefore leaves it unchanged, and
  // the effect below neither replays the opening nor calls `onOpen` again.
  const isShown = stage !== "closed";
  // Reads the latest `onOpen` without making it a dependency; a new callback on a render would
  // otherwise restart the opening animation.
  const tellOpen = useEffectEvent(() => onOpen?.());
  // A layout effect, so the animation starts before the opened body is painted. Where motion is
  // not allowed it returns early, and `onOpen` is not called either.
  useLayoutEffect(() => {
    if (!isShown || !row.current || !body.current || !motionAllowed()) return undefined;
    stopMotion.current = animateRowOpen(row.current, body.current);
    tellOpen();
    // Reads the ref at cleanup time, so it stops whichever motion came last, the opening or the
    // closing.
    return () => stopMotion.current();
  }, [isShown]);

  return (
    <section
      ref={row}
      className={`sv-result-row is-${stage}`}
      data-result-row={id}
      hidden={isHidden}
      {...FOLLOWER}
    >
      <button
        type="button"
        className="sv-row sv-row-tappable"
        aria-expanded={isShown}
        aria-controls={bodyId}
        onClick={press}
      >
        {icon}
        <RowText title={title} summary={summary} />
        <span className="sv-row-trailing">
          <Chevron to="down" />
        </span>
      </button>
      <section
        ref={body}
        id={bodyId}
        className="sv-result-row__body"
        aria-label={title}
        hidden={!isShown}
      >
        {children}
      </section>
    </section>
  );
}

const RowText = ({ title, summary }: { title: string; summary?: string | null }) => (
  <span className="sv-row-text">
    <b>
      <BoundText text={title} />
    </b>
    {summary && (
      <small>
        <BoundText text={summary} />
      </small>
    )}
  </span>
);
