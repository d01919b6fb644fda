/*
 * Puts the optional reading of a result into a fold: strengths, advice, the coach's wording and a
 * seven-day chart. The note names just those text sections that have something in them, while the
 * chart is always named. The texts come ready through props; the chart's data is requested by
 * `Trend`, which is rendered after the first toggle and never for a guest.
 */
import { useState } from "react";
import { getScoreTrend } from "../../../api/late";
import { upperFirst } from "../../../core/first-letter";
import { inQuotes } from "../../../core/quotes";
import { useAnswer } from "../../../core/session/use-answer";
import { useGuestMode } from "../../../core/session/use-guest-mode";
import { ScoreTrendChart } from "../../../results/ScoreTrendChart";
import { GuestAsk } from "../../../shell/native/GuestAsk";
import { Fold } from "../../../ui/kit/Fold";
import { SkeletonBlock } from "../../../ui/skeleton/pieces";
import "./MoreDetails.css";

interface MoreDetailsProps {
  accessToken: string;
  strengths: readonly string[];
  growthPoints: readonly string[];
  /** How the coach would have said it. */
  coachVersion: string | null;
}

/** What not everybody wants to read, and how the last days went. */
export function MoreDetails(props: MoreDetailsProps) {
  const { accessToken, strengths, growthPoints, coachVersion } = props;
  // Turns true at the first toggle and is never set back, so closing the fold doesn't withdraw the
  // chart from its children.
  const [hasOpened, setOpened] = useState(false);
  const isGuest = useGuestMode();
  // An absent section leaves a false, null or empty entry, which `filter(Boolean)` drops before
  // the join. With two growth points and nothing else, the entries are "все советы" and "график",
  // and the note reads "Все советы, график".
  const contents = [
    strengths.length > 0 && "что уже работает",
    growthPoints.length > 0 && "все советы",
    coachVersion && "вариант коуча",
    "график",
  ].filter(Boolean);

  return (
    <Fold title="Подробнее" note={upperFirst(contents.join(", "))} onToggle={() => setOpened(true)}>
      <TextList title="Что уже работает" texts={strengths.map(upperFirst)} />
      <TextList title="Все рекомендации" texts={growthPoints} />
      {coachVersion && (
        <section className="sv-more-details">
          <h4 className="sv-eyebrow">Вариант коуча</h4>
          <p className="sv-quote">{inQuotes(coachVersion)}</p>
        </section>
      )}
      <section className="sv-more-details">
        <h4 className="sv-eyebrow">Экспромт за 7 дней</h4>
        {hasOpened && (isGuest ? <GuestAsk /> : <Trend accessToken={accessToken} />)}
      </section>
    </Fold>
  );
}

/**
 * An empty list gives `false`, which React draws as nothing, so no heading is left standing alone.
 * The text itself is the key, so the texts within one list have to differ.
 */
const TextList = ({ title, texts }: { title: string; texts: readonly string[] }) =>
  texts.length > 0 && (
    <section className="sv-more-details">
      <h4 className="sv-eyebrow">{title}</h4>
      <ul>
        {texts.map((text) => (
          <li key={text}>{text}</li>
        ))}
      </ul>
    </section>
  );

/**
 * The failed and loading stages return first, which narrows `answer` before its `data` is read.
 * The number of days is written twice here, for the request and for the chart, and once in the
 * section heading above; the three have to change together.
 */
function Trend({ accessToken }: { accessToken: string }) {
  const [answer] = useAnswer(accessToken, "impromptu trend", () =>
    getScoreTrend(accessToken, 7, "impromptu"),
  );
  if (answer.stage === "failed") return <p className="sv-small">Не удалось загрузить график.</p>;
  if (answer.stage === "loading") {
    return (
      <div role="status" aria-label="Загружаем график…">
        <SkeletonBlock height={110} />
      </div>
    );
  }
  return <ScoreTrendChart points={answer.data.points} days={7} compact />;
}
