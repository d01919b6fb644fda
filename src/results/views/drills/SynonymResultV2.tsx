/*
 * Presents the outcome of a minute of naming synonyms and lets the person correct it by hand.
 * Words arrive already sorted in tally, named and score; here they are arranged into groups, hints
 * and details. A tap on a word calls onSelfReport, and the new tally has to come back through
 * props before the groups change. The unified switch puts groups and details into rows, and
 * otherwise they become the frame's children and details.
 */
import type { ReactElement, ReactNode } from "react";
import { pluralRu } from "../../../core/plural-ru";
import { useResultsUnified } from "../../../ui/switches/trainer-looks";
import { synonymFocusFeedback } from "../../../voice/feedback/trainer-focus";
import type { ResultRowSpec } from "../../frame/props";
import { ResultV2 } from "../../frame/ResultV2";
import { StatHero } from "../../frame/StatHero";
import { useMotionAtMount } from "../../frame/use-motion-at-mount";
import { ResultLevelSlot } from "../../ResultLevel";
import type { SynonymResultProps } from "./props";
import { HeardWords, SynonymWordGroup } from "./SynonymWordGroup";
import "../../../ui/patterns/Notice.css";
import "./drills.css";

/**
 * Enough for a one-line preview; the row's body holds the full groups.
 */
const SUMMARY_WORDS = 3;

/**
 * Gives the word without its number, as the hero shows the count beside it: 2 takes «синонима», 5
 * «синонимов», 21 «синоним».
 */
const synonymWord = (count: number) => pluralRu(count, "синоним", "синонима", "синонимов");

/** The end of the synonyms minute. */
export function SynonymResultV2(props: SynonymResultProps) {
  const { tally, letter, word, verdict, analysis, onAgain, onBack, accessToken = null } = props;
  const isUnified = useResultsUnified();
  const animate = useMotionAtMount();
  // Words marked by hand leave the hints, so a word is not offered and counted at once: missed a,
  // b, c with b in self leaves a and c. The match is by exact string, so self must hold the words
  // as the missed list spells them.
  const hints = props.score.missed.filter((missed) => !tally.self.includes(missed));
  // Stays among the frame's children in both looks, so an error is not tucked away inside a row.
  const notices = <Notices {...props} />;
  const groups = <WordGroups {...props} hints={hints} />;
  // May be null, in which case the unified look has no «Подробнее» row and the other look passes
  // no details.
  const details = detailsOf(props);

  return (
    <ResultV2
      hue="erudition"
      heading="Итог минуты"
      rows={
        isUnified
          ? [
              wordsRow(props, hints, groups),
              details && {
                slot: "details",
                title: "Подробнее",
                summary: "Что ещё услышали и как вы говорили",
                body: details,
              },
            ]
          : undefined
      }
      hero={
        <StatHero
          value={tally.count}
          of={synonymWord(tally.count)}
          caption={`на «${letter}» к слову «${word}»`}
          verdict={verdict?.title}
          animate={animate}
        />
      }
      focus={synonymFocusFeedback({ analysis, verdictNote: verdict?.note ?? "" })}
      primary={{ label: "Ещё слово", onClick: onAgain }}
      links={[{ label: "К режимам", onClick: onBack }]}
      detailsLabel="Подробнее"
      details={isUnified ? null : details}
      animate={animate}
      level={<ResultLevelSlot accessToken={accessToken} trainer="erudition" />}
    >
      {notices}
      {!isUnified && groups}
    </ResultV2>
  );
}

/**
 * The second line needs exactly false: null or undefined says nothing about a failed check. Both
 * lines can show together.
 */
const Notices = ({ notice, aiChecked }: SynonymResultProps) => (
  <>
    {notice && (
      <p className="sv-notice is-error" role="status">
        {notice}
      </p>
    )}
    {aiChecked === false && (
      <p className="sv-notice" role="status">
        Слова вне списка проверить не вышло — посчитали только список.
      </p>
    )}
  </>
);

/**
 * Empty groups vanish, since SynonymWordGroup renders nothing for no words. Unlisted words stand
 * here until aiChecked is true; from then on detailsOf shows them as «Не засчитали», so they never
 * appear twice. Hand-marked words and hints share onSelfReport, which gets just the word, so the
 * parent must work out whether to count it or take it back. Without that callback the words are
 * plain text and the invitation to tap is dropped.
 */
const WordGroups = ({
  tally,
  named,
  aiChecked,
  onSelfReport,
  hints,
}: SynonymResultProps & { hints: readonly string[] }) => (
  <div className="sv-synonym-groups">
    <SynonymWordGroup title="Засчитали" words={tally.bank} tone="ok" />
    <SynonymWordGroup
      title="Ещё засчитали"
      words={tally.ai}
      tone="ok"
      note="Настоящие синонимы, которых нет в нашем списке."
    />
    <SynonymWordGroup
      title="Вы отметили"
      words={tally.self}
      tone="self"
      note="Засчитано по вашей отметке — только в этой игре."
      onPick={onSelfReport}
      picked
    />
    {aiChecked !== true && (
      <SynonymWordGroup title="Нет в нашем списке" words={named.unlisted} tone="unlisted" />
    )}
    <SynonymWordGroup
      title="Подсказки из списка"
      words={hints}
      tone="left"
      note={onSelfReport && "Сказали, но мы не услышали? Нажмите на слово."}
      onPick={onSelfReport}
    />
  </div>
);

/**
 * Describes the row that holds the groups, or null when there is neither a hint nor a counted or
 * unlisted word.
 */
function wordsRow(
  { tally, named }: SynonymResultProps,
  hints: readonly string[],
  groups: ReactNode,
): ResultRowSpec | null {
  // The order matters for the summary: with no hints, the preview takes its three words from the
  // bank first, then ai, then self.
  const counted = [...tally.bank, ...tally.ai, ...tally.self];
  if (hints.length + counted.length + named.unlisted.length === 0) return null;
  // Hints win over counted words. Five hints give the first three, joined by commas; if just
  // unlisted words exist, the joined text is empty and the summary becomes undefined.
  const shown = hints.length > 0 ? hints : counted;
  return {
    slot: "numbers",
    title: hints.length > 0 ? "Подсказки из списка" : "Ваши слова",
    summary: shown.slice(0, SUMMARY_WORDS).join(", ") || undefined,
    body: groups,
  };
}

/** Null when there is nothing more to say. */
function detailsOf({
  named,
  aiChecked,
  letter,
  verdict,
  analysis,
}: SynonymResultProps): ReactElement | null {
  // Before a completed check these words are merely not in the list, which WordGroups says, so
  // they are not called refused here.
  const refused = aiChecked === true ? named.unlisted : [];
  // An analysis alone is enough to open the details. A verdict alone is not, and its note is shown
  // here just when there is an analysis too.
  if (refused.length + named.other.length === 0 && !analysis) return null;
  return (
    <div className="sv-drill-details">
      {verdict && analysis && <p className="rv2__summary">{verdict.note}</p>}
      <SynonymWordGroup title="Не засчитали" words={refused} tone="unlisted" />
      <HeardWords words={named.other} letter={letter} aiChecked={aiChecked} />
      {analysis && (
        <section>
          <h3 className="sv-heading">Как вы говорили</h3>
          <p>{analysis.summary}</p>
        </section>
      )}
    </div>
  );
}
