/*
 * Draws the drills' result views with made-up props, so that each state can be looked at without
 * playing a round. Five small builders each take a title and some overrides and return a case; the
 * story, having a single state, is written out in place. A builder's `draw` spreads the overrides
 * after its own defaults, so a case names just what sets it apart. Nothing is rendered until
 * `draw` is called, and the handlers lead nowhere. The default export gathers the cases, with
 * `satisfies` checking their shape without widening the keys to plain strings.
 */
import { DictionDoneV2 } from "../../../results/views/drills/DictionDoneV2";
import type {
  DictionDoneProps,
  RetellResultProps,
  SpeechDoneProps,
  SynonymResultProps,
  VoiceResultProps,
} from "../../../results/views/drills/props";
import { RetellResultV2 } from "../../../results/views/drills/RetellResultV2";
import { SpeechDoneV2 } from "../../../results/views/drills/SpeechDoneV2";
import { StoryResultV2 } from "../../../results/views/drills/StoryResultV2";
import { SynonymResultV2 } from "../../../results/views/drills/SynonymResultV2";
import { VoiceResultV2 } from "../../../results/views/drills/VoiceResultV2";
import { StarRatingInput } from "../../../ui/kit/StarRatingInput";
import { detectSpeechMarks } from "../../../voice/marks/detect";
import type { ResultCases } from "../result-case";

const nothing = () => {};

/**
 * An explicit `null` or `undefined` in `props` replaces a default as well, because the spread
 * comes last. `ratings` has no default here, so each case brings its own.
 */
const diction = (title: string, props: Partial<DictionDoneProps>) => ({
  title: `Дикция: ${title}`,
  draw: () => (
    <DictionDoneV2
      modeTitle="Скороговорки"
      modeDigest={null}
      onRepeat={nothing}
      onRepeatHard={nothing}
      onOtherExercise={nothing}
      {...props}
    />
  ),
});

/**
 * The tally is written by hand and has to add up: two words in `bank`, one in `ai` and none in
 * `self` make the `count` of 3. Whoever changes a list changes the count too.
 */
const synonyms = (title: string, props: Partial<SynonymResultProps>) => ({
  title: `Синонимы: ${title}`,
  draw: () => (
    <SynonymResultV2
      score={{ missed: ["сметливый", "смекалистый"] }}
      tally={{ bank: ["смышлёный", "сообразительный"], ai: ["светлый"], self: [], count: 3 }}
      aiChecked
      onSelfReport={nothing}
      named={{ unlisted: ["странный"], other: ["дом", "человек"] }}
      letter="С"
      word="умный"
      verdict={{ title: "Хорошее начало", note: "Завтра попробуйте назвать на одно больше." }}
      analysis={null}
      notice={null}
      onAgain={nothing}
      onBack={nothing}
      {...props}
    />
  ),
});

/**
 * Letter, phrase and seconds spent, with null for a turn that has no time. The story's summary is
 * worked out by hand from these rows: three of the four turns have a time, (2.4 + 3.8 + 5.1) / 3
 * gives 3.77 on average, and 2.4 is the best. A time changed here must be followed there. `as
 * const` keeps the rows tuples, so that destructuring gives each part its own type instead of a
 * union of all three.
 */
const STORY_TURNS = [
  ["К", "Кот пошёл на базар", 2.4],
  ["Л", "и купил лодку из сыра", 3.8],
  ["М", "потому что море было молочным", null],
  ["Н", "но никто ему не поверил", 5.1],
] as const;

/**
 * Serves both as the transcript and as the input of `detectSpeechMarks`, so the marks are computed
 * from the words on show. The `wordCount` of 16 is this text counted by hand, with "Ну" and "Э-э"
 * as words.
 */
const SPOKEN =
  "Ну, пчёлы танцуют, чтобы показать другим дорогу к цветам. Э-э, чем дольше танец, тем дальше лететь.";

/**
 * Two sets of overrides, because `result` is an object of its own: passing it through `props`
 * would replace it whole, while `changes` is merged into it field by field. The merge is one level
 * deep, so a changed `quota` has to be complete. `factsConveyed` runs parallel to `text.facts`,
 * and its two `true` values agree with `factsCount`.
 */
const retell = (
  title: string,
  changes: Partial<RetellResultProps["result"]>,
  props: Partial<RetellResultProps> = {},
) => ({
  title: `Пересказ: ${title}`,
  draw: () => (
    <RetellResultV2
      result={{
        roundId: "7",
        verdict: "incomplete",
        factsCount: 2,
        factsConveyed: [true, true, false],
        transcript: SPOKEN,
        marks: detectSpeechMarks(SPOKEN),
        extras: ["Цветы растут на лугу"],
        sample:
          "Пчёлы танцем показывают дорогу к цветам: его длина — расстояние, угол — направление.",
        wordCount: 16,
        durationSec: 12.4,
        level: 1,
        excellentAtLevel: 1,
        levelJustUnlocked: false,
        quota: { allowed: true },
        ...changes,
      }}
      text={{
        facts: [
          "Пчёлы танцем показывают дорогу",
          "Длина танца — расстояние",
          "Угол танца — направление",
        ],
      }}
      nextLevel={{ available: false, reason: "locked" }}
      onAgain={nothing}
      onHarder={nothing}
      accessToken="local"
      {...props}
    />
  ),
});

