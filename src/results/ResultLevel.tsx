/*
 * Shows how a take moved somebody on the trainer's levels, and opens the sheet with the whole
 * path. The slot waits for the switch, the token and the late code; the block then compares the
 * first row with the present one. LevelPlaceContext decides the drawing: a function there receives
 * the heading and emblem, "line" puts them inside the button, and "nowhere" draws nothing. The
 * ceremony timer runs in each of these cases.
 */
import { useContext, useEffect, useState } from "react";
import { hapticSelection } from "../core/bridge/haptics";
import type { TrainerKey } from "../core/trainer-key";
import { classNames } from "../ui/class-names";
import { Icon } from "../ui/icons/Icon";
import { allowLevelCeremony, LEVELS_COPY, trainerLevelsEnabled } from "../ui/state/levels/levels";
import { TRAINER_HUE } from "../ui/trainer-hue";
import { LevelPlaceContext } from "./frame/level-place";
import { levelRequirementGains, useLevelGains } from "./level-gains";
import {
  type ResultLevelParts,
  type ResultLevelRow,
  resultLevels,
  useLateCode,
} from "./upper-parts";
import "./ResultLevel.css";

/** The result comes first, then a new level may be celebrated over it. */
const CEREMONY_AFTER_MS = 1600;
const MAX_GAINS = 3;

interface ResultLevelProps {
  accessToken: string;
  trainer: TrainerKey;
}

/** Where the take leaves somebody on the trainer's way of levels. A view passes it to its frame as `level`. */
export function ResultLevelSlot({
  accessToken,
  trainer,
}: Omit<ResultLevelProps, "accessToken"> & { accessToken: string | null }) {
  // Read once on mounting, so a later flip of the switch can't add or remove the row while the
  // result is open.
  const [isOn] = useState(trainerLevelsEnabled);
  const levels = useLateCode(resultLevels, isOn && accessToken !== null);
  if (!levels || !accessToken) return null;
  return <ResultLevelBlock accessToken={accessToken} trainer={trainer} levels={levels} />;
}

function ResultLevelBlock({
  accessToken,
  trainer,
  levels,
}: ResultLevelProps & { levels: ResultLevelParts }) {
  const { LevelBar, LevelEmblem, LevelPathSheet, percentOf, levelHeadline } = levels;
  const place = useContext(LevelPlaceContext);
  const { row, first, gain } = useLevelGains({ accessToken, trainer, levels });
  const [isPathOpen, setPathOpen] = useState(false);

  useEffect(() => {
    // Does nothing until the timer has fired: leaving early only clears the timer, leaving later
    // gives the permission back.
    let release = () => {};
    const timer = setTimeout(() => {
      release = allowLevelCeremony();
    }, CEREMONY_AFTER_MS);
    return () => {
      clearTimeout(timer);
      release();
    };
  }, []);

  const isLeveled = gain?.levelUp === true;
  const percent = percentOf(gain?.progress ?? 0);
  // Covers a trial passed while the level stayed the same; a new level is celebrated anyway.
  const isTrialDone =
    first !== null &&
    first.level === row?.level &&
    first.trial?.state !== "done" &&
    row.trial?.state === "done";

  const title = row ? `${row.title} · уровень ${row.level}` : "";
  const headline = row ? headlineOf(row, isLeveled) : "";
  const chip = row && first && gain ? chipOf(row.level, isLeveled, percent) : null;
  // A gain of 7 reads «+7% · До «Свободно»». After a new level the headline already names it, so
  // the chip is left out.
  const summary = chip && !isLeveled ? `${chip} · ${headline}` : headline;
  const level = row?.level;
  const celebrate = isLeveled || isTrialDone;

  const report = typeof place === "function" ? place : null;
  // Any change withdraws the report and sends a new one, so the function in the context must keep
  // its identity between renders. The emblem is made in here because a new element among the
  // dependencies would rerun the effect on each render.
  useEffect(() => {
    if (!report || level === undefined) return undefined;
    report({ title, summary, celebrate, emblem: <LevelEmblem level={level} size={34} /> });
    return () => report(null);
  }, [report, level, title, summary, celebrate, LevelEmblem]);

  // Stays below the hooks: React needs them in the same order on each render, and the ceremony
  // timer must run for "nowhere" too.
  if (!row || place === "nowhere") return null;

  const gains = gain ? levelRequirementGains(first, row).slice(0, MAX_GAINS) : [];
  // Needs an exact 0. If progress fell, percent is negative, and neither the chip nor this note
  // appears.
  const hasStoodStill = first && gain && !isLeveled && percent === 0 && gains.length === 0;

  function openPath() {
    hapticSelection();
    setPathOpen(true);
  }
  return (
    <>
      <button
        type="button"
        className={classNames("sv-result-level", isLeveled && "is-leveled", percent > 0 && "is-up")}
        data-hue={TRAINER_HUE[trainer]}
        data-trainer={trainer}
        aria-haspopup="dialog"
        aria-label={[title, levelHeadline(row), chip, LEVELS_COPY.pathTitle]
          .filter(Boolean)
          .join(". ")}
        onClick={openPath}
      >
        {place === "line" && (
          <span className="sv-result-level__head">
            <LevelEmblem level={row.level} size={44} />
            <span>
              <b>{title}</b>
              <small>{headline}</small>
            </span>
            {chip && <em>{chip}</em>}
          </span>
        )}
        {row.next && (
          <LevelBar
            share={row.progress}
            label={levelHeadline(row)}
            from={first?.level === row.level && !isLeveled ? first.progress : undefined}
          />
        )}
        {gains.map((requirement) => (
          <span key={requirement.id} className="sv-result-level__gain">
            {requirement.done ? <Icon name="check" size={16} /> : <b>+{requirement.delta}</b>}
            {requirement.label}
            <small>
              {requirement.have} из {requirement.need}
            </small>
          </span>
        ))}
        {hasStoodStill && <small>{levels.levelLastTakeNote(row, first)}</small>}
      </button>
      <LevelPathSheet row={row} open={isPathOpen} onClose={() => setPathOpen(false)} />
    </>
  );
}

function headlineOf({ level, next, masterTitle }: ResultLevelRow, isLeveled: boolean): string {
  // A new level wins over the next tier. With no next level the master title is used, or the
  // general text when that is null.
  if (isLeveled) return `Уровень ${level} открыт!`;
  return next ? `До «${next.tier}»` : (masterTitle ?? "Высший уровень");
}

function chipOf(level: number, isLeveled: boolean, percent: number): string | null {
  if (isLeveled) return `Уровень ${level}`;
  // Zero and losses give no chip.
  return percent > 0 ? `+${percent}%` : null;
}
