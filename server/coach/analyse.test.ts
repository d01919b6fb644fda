/*
 * Checks what `analyse` makes of written answers and of recordings, using the real coach texts, so
 * that an edit to coach.json can break a test here. `write` and `speak` turn a short text or a few
 * changed fields into a whole request based on `TASK`. The tests compare scores between answers,
 * match remarks against patterns and, at the end, run all the scenarios through the app's own
 * schema. They share constants but no state, so their order is free.
 */
import * as v from "valibot";
import { expect, test } from "vitest";
import { type CoachAnalysis, coachAnalysisSchema } from "../../src/api/schemas/coach-analysis";
import type { AudioFeatures } from "../../src/api/schemas/speech-metrics";
import { isSituationKey } from "../../src/api/trainers/trainer-constants";
import { overallScore } from "../../src/voice/feedback/analysis";
import { coachFocusFeedback } from "../../src/voice/feedback/focus";
import type { AnalyzeRequest, VoiceAnalyzeRequest } from "../../src/voice/send/analyze-request";
import coachTexts from "../content/coach.json" with { type: "json" };
import { type Attempt, analyse } from "./analyse";

const TASK = {
  scenarioId: "salary-negotiation",
  scenarioTitle: "Разговор о зарплате",
  scenarioPrompt: "Попросите руководителя о повышении",
  targetOutcome: "Договориться о сумме",
  saveToHistory: true,
  clientSessionId: "8a1b7a5e-00aa-4000-8000-000000000001",
};

/**
 * Returns the analysis alone, as the transcript of a written answer is the text passed in.
 * `changes` can replace any field of the task.
 */
const write = (text: string, place: Attempt = { attempt: 1 }, changes: object = {}) =>
  analyse(coachTexts, { ...TASK, ...changes, mode: "text", text } as AnalyzeRequest, place)
    .analysis;

/**
 * `SOUND` stands below but is read only when a test calls this, after the whole module has loaded.
 */
const speak = (changes: Partial<VoiceAnalyzeRequest> = {}, place: Attempt = { attempt: 1 }) =>
  analyse(coachTexts, { ...TASK, ...SOUND, ...changes }, place);
const SOUND = {
  mode: "voice",
  audioBase64: "",
  audioFormat: "webm",
  audioDurationSec: 20,
  consentVersion: "voice-ai-v1",
} as const;

/**
 * One quiet stretch of the given length within 20 seconds: 9 leaves 11 audible seconds and one
 * interval, 0 leaves all 20 and none.
 */
const measured = (pauseSec: number): { audioFeatures: AudioFeatures } => ({
  audioFeatures: {
    version: "audio-features-v1",
    source: "local-rms",
    captureDurationSec: 20,
    observedDurationSec: 20,
    audibleDurationSec: 20 - pauseSec,
    interrupted: false,
    reliability: "measured",
    thresholdDbfs: -50,
    hysteresisDb: 6,
    minIntervalMs: 500,
    lowVolume: {
      count: pauseSec > 0 ? 1 : 0,
      totalDurationSec: pauseSec,
      longestDurationSec: pauseSec,
    },
  },
});

/**
 * Hedges and fillers, with neither a plain request nor a figure.
 */
const WEAK =
  "Ну, в общем, я хотел спросить, может быть, как-нибудь можно пересмотреть зарплату. " +
  "Просто цены растут, и вообще всё такое. Если нет, я понимаю. Вот как-то так.";
/**
 * The same wish with a request first, then a reason, an example with a number and a conclusion.
 */
const STRONG =
  "Прошу поднять оклад на двадцать тысяч. С осени я веду два склада вместо одного. " +
  "Например, в ноябре мы закрыли 340 заказов. Поэтому предлагаю вернуться к цифрам в четверг.";

/**
 * 26 words without a full stop. The space at the end keeps words apart when the text is repeated.
 */
const BREATHLESS =
  "Прошу поднять оклад на двадцать тысяч потому что с осени я веду два склада вместо одного " +
  "и мы закрыли триста сорок заказов и я готов продолжать ";

test("a written answer is judged by its own words", () => {
  const weak = write(WEAK);
  const strong = write(STRONG);
  // A margin of more than 20 points, so that a slight shift in scoring can't pass for telling the
  // two apart.
  for (const key of ["goalFit", "structure", "specificity", "vocabulary"] as const) {
    expect(strong.scores[key], key).toBeGreaterThan(weak.scores[key] + 20);
  }
  expect(weak.summary).toContain("скажите прямо, чего вы хотите");
  expect(weak.scoreReasons?.specificity.quote).toBe("");
  expect(strong.scoreReasons?.specificity.quote).toContain("340 заказов");
  // The app reads an empty quote as "it is missing".
  expect(Object.values(strong.scoreReasons ?? {}).filter(({ quote }) => !quote)).toEqual([]);
  // Even a strong answer is given one thing to work on.
  expect(strong.growthPoints).toHaveLength(1);
});

