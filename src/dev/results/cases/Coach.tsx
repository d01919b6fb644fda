/*
 * Prepares the coach results for the results page: full analyses, comparisons of two attempts and
 * two misses. Each case is a title and a draw function; the title serves the list of contents, and
 * draw runs when the case is opened. The helpers result and compared build the cases that differ
 * only in their data, and the misses are written out in full.
 */
import type { CoachAnalysis } from "../../../api/schemas/coach-analysis";
import { CoachCompareV2 } from "../../../results/views/coach/CoachCompareV2";
import { CoachMissResultV2 } from "../../../results/views/coach/CoachMissResultV2";
import { CoachResultV2 } from "../../../results/views/coach/CoachResultV2";
import type { CoachHue } from "../../../results/views/coach/props";
import { BARE, GOOD, LOW, NEAR, recording, TRANSCRIPT } from "../analyses";
import type { ResultCases } from "../result-case";

const nothing = () => {};

/**
 * The hue falls back to speech-analysis, so a case names one only when it differs. The rows, links
 * and times are the same for every analysis and don't follow its numbers.
 */
const result = (title: string, analysis: CoachAnalysis, hue: CoachHue = "speech-analysis") => ({
  title,
  // Kept as a function so that the 17-second recording is built when the case is drawn, not when
  // the module loads. Each call makes a new Blob. The speech row cuts the transcript before "
  // Раньше" and so shows all but its last sentence.
  draw: () => (
    <CoachResultV2
      hue={hue}
      analysis={analysis}
      analysisMs={4240}
      recording={recording()}
      transcript={TRANSCRIPT}
      sessionId="prepared"
      fresh
      unified={{
        rows: [
          {
            slot: "numbers",
            title: "Цифры речи",
            summary: "128 слов в минуту · 2 паузы",
            body: "…",
          },
          {
            slot: "speech",
            title: "Ваша речь с метками",
            summary: "3 слова-паразита",
            body: <p className="sv-transcript">{TRANSCRIPT.split(" Раньше")[0]}</p>,
          },
          { slot: "share", title: "Поделиться", summary: "Карточка результата", onAction: nothing },
        ],
        primary: { label: "Ещё раз — с примером", onClick: nothing },
        links: [
          { label: "Новая тема", onClick: nothing },
          { label: "Позвать друга", onClick: nothing },
        ],
      }}
    />
  ),
});

/**
 * The specificity row starts at 40 and moves by the difference of the totals: 58 and 70 give "52"
 * with "+12", 70 and 61 give "31" with "−9". Math.abs is there because the sign is added by hand,
 * and equal totals give null in place of a zero.
 */
const compared = (title: string, before: number, after: number, headline: string) => ({
  title,
  draw: () => (
    <CoachCompareV2
      hue="persuasion"
      analysis={NEAR}
      compare={{
        before,
        after,
        headline,
        rows: [
          {
            key: "specificity",
            label: "Конкретика",
            before: "40",
            after: String(40 + after - before),
            delta:
              after === before ? null : `${after > before ? "+" : "−"}${Math.abs(after - before)}`,
          },
          { key: "example", label: "Пример или факт", before: "нет", after: "есть", delta: null },
        ],
      }}
      onShareProgress={nothing}
      notes={<p>Что улучшить: вывод в конце.</p>}
      onFinish={nothing}
      onShare={nothing}
      analysisMs={12_600}
    />
  ),
});

/**
 * The keys are the names used in the page's hash, as in "#coach-near", so they can't contain a
 * slash, where the page splits it. They share one object with the cases of other files, and an
 * equal key would replace the earlier one. The +12 in the headline is plain text and has to match
 * 58 and 70.
 */
export default {
  "coach-near": result("Самопрезентация: почти у цели", NEAR),
  "coach-good": result("Убеждение: хорошо", GOOD, "persuasion"),
  "coach-low": result("Самопрезентация: есть куда расти", LOW),
  "coach-bare": result("Самопрезентация: без необязательных частей", BARE),
  "coach-better": compared("Вторая попытка лучше", 58, 70, "Совет сработал: конкретика +12"),
  "coach-equal": compared(
    "Вторая попытка такая же",
    64,
    64,
    "Балл почти не изменился — посмотрите, что уже лучше",
  ),
  "coach-worse": compared(
    "Вторая попытка хуже",
    70,
    61,
    "В этот раз балл ниже — посмотрите, что изменилось",
  ),
  "coach-not-heard": {
    title: "Не расслышали",
    draw: () => (
      <CoachMissResultV2
        hue="speech-analysis"
        kind="not-heard"
        reason="В записи почти тишина: слышно только несколько слов в самом начале."
        primary={{ label: "Записать ещё раз", onClick: nothing }}
      />
    ),
  },
  "coach-off-topic": {
    title: "Не по теме",
    // Passes an empty list of rows, while the case above leaves the prop out, so both ways of
    // having no rows are drawn.
    draw: () => (
      <CoachMissResultV2
        hue="persuasion"
        kind="off-topic"
        reason="Вы рассказали о выходных, а просили убедить руководителя перенести срок проекта на неделю."
        rows={[]}
        primary={{ label: "Записать ещё раз", onClick: nothing }}
      />
    ),
  },
} satisfies ResultCases;
