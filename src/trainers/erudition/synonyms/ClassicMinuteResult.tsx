/*
 * Renders a finished minute from a ready MinuteView and keeps no state of its own. The count and
 * the verdict come first, then the counted words, the words that didn't count and the hints, and
 * last the coach's summary if there is an analysis. A tap on a hint or on a marked word goes out
 * through onPick, and the groups change once a new view comes in. Matched words and those that the
 * coach accepted are plain text, so only the person's own marks can be taken back here.
 */
import { SynonymPickChip } from "../../../results/views/drills/SynonymPickChip";
import { HeardWords, SynonymWordGroup } from "../../../results/views/drills/SynonymWordGroup";
import { DetailFrame } from "../../../ui/frames/DetailFrame";
import { BoundText } from "../../../ui/kit/BoundText";
import { Button } from "../../../ui/kit/Button";
import type { MinuteView } from "./minute-view";
import "./ClassicMinuteResult.css";

interface ClassicMinuteResultProps {
  view: MinuteView;
  /**
   * Called for a hint to be counted and for a marked word to be taken back alike; the owner tells
   * the two apart by the marks it holds.
   */
  onPick: (word: string) => void;
  onAgain: () => void;
  onBack: () => void;
}

/** The end of a minute where the newer results are off. */
export function ClassicMinuteResult({ view, onPick, onAgain, onBack }: ClassicMinuteResultProps) {
  const { score, tally, named, verdict, aiChecked, letter, word, countWord, analysis } = view;
  // A marked word moves from the hints to the counted group: with A, B and C missed and B marked,
  // the hints are A and C.
  const hints = score.missed.filter((missed) => !tally.self.includes(missed));
  return (
    <DetailFrame
      className="sv-minute-result"
      action={
        <>
          <Button full size="lg" haptic={false} onClick={onAgain}>
            Ещё слово
          </Button>
          <Button full variant="ghost" onClick={onBack}>
            К режимам
          </Button>
        </>
      }
    >
      <div className="sv-minute-result__count">
        <b>{tally.count}</b>
        <p>
          <BoundText text={`${countWord} на букву «${letter}» к слову «${word}»`} />
        </p>
      </div>
      <section className="sv-card">
        <h2 className="sv-heading">{verdict.title}</h2>
        <p>
          <BoundText text={verdict.note} />
        </p>
      </section>
      <div className="sv-synonym-groups">
        {tally.count > 0 && (
          <section className="sv-synonyms" data-tone="ok">
            <h3>Засчитали</h3>
            <ul>
              {[...tally.bank, ...tally.ai].map((counted) => (
                <li key={counted}>{counted}</li>
              ))}
              {tally.self.map((counted) => (
                <li key={counted}>
                  <SynonymPickChip word={counted} picked onPick={onPick} />
                </li>
              ))}
            </ul>
            {tally.self.length > 0 && (
              <p className="sv-small">
                Слова с «×» засчитаны по вашей отметке. Нажмите, чтобы убрать.
              </p>
            )}
          </section>
        )}
        <SynonymWordGroup
          title={aiChecked === true ? "Не засчитали" : "Нет в нашем списке"}
          words={named.unlisted}
          tone="unlisted"
        />
        <HeardWords words={named.other} letter={letter} aiChecked={aiChecked} />
        <SynonymWordGroup
          title="Подсказки из списка"
          words={hints}
          tone="left"
          note="Сказали, но мы не услышали? Нажмите на слово."
          onPick={onPick}
        />
      </div>
      {analysis && (
        <section>
          <h2 className="sv-heading">Как вы говорили</h2>
          <p>{analysis.summary}</p>
        </section>
      )}
    </DetailFrame>
  );
}
