/*
 * Shows the plan of the first week as a list of days, with the given answers and a link for
 * editing them above it. The plan arrives ready-made, and this code only decides which of its
 * parts are shown and how a row looks. Day 1 and the diction row are fixed here, around the days
 * that come from the plan. Two notices, one for a take that wasn't analysed and one for edited
 * answers, can appear independently of each other.
 */
import type { ReactNode } from "react";
import { classNames } from "../../../../ui/class-names";
import { FrameBar } from "../../../../ui/frames/FrameBar";
import { Icon } from "../../../../ui/icons/Icon";
import { BoundText } from "../../../../ui/kit/BoundText";
import { Chip } from "../../../../ui/kit/Chip";
import { TRAINER_MASCOTS } from "../../../../ui/trainer-tables";
import { RunLink } from "../../../shared/RunLink";
import type { FirstRunPlatform } from "../../../shared/run-platform";
import { useMainAction } from "../../../shared/use-main-button";
import { T10Screen } from "../../chrome/T10Screen";
import type { T10WeekPlan, T10WeekTag } from "../model/week-plan";
import { T10_AFTER_ART } from "./art";
import "../../../../ui/kit/Card.css";
import "../../../../ui/patterns/Notice.css";
import "./T10Week.css";

const TITLE = "Первая неделя готова";

/**
 * Two word forms are enough because `attempts` is limited to 1, 2 or 3: «1 попытка», «2 попытки»,
 * «3 попытки». From 5 on, Russian needs a third form, so a wider range would need more than this
 * check.
 */
const t10WeekDoneTitle = (attempts: number) =>
  `Фраза о себе · ${attempts} ${attempts === 1 ? "попытка" : "попытки"}`;

interface T10WeekProps {
  platform: FirstRunPlatform;
  plan: T10WeekPlan;
  attempts: 1 | 2 | 3;
  /** The answers were just edited. */
  updated: boolean;
  /** What has become of the last take, if it wasn't analysed. */
  notice: string | null;
  onEdit: () => void;
  onStart: () => void;
}

/** The first week as a path, with its first day already counted. */
export function T10Week(props: T10WeekProps) {
  const { platform, plan, attempts, updated, notice, onEdit, onStart } = props;
  const action = useMainAction(platform, { text: "Начать неделю", onClick: onStart });
  // Either part is enough to fill the band. With neither, the paragraph is dropped and `is-blank`
  // is set, but the edit link stays, so those who skipped the questions can still reach them.
  const hasAnswers = Boolean(plan.goal || plan.problems);
  // The days of the plan are keyed by their number, so a number must not occur twice in it. Day 1
  // is written out by hand as already done and doesn't depend on the plan.
  return (
    <T10Screen
      name="week"
      label={TITLE}
      bar={<FrameBar title="Ваш путь" isHeading={false} />}
      eyebrow={plan.role}
      title={TITLE}
      action={action}
    >
      <div className={classNames("sv-t10-answered", !hasAnswers && "is-blank")}>
        {hasAnswers && (
          <p>
            {plan.goal && <b>{plan.goal}</b>} {plan.problems}
          </p>
        )}
        <RunLink label="Изменить" onClick={onEdit} />
      </div>
      {notice && (
        <p className="sv-notice" role="status">
          <BoundText text={notice} />
        </p>
      )}
      {updated && (
        <p className="sv-notice is-success" role="status">
          Ответы обновлены. Попытки и результат сохранены.
        </p>
      )}
      <p className="sv-small sv-goes-next">
        Каждый день занятий открывает новый тренажёр.{" "}
        <span className="sv-keep">«Дикция» — всегда.</span>
      </p>
      <ol className="sv-card sv-card-raised sv-t10-path">
        <PathRow
          look="is-done"
          day={1}
          art={T10_AFTER_ART.award}
          title={t10WeekDoneTitle(attempts)}
        >
          <Icon name="check" size={14} /> засчитан
        </PathRow>
        {plan.days.map(({ day, art, title, tag, note, today }) => (
          <PathRow key={day} look={today ? "is-today" : undefined} {...{ day, art, title, tag }}>
            {today && <em>открыт сегодня · </em>}
            {note}
          </PathRow>
        ))}
        <PathRow
          look="is-always"
          art={TRAINER_MASCOTS.diction}
          title="«Дикция»"
          tag={plan.dictionTag}
        >
          скороговорки, открыта всегда
        </PathRow>
      </ol>
      {plan.more && (
        <p className="sv-small">
          <BoundText text={plan.more} />
        </p>
      )}
      <p className="sv-small sv-t10-next">
        <b>Дальше</b> <BoundText text={plan.next} />
      </p>
    </T10Screen>
  );
}

interface PathRowProps {
  /**
   * Becomes the class of the row as it is. A day that is neither done nor today's has none.
   */
  look?: "is-done" | "is-today" | "is-always";
  /** Every day, without it. */
  day?: number;
  /**
   * With null the picture is left out but its wrapper stays, so the row keeps the same structure
   * as the others.
   */
  art: string | null;
  title: string;
  /**
   * Says whether the row answers the main problem or the second one, each with a chip of its own;
   * either also sets `is-marked` on the text.
   */
  tag?: T10WeekTag | null;
  /** The note under the title. */
  children: ReactNode;
}

/**
 * One row of the path. With a day of 3 the first column reads «День 3»; without a day it reads
 * «Каждый день», which is how the diction row gets its label. The `{" "}` pieces keep words apart
 * in the text even where the layout places them in separate columns.
 */
const PathRow = ({ look, day, art, title, tag, children }: PathRowProps) => (
  <li className={look}>
    <span className="sv-t10-path__day">
      {day ? "День" : "Каждый"} <b>{day ?? "день"}</b>
    </span>{" "}
    <span className="sv-t10-path__art">{art && <img src={art} alt="" decoding="async" />}</span>
    <span className={classNames("sv-t10-path__text", tag && "is-marked")}>
      <b>{title}</b> {tag === "main" && <Chip tone="primary">главное</Chip>}
      {tag === "second" && <Chip tone="secondary">второе</Chip>} <small>{children}</small>
    </span>
  </li>
);
