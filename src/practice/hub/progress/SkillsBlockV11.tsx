/*
 * Lists the skills as buttons and opens a sheet for the one pressed. Rows come from two sources,
 * the criteria of the profile and the separately loaded self-measured extras, and are merged into
 * one list before drawing. A single state value says which sheet is open, and the details sheet
 * works out its sparkline, caption and training button from the selected row.
 */
import { type ReactNode, useState } from "react";
import { getPracticeSkillExtras } from "../../../api/practice/skills";
import type { BaseTrainerKey } from "../../../api/trainers/start-now";
import { TARGET_SCORE } from "../../../api/trainers/trainer-constants";
import { classNames } from "../../../ui/class-names";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import { Sheet } from "../../../ui/sheet/Sheet";
import { TRAINER_HUE } from "../../../ui/trainer-hue";
import { FillBar } from "../../FillBar";
import { type CriteriaProfile, criterionSeries30d } from "../../history/criteria-profile";
import type { HubSession } from "../../history/hub-sessions";
import { rememberedAnswer } from "../model/remembered-answer";
import {
  criteriaRows,
  criterionCaption,
  deltaArrowText,
  deltaClass,
  type SelfMetricKey,
  type SkillRow,
  selfMetricCaption,
  selfMetricRows,
  skillSentence,
  skillsTargetNote,
  sparklinePoints,
  sparklineY,
  spokenSkill,
  TRAINER_IN_NAMES,
  trainerOfSkill,
} from "./skills";
import "./SkillsBlockV11.css";

/**
 * Made once for the module: a call inside the component would build a new hook on each render.
 */
const useSkillExtras = rememberedAnswer(getPracticeSkillExtras);

/** What a skill's sheet needs of the tab. */
export interface SkillsContext {
  /**
   * Null counts as an empty list when a criterion's line is drawn.
   */
  sessions: readonly HubSession[] | null;
  available: ReadonlySet<BaseTrainerKey>;
  onOpenTrainer: (trainer: BaseTrainerKey) => void;
  /**
   * Without it the voice skill's sheet has no training button.
   */
  onOpenVoice?: () => void;
}

interface SkillsBlockV11Props extends SkillsContext {
  accessToken: string;
  profile: CriteriaProfile | null;
  /** Shown by «Подробнее». */
  radar: ReactNode;
  /** In place of a block without rows. */
  empty: ReactNode;
  /**
   * Gets the keys of the self-measured rows on show, which decide the extra paragraph of the
   * explanation.
   */
  onHow: (selfKeys: SelfMetricKey[]) => void;
}

/** The five criteria and the two self-measured skills, each a row that opens its last 30 days. */
export function SkillsBlockV11({
  accessToken,
  profile,
  radar,
  empty,
  onHow,
  ...context
}: SkillsBlockV11Props) {
  const selfRows = selfMetricRows(useSkillExtras(accessToken).data);
  // Holds a key and not a row, so an open sheet shows fresh numbers when the data changes. One
  // value for both sheets means that they cannot be open together.
  const [open, setOpen] = useState<SkillRow["key"] | "radar" | null>(null);
  const rows = [...criteriaRows(profile), ...selfRows];
  // Somebody without a profile but with diction cards still gets a list of one row.
  if (rows.length === 0) return empty;

  // Undefined for null, for radar, and for a key whose row has gone, which closes the details
  // sheet.
  const selected = rows.find(({ key }) => key === open);
  const close = () => setOpen(null);
  return (
    <div className="sv-skills-block">
      <ul className="sv-card sv-skills" aria-label="Навыки">
        {rows.map((row) => (
          <li key={row.key}>
            <button
              type="button"
              className={classNames("sv-skill", row.weakest && "is-weak")}
              aria-haspopup="dialog"
              aria-label={spokenSkill(row)}
              onClick={() => setOpen(row.key)}
            >
              <span>{row.label}</span>
              <FillBar share={row.score / 100} scored />
              <b>
                {row.score}
                <span>%</span>
              </b>
              <small className={deltaClass(row.delta)}>{deltaArrowText(row.delta)}</small>
            </button>
          </li>
        ))}
      </ul>
      <p className="sv-hub-fine">{skillsTargetNote(profile, context.available)}</p>
      <div className="sv-skills-block__links">
        {profile && (
          <button type="button" className="sv-link" onClick={() => setOpen("radar")}>
            Подробнее
          </button>
        )}
        <button
          type="button"
          className="sv-link"
          onClick={() => onHow(selfRows.map(({ key }) => key))}
        >
          Как считается
        </button>
      </div>
      <Sheet open={open === "radar"} title="Навыки" onClose={close}>
        {radar}
      </Sheet>
      <Sheet open={selected !== undefined} title={selected?.label ?? "Навык"} onClose={close}>
        {selected && <SkillDetails {...context} row={selected} onClose={close} />}
      </Sheet>
    </div>
  );
}

function SkillDetails({
  row,
  sessions,
  available,
  onOpenTrainer,
  onOpenVoice,
  onClose,
}: SkillsContext & { row: SkillRow; onClose: () => void }) {
  // The percent flag tells the two kinds apart: a self-measured row carries its series, while a
  // criterion's is worked out from the sessions.
  const series = row.percent ? row.series : criterionSeries30d(sessions ?? [], row.key);
  const points = sparklinePoints(series);
  // Same scale as the points, so the target line and the scores can be compared by eye.
  const targetY = sparklineY(TARGET_SCORE);
  const trainer = trainerOfSkill(row);
  // Ends as a function, undefined or false. The button is drawn just for a function, so a trainer
  // that is not available gets none.
  const train =
    trainer === "voice_warmup"
      ? onOpenVoice
      : available.has(trainer) && (() => onOpenTrainer(trainer));

  return (
    <div className="sv-hub-stack" data-hue={TRAINER_HUE[trainer]}>
      <p>
        <BoundText text={skillSentence(row)} />
      </p>
      {points && (
        <svg className="sv-sparkline" viewBox="0 0 300 80" aria-hidden="true">
          <line x2="300" y1={targetY} y2={targetY} />
          <polyline points={points} />
        </svg>
      )}
      <p className="sv-hub-fine">
        {row.percent ? selfMetricCaption(row) : criterionCaption(series.length)}
      </p>
      {train && (
        <Button
          full
          size="lg"
          onClick={() => {
            // The sheet closes first, so that it is not left standing over the trainer.
            onClose();
            train();
          }}
        >
          {`Тренировать в ${TRAINER_IN_NAMES[trainer]}`}
        </Button>
      )}
    </div>
  );
}