test("only a few words that have nothing to do with the task are beside it", () => {
  const isOnTopic = (text: string) => write(text).relevance.onTopic;
  // Eight words, below the twenty from which an answer may go its own way, and none of them from
  // the task.
  expect(isOnTopic("Вчера было сыро, и собака убежала в лес.")).toBe(false);
  // «Попросил» begins with the same five letters as «Попросите» in the task, and five letters are
  // what is compared.
  expect(isOnTopic("Попросил бы добавить мне денег.")).toBe(true);
  const situations = coachTexts.scenarios.filter(({ id }) => isSituationKey(id));
  const takes = situations.flatMap((situation) => situation.takes as { transcript?: string }[]);
  const answers = takes.flatMap(({ transcript }) => transcript ?? []);
  // An empty list would satisfy the next line without testing anything.
  expect(answers.length).toBeGreaterThan(20);
  // The situations' own answers are all put to the salary task here, so they must get by through
  // their length, a shared word or a wish.
  expect(answers.filter((answer) => !isOnTopic(answer))).toEqual([]);
});

/** Everything that the coach says in its own words. */
const remarksOn = ({ summary, strengths, growthPoints, scoreReasons, semantics }: CoachAnalysis) =>
  [summary, ...strengths, ...growthPoints, semantics?.missing]
    .concat(Object.values(scoreReasons ?? {}).map(({ insight }) => insight))
    .join("\n");

const IMPROMPTU = { scenarioId: "impromptu" };
/**
 * The number is a word, «восемь», and must count as one all the same.
 */
const SHIFT =
  "Я повар в школьной столовой. Работаю восемь лет. Дети приходят за добавкой, и мне это приятно.";
const OPINION =
  "Я считаю, что город удобнее деревни. Рядом врачи и школы, а вечером есть куда пойти с друзьями.";
/**
 * The request comes only in the last sentence, so the coach may not say that it opens the answer.
 */
const LATE =
  "Заказов стало много, а людей в отделе прежнее число. Мы задерживаемся по вечерам. Прошу взять помощника.";
/**
 * Words that merely begin like others: «семья» is not «семь», and «часто» is not «час». Neither
 * may be taken for a number or a time.
 */
const NEAR_MISSES =
  "Я занимаюсь средствами связи. Моя семья живёт в просторном доме, и соседи часто заходят к нам на чай.";

// Each row holds an answer, what must be said of it and what would be untrue or out of place.
test.each([
  [SHIFT, /Здесь есть число/, /Добавьте.*(число|цифр)|пример/i],
  [OPINION, /Позиция названа с первой фразы/, /раньше|уже в начале|пример/i],
  [LATE, /слышна ли она уже в начале/, /с первой фразы/],
  [NEAR_MISSES, /Проверьте/, /позици|есть числ|названо время|пример/i],
  [
    "Бабушка пекла хлеб по ночам. Я проснулся и увидел её у печи. Дом для меня там, где пахнет хлебом.",
    /Проверьте, хватает/,
    /случаев мы не нашли/,
  ],
  [BREATHLESS, /В этом предложении 26 слов/, /короткие/],
])("what the coach says of an answer is true of it: %s", (text, said, notSaid) => {
  // `undefined` lets the default first attempt apply.
  const remarks = remarksOn(write(text, undefined, IMPROMPTU));
  expect(remarks).toMatch(said);
  expect(remarks).not.toMatch(notSaid);
});

// The repeated phrases come to 27 words, so length alone must not earn anything. The English text
// has length and variety, but not the language.
test.each([
  "Кошки лучше собак. ".repeat(9),
  "кошки лучше собак ".repeat(9),
  "Да",
  "The quick brown fox jumps over the lazy dog and runs far away into the deep dark woods.",
])("saying next to nothing earns neither points nor praise: %s", (text) => {
  const { scores, strengths } = write(text, undefined, IMPROMPTU);
  // The highest score is below 40, and so are all the others.
  expect(Math.max(...Object.values(scores))).toBeLessThan(40);
  expect(strengths).toEqual([]);
});

test("a quote ends where a clause ends", () => {
  const text =
    "После перехода на новую систему учёта мы сократили сборку большого заказа с 1.5 дней до четырёх часов и перестали терять коробки. Все довольны.";
  // The dot in «1.5» doesn't end the sentence, and the quote stops before «и перестали».
  expect(write(text).scoreReasons?.specificity.quote).toMatch(/с 1\.5 дней до четырёх часов$/);
});

test("the analysis of a prepared transcript says so, in its summary and beside its main quote", () => {
  const voice = { ...TASK, ...SOUND };
  // Without a plan the prepared analysis is used as it is; planned scores send the transcript
  // through the analysis of written words. Both ways must own up to it.
  for (const planned of [{}, { scores: { structure: 10 } }]) {
    const { analysis } = analyse(coachTexts, voice, { attempt: 1 }, planned);
    expect(analysis.summary).toMatch(/^Запись никто не слушал/);
    expect(coachFocusFeedback(analysis).note).toMatch(/^Это заготовка, а не ваши слова/);
  }
  expect(remarksOn(write(STRONG))).not.toContain("заготовк");
});