/**
 * The figures in `stats` are plain text, not computed, but they agree: 1:24 is 84 seconds, and 168
 * words in 1.4 minutes make 120 a minute. The stars stay at 0 whatever is pressed, since their
 * value is fixed.
 */
const speech = (title: string, props: Partial<SpeechDoneProps>) => ({
  title: `Выступление: ${title}`,
  draw: () => (
    <SpeechDoneV2
      selfRating={<StarRatingInput value={0} onChange={nothing} label="Оценка" />}
      onSave={nothing}
      saved={false}
      saveNotice={null}
      replaceItems={null}
      onReplace={nothing}
      onMore={nothing}
      onShare={nothing}
      shareHint={null}
      onDone={nothing}
      stats="1:24 · 168 слов · 120 в минуту"
      {...props}
    />
  ),
});

/**
 * Null stands for a range or a steadiness that wasn't measured. Breathing cycles are a plain
 * number, so a day without them passes 0.
 */
const day = (dayKey: string, range: number | null, steadiness: number | null, cycles = 3) => ({
  dayKey,
  rangeSemitones: range,
  steadinessPercent: steadiness,
  breathingCycles: cycles,
});

/**
 * Merges `summary` field by field, as `retell` does with its result. `history` runs from the
 * newest day back and repeats the values of `today` and `yesterday`, so a case that changes those
 * days should bring its own history or null.
 */
const warmup = (
  title: string,
  summary: Partial<VoiceResultProps["summary"]>,
  props: Partial<VoiceResultProps> = {},
) => ({
  title: `Разминка: ${title}`,
  draw: () => (
    <VoiceResultV2
      summary={{
        today: day("2026-03-09", 11.5, 78),
        yesterday: day("2026-03-08", 9.2, 80),
        streakDays: 4,
        history: [day("2026-03-09", 11.5, 78), day("2026-03-08", 9.2, 80)],
        tip: { text: "Тяните звук на выдохе, пока он ровный." },
        ...summary,
      }}
      shareState="idle"
      onShare={nothing}
      onDone={nothing}
      onRepeat={nothing}
      onChangeMode={nothing}
      reflection={null}
      onOpenCourses={nothing}
      {...props}
    />
  ),
});

/**
 * Some cases hold values that must agree. In "diction-read" two of the three tiles have a `how`,
 * hence `read: 2`, and with no ratings there is no `firstHard`. "retell-spent" opens the next
 * level while the quota is used up, so that both conditions meet in one view.
 */
export default {
  diction: diction("оценённый круг", {
    ratings: ["clean", "stumble", "clean"],
    hardFocus: "Карл у Клары",
    modeDigest: { fastUnlocked: true },
  }),
  "diction-read": diction("прочитано вслух", {
    ratings: [null, null, null],
    onMore: nothing,
    v6: {
      tiles: [
        { rating: null, label: "Карл у Клары", how: "вслух" },
        { rating: null, label: "На дворе трава", how: "вслух" },
        { rating: null, label: "Шла Саша", how: null },
      ],
      read: 2,
      firstHard: null,
    },
  }),
  "diction-unrated": diction("без оценок", { ratings: [null] }),
  synonyms: synonyms("проверено", {}),
  "synonyms-unchecked": synonyms("не проверено", { aiChecked: false }),
  story: {
    title: "Небылица",
    // The rows carry no position, so `index` is taken from their order in the array.
    draw: () => (
      <StoryResultV2
        summary={{ said: 3, total: 4, averageSec: 3.77, bestSec: 2.4 }}
        verdict={{ title: "Почти без пауз", note: "Одна фраза не успела за буквой." }}
        results={STORY_TURNS.map(([letter, fragment, spentSec], index) => ({
          index,
          letter,
          fragment,
          spentSec,
        }))}
        onAgain={nothing}
        onBack={nothing}
      />
    ),
  },
  retell: retell("две мысли", {}),
  "retell-spent": retell(
    "лимит исчерпан",
    { quota: { allowed: false }, transcript: null, extras: [] },
    { nextLevel: { available: true, reason: "ok" } },
  ),
  speech: speech("текст прочитан", {}),
  "speech-full": speech("нет места", {
    saveNotice: "Замените один из сохранённых текстов.",
    replaceItems: [
      { id: "1", title: "Отчёт за квартал", situation: "Планёрка" },
      { id: "2", title: "Тост", situation: "Юбилей" },
    ],
  }),
  warmup: warmup("измерено", {}),
  "warmup-unmeasured": warmup(
    "без микрофона",
    { today: day("2026-03-09", null, null, 0), yesterday: null, streakDays: 0, history: null },
    { shareState: "failed" },
  ),
} satisfies ResultCases;
