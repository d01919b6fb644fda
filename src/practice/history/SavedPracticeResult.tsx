/*
 * Opens a saved attempt in a sheet over the history. The hook remembers the opened row, and the
 * sheet shows at once what the row itself carries: score, duration, own rating, draft. For a
 * session kept on the server it also loads the full record, whose analysis and transcript then
 * take precedence over the row's own. A failed load leaves the row's data in place and offers a
 * retry.
 */
import { useCallback, useState } from "react";
import { fetchCoachSessionById } from "../../api/coach/coach";
import type { CoachAnalysis, ScoreReasons } from "../../api/schemas/coach-analysis";
import { CRITERION_KEYS, type CriterionScores } from "../../api/schemas/criteria";
import { CRITERION_LABELS } from "../../api/trainers/trainer-constants";
import { maskProfanity } from "../../core/profanity";
import { inQuotes } from "../../core/quotes";
import { useAnswer } from "../../core/session/use-answer";
import { BoundText } from "../../ui/kit/BoundText";
import { FailureText } from "../../ui/kit/FailureText";
import { Fold } from "../../ui/kit/Fold";
import { Sheet } from "../../ui/sheet/Sheet";
import { ScreenSkeleton } from "../../ui/skeleton/ScreenSkeleton";
import { TRAINER_HUE } from "../../ui/trainer-hue";
import { cleanInsightText } from "../../voice/feedback/focus";
import { shownTranscript } from "../../voice/marks/resolve";
import { FillBar } from "../FillBar";
import type { HistoryRow } from "./history-rows";
import "../../ui/patterns/Notice.css";
import "./SavedPracticeResult.css";

/** For rows that have no screen of their own. `overlay` goes at the end of the page. */
export function useSavedResultOverlay(accessToken: string) {
  // The token is kept beside the row to tell which sign-in the row was opened under.
  const [opened, setOpened] = useState<{ row: HistoryRow; accessToken: string } | null>(null);
  // Set during render on purpose: React starts the render over before it draws children, so the
  // sheet never appears with a row from the previous token. An effect would let it show first.
  if (opened && opened.accessToken !== accessToken) setOpened(null);
  // Stays the same function until the token changes, which suits a memoised list.
  const open = useCallback((row: HistoryRow) => setOpened({ row, accessToken }), [accessToken]);
  // The key by row id gives another row a sheet of its own, with no state left from the one
  // before.
  const overlay = opened && (
    <SavedPracticeResultSheet key={opened.row.id} {...opened} onClose={() => setOpened(null)} />
  );
  return { open, overlay };
}

/**
 * Two outcomes differ here: `null` means the server has no such session and the sheet says that no
 * analysis is saved, while a throw leads to the error notice with its retry.
 */
async function loadSavedSession(token: string, sessionId: string) {
  const { session } = await fetchCoachSessionById(token, sessionId);
  if (!session) return null;
  // An answer for another session counts as a failure, so a foreign analysis is not shown under
  // this row's title.
  if (session.sessionId !== sessionId) throw new Error("The coach answered with another session");
  const { analysis, transcript } = session;
  // With an analysis the transcript goes through `shownTranscript`, without one through the
  // profanity mask. An empty transcript passes through as it is, and the sheet then falls back to
  // the draft.
  const answer =
    transcript && (analysis ? shownTranscript(analysis, transcript) : maskProfanity(transcript));
  return { analysis, answer };
}

interface SavedPracticeResultSheetProps {
  accessToken: string;
  row: HistoryRow;
  onClose: () => void;
}