test("a second written attempt is told what it gained", () => {
  const { scores } = write(WEAK);
  const gained = Object.values(coachTexts.patterns.risen);
  const praise = (analysis: CoachAnalysis) =>
    analysis.strengths.filter((line) => gained.includes(line)).length;
  // Both second attempts are compared with the weak scores: the strong text has risen and gets
  // exactly one such line, the same weak text gets none.
  expect(praise(write(STRONG, { attempt: 2, before: scores }))).toBe(1);
  expect(praise(write(WEAK, { attempt: 2, before: scores }))).toBe(0);
});

test("a recording with fewer pauses gets a better prepared answer, and keeps its speaker", () => {
  const scoreOf = ({ analysis }: ReturnType<typeof speak>) => analysis.scores.goalFit;
  expect(scoreOf(speak(measured(0)))).toBeGreaterThan(scoreOf(speak(measured(9))));

  const first = speak(measured(9));
  // The speaker is handed on from the first take, as a second attempt continues that person's
  // story in other words.
  const second = speak(measured(0), { attempt: 2, speaker: first.speaker });
  expect(second.speaker).toBe(first.speaker);
  expect(second.transcript).not.toBe(first.transcript);
});

const PHRASE = { scenarioId: "diagnosis-self-intro", firstRunPhrase: true as const };

test("who says the phrase about oneself again, in whichever way, has gained", () => {
  // Two lengths of pause, each followed by the three variants, give six pairs of takes.
  for (const pauseSec of [0, 9]) {
    const first = speak({ ...PHRASE, ...measured(pauseSec) });
    for (const firstRunVariant of ["direct", "strengthFirst", "withExample"] as const) {
      const place = { attempt: 2, speaker: first.speaker };
      const second = speak({ ...PHRASE, ...measured(pauseSec), firstRunVariant }, place);
      const gain = overallScore(second.analysis.scores) - overallScore(first.analysis.scores);
      // From five points on, the app calls a take better.
      expect(gain, first.speaker).toBeGreaterThanOrEqual(5);
    }
  }
});

test.each([
  ["Меня зовут Анна, я рисую карты для музеев и парков.", "Умею упрощать."],
  ["Я Ольга, учитель.", "У меня получается просто объяснять сложное, например дроби."],
])("the phrasings of a written phrase begin with what their names say: %s", (who, strength) => {
  // The phrasings must come out the same in whichever order the two parts were written.
  for (const text of [`${who} ${strength}`, `${strength} ${who}`]) {
    expect(write(text, undefined, PHRASE).firstRunVariants).toMatchObject({
      direct: `${who} ${strength}`,
      strengthFirst: `${strength} ${who}`,
    });
  }
});

test("whatever the task and the attempt, the app can read the analysis, its quotes and its tip", () => {
  // The scenario "first-run" is asked for under another id with a flag, so it is translated here.
  // The last three tasks have ids added by hand, and their order matters to the final check.
  const tasks = [
    ...coachTexts.scenarios.map(({ id }) =>
      id === "first-run"
        ? { scenarioId: "diagnosis-self-intro", firstRunPhrase: true as const }
        : { scenarioId: id },
    ),
    { scenarioId: "erudition-synonyms", scenarioTitle: "Синонимы: быстрый на «П»" },
    { scenarioId: "speech-structure-review" },
    { scenarioId: "ai-mentor" },
  ];
  for (const task of tasks) {
    // Three pauses by two attempts give six prepared answers per task.
    const spoken = [0, 3, 9].flatMap((pauseSec) =>
      [1, 2].map((attempt) => speak({ ...task, ...measured(pauseSec) }, { attempt })),
    );
    // From a single word up to 3380 words without a full stop.
    const typed = [WEAK, STRONG, "Да", BREATHLESS, BREATHLESS.repeat(130)].map((text) => ({
      transcript: text,
      analysis: write(text, { attempt: 1 }, task),
    }));
    for (const { transcript, analysis } of [...spoken, ...typed]) {
      expect(v.safeParse(coachAnalysisSchema, analysis).issues, transcript).toBeUndefined();
      // Catches a gap such as {name} left unfilled in a template, and a missing value joined into
      // a text.
      expect(JSON.stringify(analysis) + transcript).not.toMatch(/\{\w+\}|undefined/);
      const quotes = Object.values(analysis.scoreReasons ?? {}).map(({ quote }) => quote);
      // Case is ignored, since a quote may begin with a capital that the transcript lacks. An
      // empty quote passes.
      for (const quote of quotes) expect(transcript.toLowerCase()).toContain(quote.toLowerCase());
      expect(coachFocusFeedback(analysis), transcript).not.toHaveProperty("looseTip");
    }
  }
  // Third from the end is the synonyms task; adding a task after it would move this check to
  // another one.
  expect(speak(tasks.at(-3)).transcript).toMatch(/^(Ага. )?Проворный/);
});
