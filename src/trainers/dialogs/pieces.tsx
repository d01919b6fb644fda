/*
 * Draws the shared parts of the talk views from props alone, keeping no state. Back, action and
 * close handlers are passed straight to the buttons and the sheet, so the calling view decides
 * what follows. Optional parts are left out of the markup entirely when their prop is missing, and
 * scale values are brought into range before they are drawn.
 */
import type { ReactNode, RefObject } from "react";
import type { DialogScales } from "../../api/schemas/dialogs";
import type { ManipulationTactic } from "../../api/schemas/manipulation-tactic";
import { upperFirst } from "../../core/first-letter";
import { classNames } from "../../ui/class-names";
import { Chevron } from "../../ui/icons/Chevron";
import { BoundText } from "../../ui/kit/BoundText";
import { Button } from "../../ui/kit/Button";
import { FailureText } from "../../ui/kit/FailureText";
import { Sheet } from "../../ui/sheet/Sheet";
import { DIALOGS_COPY } from "./dialogs-copy";
import { DIALOG_SCALE_TITLES, scalePercent } from "./model/conversation";
import "./pieces.css";

/* What several views of the talks share. */

/** Each view shows a way back of its own where the host and the header have none. */
export interface DialogViewProps {
  /**
   * Adds the back button to the header. Without it onBack isn't reachable from the header, though
   * a view may still use it elsewhere.
   */
  showInlineBack: boolean;
  onBack: () => void;
}

interface DialogViewHeaderProps extends DialogViewProps {
  title: string;
  /**
   * A missing or empty eyebrow or lead leaves no paragraph behind.
   */
  eyebrow?: string;
  lead?: string;
  /** Lets the focus be moved to the title. */
  headingRef?: RefObject<HTMLHeadingElement | null>;
  /** Before the title: who it is about. */
  face?: ReactNode;
  /** Beside the lead. */
  note?: ReactNode;
  /** The title is the first thing to read, and large. */
  isHero?: boolean;
  /**
   * Placed last in the header, after the block with the title and the lead.
   */
  children?: ReactNode;
}

/**
 * The title gets tabIndex -1 only together with headingRef: a heading can't take focus from a
 * script without it, and -1 keeps it out of the Tab order.
 */
export function DialogViewHeader({
  title,
  eyebrow,
  lead,
  showInlineBack,
  onBack,
  headingRef,
  face,
  note,
  isHero,
  children,
}: DialogViewHeaderProps) {
  return (
    <header className={classNames("sv-talk-head", isHero && "sv-talk-head--hero")}>
      {showInlineBack && (
        <button
          type="button"
          className="sv-talk-head__back"
          aria-label={DIALOGS_COPY.home.back}
          onClick={onBack}
        >
          <Chevron to="left" />
        </button>
      )}
      {face}
      <div>
        {eyebrow && <p className="sv-eyebrow">{eyebrow}</p>}
        <h1
          ref={headingRef}
          tabIndex={headingRef ? -1 : undefined}
          className={isHero ? "sv-hero" : "sv-title"}
        >
          <BoundText text={title} />
        </h1>
        {lead && (
          <p className="sv-talk-head__lead">
            <BoundText text={lead} />
          </p>
        )}
        {note}
      </div>
      {children}
    </header>
  );
}

/** A character has no picture, but an initial. */
export const CharacterFace = ({ name, isLarge }: { name: string; isLarge?: boolean }) => (
  <span className={classNames("sv-talk-face", isLarge && "sv-talk-face--large")} aria-hidden="true">
    {upperFirst(name.trim()).charAt(0)}
  </span>
);

/**
 * A button needs both its label and its handler; with just one of the two it isn't drawn. The
 * notice has the status role, so screen readers can announce its text without the focus being
 * moved.
 */
interface DialogNoticeProps {
  text: string;
  actionLabel?: string;
  onAction?: () => void;
  secondaryLabel?: string;
  onSecondary?: () => void;
  /**
   * Changes the class and nothing else; the role and the buttons are the same for both tones.
   */
  tone?: "neutral" | "soft";
}

/** Says why there is nothing more here, and what to do about it. */
export const DialogNotice = ({
  text,
  actionLabel,
  onAction,
  secondaryLabel,
  onSecondary,
  tone = "neutral",
}: DialogNoticeProps) => (
  <div className={classNames("sv-talk-notice", tone === "soft" && "is-soft")} role="status">
    <p>
      <FailureText bound text={text} />
    </p>
    {actionLabel && onAction && (
      <Button full onClick={onAction}>
        {actionLabel}
      </Button>
    )}
    {secondaryLabel && onSecondary && (
      <Button full variant="ghost" onClick={onSecondary}>
        {secondaryLabel}
      </Button>
    )}
  </div>
);

/**
 * Sets the order of the bars. Each name is also the key of the value and of the title, and the
 * ending of the row's class, so a new scale needs all of them.
 */
const SCALES = ["tension", "trust"] as const;

export const DialogScalesBar = ({ scales }: { scales: DialogScales }) => (
  <dl className="sv-talk-scales">
    {SCALES.map((scale) => {
      // scalePercent keeps this between 0 and 100, so the bar can't outgrow its track: 140 becomes
      // 100 and scaleX(1), 42.5 becomes 43 and scaleX(0.43). The hidden text reads out the same
      // rounded number.
      const percent = scalePercent(scales[scale]);
      return (
        <div key={scale} className={`is-${scale}`}>
          <dt>{DIALOG_SCALE_TITLES[scale]}</dt>
          <dd>
            <i style={{ transform: `scaleX(${percent / 100})` }} />
            <span className="sv-sr-only">{percent} из 100</span>
          </dd>
        </div>
      );
    })}
  </dl>
);

/** Explains how the character's line works on people. */
export const HookCardSheet = ({
  card,
  onClose,
}: {
  /**
   * The example line may be empty or absent, and then no quote is shown.
   */
  card: ManipulationTactic;
  /**
   * The sheet is rendered open at all times, so the caller closes it by no longer rendering this
   * component.
   */
  onClose: () => void;
}) => (
  <Sheet open title={card.title} onClose={onClose}>
    <dl className="sv-hook-card">
      <dt>{DIALOGS_COPY.hook.why}</dt>
      <dd>{card.whyItWorks}</dd>
      <dt>{DIALOGS_COPY.hook.how}</dt>
      <dd>{card.howToAnswer}</dd>
    </dl>
    {card.exampleLine && (
      <blockquote className="sv-hook-card__line">«{card.exampleLine}»</blockquote>
    )}
  </Sheet>
);