function SavedPracticeResultSheet({ accessToken, row, onClose }: SavedPracticeResultSheetProps) {
  // A row holds a session or a round, so at most one of `session` and `selfRating` is set.
  const session = row.saved.kind === "session" ? row.saved.session : null;
  const selfRating = row.saved.kind === "round" ? row.saved.round.selfRating : null;
  // A session marked `local` is not asked for; the sheet makes do with what the row carries.
  const serverId = session && !session.local ? session.id : null;
  // The hook has to run on every render, so a row with nothing to load gets a loader that gives
  // `null`.
  const [loaded, loadAgain] = useAnswer(accessToken, row.id, async () =>
    serverId ? loadSavedSession(accessToken, serverId) : null,
  );
  // Without a server id there is nothing to wait for: the stage is "ready" from the first render
  // and no skeleton flashes up.
  const stage = serverId ? loaded.stage : "ready";
  const record = loaded.stage === "ready" ? loaded.data : null;
  // While loading and after a failure the row's own analysis is used, so it can stand next to the
  // skeleton or the error notice. Only when both are missing do the bare scores of the session
  // come out.
  const analysis = record?.analysis ?? session?.analysis;

  return (
    <Sheet open title="Сохранённая попытка" onClose={onClose}>
      <article className="sv-saved-result" data-row={row.id} data-hue={TRAINER_HUE[row.trainer]}>
        <header>
          <h3 className="sv-title">
            <BoundText text={row.title} />
          </h3>
          <p className="sv-eyebrow">{[row.typeLabel, row.dateLabel].filter(Boolean).join(" · ")}</p>
        </header>
        {row.score !== null && (
          <p>
            Сохранённый результат: <b>{row.score} / 100</b>
          </p>
        )}
        {row.duration && (
          <p>
            Длительность: <b>{row.duration}</b>
          </p>
        )}
        {!analysis && session?.scores && (
          <CriterionList scores={session.scores} reasons={session.scoreReasons} />
        )}
        {selfRating !== null && (
          <p>
            Ваша оценка: <b>{selfRating} из 5</b>
          </p>
        )}
        {stage === "loading" && (
          <ScreenSkeleton label="Загружаем сохранённый разбор…" title={false} />
        )}
        {stage === "failed" && (
          <div className="sv-notice is-error" role="alert">
            <span>
              <FailureText text="Не удалось загрузить этот разбор." />
            </span>
            <button type="button" onClick={loadAgain}>
              Повторить загрузку
            </button>
          </div>
        )}
        {analysis && <SavedAnalysisView analysis={analysis} />}
        {stage === "ready" && !analysis && (
          <p className="sv-small">
            Подробный разбор этой попытки не сохранён. Здесь показаны доступные итоги.
          </p>
        )}
        <FoldedText title="Ваш ответ" text={record?.answer || session?.draft} />
        <FoldedText title="Ваш исправленный ответ" text={session?.rewrite} />
      </article>
    </Sheet>
  );
}

/**
 * The same view for a loaded analysis and for one stored in the row. The reason for a poor match
 * with the topic appears only when the answer was off topic and a reason was given.
 */
function SavedAnalysisView({ analysis }: { analysis: CoachAnalysis }) {
  const { summary, relevance, scores, scoreReasons, evidence } = analysis;
  return (
    <>
      <p>{summary}</p>
      {!relevance.onTopic && relevance.reason && <p className="sv-notice">{relevance.reason}</p>}
      <CriterionList scores={scores} reasons={scoreReasons} />
      <Points title="Что получилось" points={analysis.strengths} />
      <Points title="Что улучшить" points={analysis.growthPoints} />
      {evidence.map(({ quote, insight }) => (
        <blockquote key={quote + insight}>
          {quote && <p className="sv-quote">{inQuotes(quote)}</p>}
          <p className="sv-small">{insight}</p>
        </blockquote>
      ))}
      <h4>Вариант ответа</h4>
      <p className="sv-saved-result__text">{analysis.improvedAnswer}</p>
      <h4>Следующее упражнение</h4>
      <p>{analysis.nextDrill}</p>
    </>
  );
}

/**
 * An empty list draws nothing, so no heading is left without points.
 */
const Points = ({ title, points }: { title: string; points: readonly string[] }) =>
  points.length > 0 && (
    <>
      <h4>{title}</h4>
      <ul>
        {points.map((point) => (
          <li key={point}>{point}</li>
        ))}
      </ul>
    </>
  );

/**
 * Goes by `CRITERION_KEYS`, which fixes the order whatever the order of keys in `scores`. The bar
 * takes a share, so 64 becomes 0.64. Without `reasons` just the numbers and bars remain, and an
 * empty quote is left out.
 */
const CriterionList = ({
  scores,
  reasons,
}: {
  scores: CriterionScores;
  reasons?: ScoreReasons;
}) => (
  <dl>
    {CRITERION_KEYS.map((key) => (
      <div key={key}>
        <dt>{CRITERION_LABELS[key]}</dt>
        <dd>
          <b>{scores[key]} / 100</b>
        </dd>
        <dd className="sv-saved-result__reason">
          <FillBar share={scores[key] / 100} scored still />
          {reasons?.[key].quote && <q className="sv-quote">{reasons[key].quote}</q>}
          {reasons && <p className="sv-small">{cleanInsightText(reasons[key].insight)}</p>}
        </dd>
      </div>
    ))}
  </dl>
);

/**
 * A missing or empty text draws nothing, so the caller can pass optional fields without checking
 * them first.
 */
const FoldedText = ({ title, text }: { title: string; text?: string }) =>
  text && (
    <Fold title={title}>
      <p className="sv-saved-result__text">{text}</p>
    </Fold>
  );
