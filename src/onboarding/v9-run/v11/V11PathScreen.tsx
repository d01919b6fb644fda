/*
 * Shows the finished path: a block about the person's answers, then the stations, with the button
 * to go on. Quiz answers and the role feed both the block and the path, so what is listed above
 * matches what the stations are built from. Without a quiz a plain list of situations takes the
 * place of the answers block, and with neither quiz nor role the stations stand alone.
 */
import { useState } from "react";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { Button } from "../../../ui/kit/Button";
import { isFirstRunPolish } from "../../../ui/switches/switches";
import {
  CHOSEN_TRAINER_OPENS,
  findFirstRunRole,
  findImproveOption,
  findWeekDaysOption,
  weekDaysPhrase,
} from "../../shared/answers";
import { PathStations } from "../../shared/PathStations";
import { buildV9Path, type PathScreenProps, v9PathLead } from "../../shared/path";
import { WeekDaysArt } from "../../shared/QuizPieces";
import { backAction, V11TopBar } from "../../shared/V11TopBar";
import { WELCOME_MASCOT } from "../../shared/WelcomeStage";
import { SituationChips } from "./SituationChips";
import "./v11.css";

/**
 * Serves as the visible heading in both variants and as the section's label in the one without a
 * quiz.
 */
const SITUATIONS = "Ситуации для вас";

export function V11PathScreen(props: PathScreenProps) {
  const { roleKey, phraseDone, levels, quiz, onBack, onContinue } = props;
  // The function itself is passed as the initializer, so the switch is read once at mount and the
  // look can't change while the screen is open.
  const [polish] = useState(isFirstRunPolish);
  // A missing quiz and an unanswered question both end up as null, which is the form handed to
  // buildV9Path.
  const { improve = null, weekDays = null } = quiz ?? {};
  return (
    <DetailFrame
      bar={<V11TopBar title="Ваш путь" action={backAction(onBack)} />}
      eyebrow={findFirstRunRole(roleKey)?.title}
      title="Путь на 30 дней готов"
      lead={v9PathLead(phraseDone)}
      action={
        <>
          <Button full size="lg" onClick={onContinue}>
            Дальше
          </Button>
          {phraseDone && <p>День 1 уже засчитан</p>}
        </>
      }
    >
      {quiz && <V11AnswersBlock roleKey={roleKey} quiz={quiz} />}
      {!quiz && roleKey && (
        <section className="sv-run-answers" aria-label={SITUATIONS}>
          <p className="sv-eyebrow">{SITUATIONS}</p>
          <SituationChips role={roleKey} />
        </section>
      )}
      <PathStations
        stations={buildV9Path({ phraseDone, polish, levels, improve, weekDays })}
        guide={polish ? undefined : WELCOME_MASCOT}
        lines={({ text, chosen, reward, done }) => (
          <>
            <small>{text}</small>
            {chosen && <span className="is-choice">Вы выбрали</span>}
            {reward && <em>{reward}</em>}
            {done && <span className="is-today">Сегодня</span>}
          </>
        )}
      />
    </DetailFrame>
  );
}

/**
 * Each answer is optional and brings its own row. With a week goal but no role or trainer, for
 * example, the block has its heading, the edit link and one row.
 */
function V11AnswersBlock({ roleKey, quiz }: Pick<PathScreenProps, "roleKey" | "quiz">) {
  const trainer = findImproveOption(quiz?.improve);
  const week = findWeekDaysOption(quiz?.weekDays);
  // With nothing to show, the heading would stand over an empty block, so the edit link goes away
  // with it.
  if (!roleKey && !trainer && !week) return null;
  return (
    <section className="sv-run-answers" aria-label="Учли ваши ответы">
      <div className="sv-run-answers__head">
        <p className="sv-eyebrow">Учли ваши ответы</p>
        <button type="button" className="sv-link" onClick={quiz?.onEdit}>
          Изменить
        </button>
      </div>
      {roleKey && <p className="sv-small">{SITUATIONS}</p>}
      {roleKey && <SituationChips role={roleKey} />}
      {trainer && (
        <div className="sv-v11-fact">
          <img src={trainer.art} alt="" />
          <p>
            Ваш тренажёр — <b>«{trainer.name}»</b> <small>{CHOSEN_TRAINER_OPENS}</small>
          </p>
        </div>
      )}
      {week && (
        <div className="sv-v11-fact">
          <WeekDaysArt option={week} />
          <p>
            Цель недели — <b>{weekDaysPhrase(week.days)}</b> <small>Видна в профиле</small>
          </p>
        </div>
      )}
    </section>
  );
}
