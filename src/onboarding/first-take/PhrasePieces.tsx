/*
 * Holds the markup that the record screens have in common: the task block, an empty mark drawn by
 * its styles, and the links for leaving without speaking. The pieces keep no state: texts and
 * handlers come in as props, and `SpeakLinks` takes three of its props from `SpeakScreenProps`, so
 * a change to that type reaches it.
 */
import type { ReactNode } from "react";
import { FIRST_RUN_PHRASE_MAX_SEC } from "../../api/trainers/trainer-constants";
import { classNames } from "../../ui/class-names";
import { BoundText } from "../../ui/kit/BoundText";
import { RunLink } from "../shared/RunLink";
import { LATER_LABEL } from "../shared/run-platform";
import type { SpeakScreenProps } from "./record-status";
import "../../ui/patterns/Notice.css";
import "./PhrasePieces.css";

/* What the record screens share. Their `TakeFrame` gets the class `sv-phrase`. */

interface PhraseTaskProps {
  task: string;
  /** A picture beside the task. */
  art?: string;
  /** An example under it. */
  children?: ReactNode;
}

/**
 * The picture is decorative, so its `alt` is empty. An empty `art` string counts as none: both the
 * image and `has-art` are left out.
 */
export function PhraseTask({ task, art, children }: PhraseTaskProps) {
  return (
    <section className={classNames("sv-phrase__task", art && "has-art")} aria-label="Задание">
      {art && <img src={art} alt="" width={72} height={72} />}
      <p className="sv-eyebrow">{FIRST_RUN_PHRASE_MAX_SEC} секунд</p>
      <h2>
        <BoundText text={task} />
      </h2>
      {children && <p className="sv-phrase__example">{children}</p>}
    </section>
  );
}

export const StopMark = () => <i className="sv-phrase__stop" />;

/**
 * While `starting` is true, the later link gets false in place of its handler; the skip link keeps
 * its own.
 */
type SpeakLinksProps = Pick<SpeakScreenProps, "starting" | "onSkip" | "onLater"> & {
  isQuiet?: boolean;
};

/** The ways on for somebody who won't speak now. */
export const SpeakLinks = ({ starting, onSkip, onLater, isQuiet }: SpeakLinksProps) => (
  <div className={classNames("sv-run-links sv-phrase__links", isQuiet && "is-quiet")}>
    <RunLink label="Сейчас не могу говорить" onClick={onSkip} />
    <RunLink label={LATER_LABEL} onClick={!starting && onLater} />
  </div>
);
