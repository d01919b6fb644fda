/*
 * Sorts the rows by slot and draws them around the level, which has a row of its own. The level's
 * content reports its title, summary and emblem through a context, and its row stays hidden until
 * it has.
 */
import { type ReactNode, useState } from "react";
import { type LevelInfo, LevelPlaceContext } from "./level-place";
import { type InlineRowSpec, RESULT_ROW_SLOTS, type ResultRowSpec } from "./props";
import { Disclosure, ResultActionRow, ResultInlineRow, ResultRow } from "./ResultRow";

interface ResultRowsProps {
  rows: readonly ResultRowSpec[];
  level: ReactNode;
}

/** A slot of a newer trainer stands first. */
const placeOf = ({ slot }: ResultRowSpec) => RESULT_ROW_SLOTS.indexOf(slot);
/**
 * Rows up to this index go above the level, the rest below. An unknown slot has index -1 and so
 * lands above.
 */
const LEVEL_PLACE = RESULT_ROW_SLOTS.indexOf("level");

export function ResultRows({ rows, level }: ResultRowsProps) {
  // Copied because `sort` reorders in place and `rows` belongs to the caller. Rows of the same
  // slot keep the order they came in.
  const sorted = [...rows].sort((a, b) => placeOf(a) - placeOf(b));
  const isAboveLevel = (row: ResultRowSpec) => placeOf(row) <= LEVEL_PLACE;
  // The place is counted over the whole sorted list, so it runs on across the level, which is not
  // counted itself.
  const draw = (row: ResultRowSpec) => (
    <AnyRow key={row.id ?? row.slot} row={row} place={sorted.indexOf(row)} />
  );
  return (
    <div className="rv2__rows">
      {sorted.filter(isAboveLevel).map(draw)}
      {level && <LevelRow>{level}</LevelRow>}
      {sorted.filter((row) => !isAboveLevel(row)).map(draw)}
    </div>
  );
}

/**
 * The order matters: a row with `onAction` is drawn as an action even if it has inline content
 * too.
 */
function AnyRow({ row, place }: { row: ResultRowSpec; place: number }) {
  if (row.onAction) return <ResultActionRow row={row} place={place} />;
  if (isInline(row)) return <ResultInlineRow row={row} place={place} />;
  return <ResultRow row={row} place={place} />;
}

const isInline = (row: ResultRowSpec): row is InlineRowSpec => row.inline !== undefined;

function LevelRow({ children }: { children: ReactNode }) {
  // The children are mounted inside the hidden row, which is what lets them call `setInfo` and
  // make it appear.
  const [info, setInfo] = useState<LevelInfo | null>(null);
  return (
    <Disclosure
      id="level"
      icon={<span className="sv-row-icon sv-result-icon is-emblem">{info?.emblem}</span>}
      title={info?.title ?? "Уровень"}
      summary={info?.summary}
      isHidden={info === null}
      opensItself={info?.celebrate}
    >
      <LevelPlaceContext value={setInfo}>{children}</LevelPlaceContext>
    </Disclosure>
  );
}
