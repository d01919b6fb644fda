/*
 * Turns one recording into what its owner may read: a line of facts, then the analysis or the
 * reason there is none. `Outcome` picks the branch from the status and from whether an analysis is
 * present, and `Analysis` lays the text out. `onForget` is passed down through both to the button
 * at the end. The button tracks only its own request; that the text is gone shows when a new
 * `view` without an analysis comes from above.
 */
import { useState } from "react";
import { countWithPluralRu, wordsNoun } from "../../../core/plural-ru";
import { inQuotes } from "../../../core/quotes";
import { BoundText } from "../../../ui/kit/BoundText";
import { ErrorLine } from "../../../ui/kit/ErrorLine";
import { Fold } from "../../../ui/kit/Fold";
import type { LiveSpeechAnalysis, LiveSpeechRecording } from "../live-talk-api";
import {
  formatRecordingTime,
  liveTalkClock,
  liveTalkFailureText,
  liveTalkModeLabel,
} from "../live-talk-model";

interface LiveTalkResultViewProps {
  view: LiveSpeechRecording;
  /** Has the text deleted; fails when that was not possible. */
  onForget: () => Promise<void>;
}

/** One recording: its analysis, or why there is none. */
export function LiveTalkResultView({ view, onForget }: LiveTalkResultViewProps) {
  const { mode, durationSec, createdAt } = view;
  // Shown for every status, so a failed or deleted recording can still be told from the others by
  // its mode, length and time.
  const meta = [
    liveTalkModeLabel(mode),
    liveTalkClock(durationSec),
    formatRecordingTime(createdAt),
  ];
  return (
    <>
      <p className="sv-small">{meta.join(" · ")}</p>
      <Outcome view={view} onForget={onForget} />
    </>
  );
}

/**
 * The order of the checks matters. A missing analysis means "deleted" only after the status is
 * known to be "done"; asked earlier, it would call a recording that is still being worked on
 * deleted.
 */
function Outcome({ view, onForget }: LiveTalkResultViewProps) {
  const { status, failureReason, analysis, marks } = view;
  if (status === "failed" || status === "expired") {
    return <Message title={liveTalkFailureText(failureReason)} />;
  }
  // Whatever is neither failed, expired nor done counts as under way, so a status added later
  // would land here too.
  if (status !== "done") {
    return <Message title="Разбираем речь" text="Разбор появится здесь, как только будет готов." />;
  }
  if (!analysis) {
    return <Message title="Текст разбора удалён" text="Осталась только длина записи." />;
  }
  return <Analysis analysis={analysis} marks={marks} onForget={onForget} />;
}

/**
 * `text` may be left out: a failure says all it has to say in its title.
 */
const Message = ({ title, text }: { title: string; text?: string }) => (
  <div>
    <h2 className="sv-title">
      <BoundText text={title} />
    </h2>
    {text && <p className="sv-live-lead">{text}</p>}
  </div>
);

/**
 * `onForget` is picked from the outer props so that its type, with the promise the button waits
 * for, is written once.
 */
interface AnalysisProps extends Pick<LiveTalkResultViewProps, "onForget"> {
  analysis: LiveSpeechAnalysis;
  marks: readonly number[];
}

/**
 * Parts that may be empty bring their own headings and vanish with them: strengths, the quote of
 * the focus, the user's marks. Moments are the exception, since the fold would otherwise open on
 * nothing: an empty list gets a sentence instead. Moments are keyed by second and note together,
 * because two of them may share a second.
 */
function Analysis({ analysis, marks, onForget }: AnalysisProps) {
  const { summary, focus, strengths, moments, metrics } = analysis;
  return (
    <>
      <div>
        <h2 className="sv-title">Итог</h2>
        <p className="sv-live-lead">
          <BoundText text={summary} />
        </p>
      </div>
      <section className="sv-card sv-card-raised sv-live-focus">
        <p className="sv-eyebrow">Главное сейчас</p>
        <h3 className="sv-heading">
          <BoundText text={focus.title} />
        </h3>
        <p>
          <BoundText text={focus.tip} />
        </p>
        {focus.quote && <p className="sv-quote">{inQuotes(focus.quote)}</p>}
      </section>
      {strengths.length > 0 && (
        <section>
          <h3 className="sv-heading">Что получилось</h3>
          <ul className="sv-live-list">
            {strengths.map((text) => (
              <li key={text}>{text}</li>
            ))}
          </ul>
        </section>
      )}
      <ul className="sv-live-figures" aria-label="Цифры">
        <li>{`${metrics.wordsPerMinute} ${wordsNoun(metrics.wordsPerMinute)} в минуту`}</li>
        <li>
          {countWithPluralRu(
            metrics.fillerCount,
            "слово-паразит",
            "слова-паразита",
            "слов-паразитов",
          )}
        </li>
        <li>{`Речь — ${metrics.speechPercent}% времени`}</li>
      </ul>
      <Fold title="Подробности">
        {moments.length > 0 ? (
          <ol className="sv-live-moments">
            {moments.map(({ atSec, quote, note }) => (
              <li key={`${atSec} ${note}`}>
                <time>{liveTalkClock(atSec)}</time>
                {quote && <q className="sv-quote">{quote}</q>}
                <p>{note}</p>
              </li>
            ))}
          </ol>
        ) : (
          <p>Отдельных моментов разбор не выделил.</p>
        )}
        {marks.length > 0 && <p>{`Ваши отметки: ${marks.map(liveTalkClock).join(", ")}`}</p>}
      </Fold>
      <ForgetButton onForget={onForget} />
    </>
  );
}

/**
 * After a successful deletion the button returns to "idle". It leaves the screen when
 * `view.analysis` becomes empty, because `Outcome` then draws the "deleted" message in place of
 * the whole analysis.
 */
function ForgetButton({ onForget }: Pick<LiveTalkResultViewProps, "onForget">) {
  const [stage, setStage] = useState<"idle" | "forgetting" | "failed">("idle");

  async function forget() {
    // Set before the wait: it disables the button, so a second press can't send a second request,
    // and it takes away the error of an earlier try.
    setStage("forgetting");
    try {
      await onForget();
      setStage("idle");
    } catch {
      // The rejection ends here and becomes a line of text. Only "forgetting" disables the button,
      // so the user can press again at once.
      setStage("failed");
    }
  }

  return (
    <div className="sv-live-forget">
      <button
        type="button"
        className="sv-link"
        disabled={stage === "forgetting"}
        onClick={() => void forget()}
      >
        Удалить текст разбора
      </button>
      {stage === "failed" && <ErrorLine text="Не получилось удалить. Попробуйте ещё раз." />}
    </div>
  );
}
