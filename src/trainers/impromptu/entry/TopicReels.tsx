/*
 * Draws two reels side by side, the sphere and the topic, each as a target cell between its
 * neighbours. The sphere reel is also a button that opens the picker. The topic reel shows the
 * moving wheel, the drawn topic or question marks, depending on the screen model. Neighbours are
 * worked out from the full lists, so the reels look continuous without moving.
 */
import type { CSSProperties } from "react";
import { classNames } from "../../../ui/class-names";
import type { ImpromptuScreenModel } from "../screen/use-screen";
import { stripLeadingEmoji, topicsOf } from "../topics";
import { TopicWheel } from "./TopicWheel";
import "../../../ui/patterns/Reels.css";
import "../../framework/entry/classic/ClassicReels.css";
import "./TopicReels.css";

/** What stands around an item in a list that begins anew at its end. */
function neighboursOf(items: readonly string[], item: string): [before: string, after: string] {
  // In a list of a, b, c the item a has position 0: at(-1) gives c before it and index 1 gives b
  // after it. For c, (2 + 1) % 3 is 0, so a follows.
  const position = items.indexOf(item);
  // An unknown item has position -1, which would otherwise pick unrelated entries. A single item
  // would be its own neighbour, so its cells stay empty.
  if (items.length < 2 || position < 0) return ["", ""];
  return [items.at(position - 1) ?? "", items[(position + 1) % items.length] ?? ""];
}

/** The sphere and the topic in the shared entry without its lever. */
export function TopicReels({
  screen,
  onPickSphere,
}: {
  screen: ImpromptuScreenModel;
  onPickSphere: () => void;
}) {
  const { session, isSpinning, isHeldUp, isWheelShown, sphereLabel } = screen;
  const { state, trainerUi, categories, challenge, spin } = session;
  const { topic, prefs } = state;
  const hasSpheres = trainerUi.categories;
  // indexOf compares whole strings, so these labels must be cleaned the same way as sphereLabel.
  // If they differ, the sphere still shows, but without neighbours.
  const spheres = categories.map(({ label }) => stripLeadingEmoji(label));
  const titles = topicsOf(prefs.mode, prefs.categoryId).map(({ title }) => title);
  // Counts only at rest: while spinning, is-spinning replaces it even if a topic is there.
  const stage = topic ? "is-landed" : "is-waiting";

  return (
    <div
      className={`sv-reels-body sv-classic-reels sv-topic-reels ${isSpinning ? "is-spinning" : stage}`}
      style={{ "--cols": "1fr 1.32fr", "--cell": "52px" } as CSSProperties}
    >
      <div className="sv-reels-labels" aria-hidden="true">
        <span>{hasSpheres && "О чём"}</span>
        <span>Тема</span>
      </div>
      <div className="sv-reels-windows">
        <button
          type="button"
          className="sv-reel"
          aria-label="Выбрать самому: о чём"
          disabled={!hasSpheres || isHeldUp || challenge !== null}
          onClick={onPickSphere}
        >
          {hasSpheres && (
            <Cells title={sphereLabel} neighbours={neighboursOf(spheres, sphereLabel)} />
          )}
        </button>
        <div className="sv-reel">
          {isWheelShown ? (
            <TopicWheel spin={spin} />
          ) : topic ? (
            <Cells title={topic.title} neighbours={neighboursOf(titles, topic.title)} />
          ) : (
            <Cells title="?" neighbours={["?", "?"]} />
          )}
        </div>
        <span className="sv-classic-reels__line" data-reel-line />
      </div>
    </div>
  );
}

/**
 * Only the middle cell is exposed to assistive technology; the neighbours are decoration and get
 * aria-hidden.
 */
const Cells = ({
  title,
  neighbours: [before, after],
}: {
  title: string;
  neighbours: [string, string];
}) => (
  <span>
    <Cell title={before} />
    <Cell title={title} isTarget />
    <Cell title={after} />
  </span>
);

/**
 * The longest length still set in the usual size: 22 characters pass, 23 get is-long.
 */
const LONG_TITLE = 22;

function Cell({ title, isTarget = false }: { title: string; isTarget?: boolean }) {
  const classes = classNames(
    "sv-classic-reels__cell",
    isTarget && "is-target",
    title.length > LONG_TITLE && "is-long",
  );
  return (
    <span className={classes} aria-hidden={!isTarget || undefined}>
      <b>{title}</b>
    </span>
  );
}
