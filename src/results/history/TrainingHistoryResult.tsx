/*
 * Lays out one kept take: its title and status, the analysis or a word on why there is none, and
 * then folding parts for the transcript, the assessment and the task. The analysis decides most of
 * what is seen, but the transcript and the task don't depend on it and can show while the analysis
 * is still being made. The parts on delivery, target scores and marked words are left to other
 * components, which get their data from here.
 */
import { inQuotes } from "../../core/quotes";
import { TargetFeedback } from "../../voice/feedback/TargetFeedback";
import { AnalysisRating } from "../rating/AnalysisRating";
import { HighlightedTranscript } from "./HighlightedTranscript";
import { HistoryPart, HistoryParts } from "./HistoryParts";
import { SpeechDeliveryFeedback } from "./SpeechDeliveryFeedback";
import { isUnderWay } from "./training-cycles";
import type { TrainingHistorySession } from "./training-session";
import { formatTrainingTime, TRAINING_STATUS_LABELS } from "./training-words";
import type { HistoryTrainer } from "./use-training-history";
import "./TrainingHistoryResult.css";

/**
 * A take can be shown without the two optional props. The detail view does so for the linked
 * partner, so only the take that was opened can be rated.
 */
interface TrainingHistoryResultProps {
  session: TrainingHistorySession;
  /** With both of these people can say whether the analysis helped. */
  accessToken?: string;
  /**
   * Passed on to the rating together with the token and the session's id; with one of the two
   * missing, the rating is left out.
   */
  trainer?: HistoryTrainer;
}

/** Everything that was kept of one take. */
export function TrainingHistoryResult({
  session,
  accessToken,
  trainer,
}: TrainingHistoryResultProps) {
  // Any of these four may be null. Texts that an older analysis lacks arrive as empty strings,
  // which are falsy, so their blocks vanish together with their headings.
  const { analysis, transcript, context, training } = session;
  // Delivery is hidden for the mode "text" only, so a take whose mode couldn't be read, and is
  // therefore an empty string, still shows it. Without an analysis, "queued" and "running" promise
  // an update, while the other statuses say that there is no finished analysis. That includes
  // "succeeded" when its analysis is null.
  return (
    <article className="sv-history-result">
      <header>
        <h2 className="sv-heading">{session.scenarioTitle}</h2>
        <p className="sv-small">
          {formatTrainingTime(session.createdAt)} · {TRAINING_STATUS_LABELS[session.status]}
        </p>
      </header>
      {analysis ? (
        <>
          {analysis.summary && <p className="sv-lead">{analysis.summary}</p>}
          {analysis.nextDrill && (
            <p>
              <b>Следующий шаг:</b> {analysis.nextDrill}
            </p>
          )}
          {session.mode !== "text" && <SpeechDeliveryFeedback analysis={analysis} />}
          {analysis.improvedAnswer && (
            <section>
              <h3 className="sv-heading">Улучшенная версия</h3>
              <p className="sv-card sv-card-tinted">{analysis.improvedAnswer}</p>
            </section>
          )}
          {accessToken && trainer && (
            <AnalysisRating
              accessToken={accessToken}
              sessionId={session.id}
              trainer={trainer}
              rated={session.helpful}
            />
          )}
        </>
      ) : (
        <p>
          {isUnderWay(session)
            ? "Разбор ещё готовится. Статус обновится автоматически."
            : "У этой попытки нет готового разбора."}
        </p>
      )}
      <HistoryParts>
        <HistoryPart
          title={training?.role === "second" ? "Текст второй записи" : "Отправленный текст"}
        >
          {transcript ? (
            <HighlightedTranscript text={transcript} highlights={analysis?.highlights} />
          ) : (
            <p>Текст пока недоступен.</p>
          )}
        </HistoryPart>
        {analysis && (
          <HistoryPart title="Содержание: оценки и примеры">
            <TargetFeedback scores={analysis.scores} scoreReasons={analysis.scoreReasons} />
            <TextList title="Что уже работает" texts={analysis.strengths} />
            <TextList title="Что улучшить" texts={analysis.growthPoints} />
            {analysis.evidence.map(({ quote, insight }) => (
              <figure key={`${quote} ${insight}`}>
                {quote && <blockquote className="sv-quote">{inQuotes(quote)}</blockquote>}
                <figcaption>{insight}</figcaption>
              </figure>
            ))}
          </HistoryPart>
        )}
        {context && (
          <HistoryPart title="Задача тренировки">
            {[context.scenarioPrompt, context.targetOutcome, context.userGoal].map(
              (text) => text && <p key={text}>{text}</p>,
            )}
          </HistoryPart>
        )}
      </HistoryParts>
    </article>
  );
}

/**
 * For an empty list this gives false, which React renders as nothing, so no heading stands over an
 * empty list.
 */
const TextList = ({ title, texts }: { title: string; texts: readonly string[] }) =>
  texts.length > 0 && (
    <section>
      <h4>{title}</h4>
      <ul>
        {texts.map((text) => (
          <li key={text}>{text}</li>
        ))}
      </ul>
    </section>
  );
