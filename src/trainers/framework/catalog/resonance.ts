/*
 * Keeps the sounds used for the resonance step and decides which of them are on offer. A basic
 * list is always there, and a switch adds a second one behind it. Two of the lookups follow that
 * switch, by id or by title, while a third searches the basic list alone. The default exercise
 * belongs to the basic list, so it can be found whichever way the switch stands.
 */
import { practiceContentMoreEnabled } from "../../../ui/switches/switches";

/** A sound to hold, which makes the face ring along. */
export interface ResonanceExercise {
  /** Also names the picture of its step. */
  id: string;
  /**
   * Doubles as a lookup key, because the reel hands back a title and not an id. It must be unique
   * across both lists; the cue can't serve for this, as "hum" and "chewing-hum" share "м-м-м".
   */
  title: string;
  /** The sound itself. */
  cue: string;
  /**
   * Tells the person what to do, where the title only names the exercise: "Тяните «м-м-м» на одной
   * высоте" against "«М-м-м» на одной высоте".
   */
  heading: string;
  instruction: string;
  /**
   * Must be a whole number from 1 to 4. The warm-up library puts an exercise into the group whose
   * level is exactly equal, so a 5 would be counted in the intro yet appear in no group.
   */
  minLevel: number;
}

/**
 * Ten exercises: three each for levels 1, 2 and 3, and one for level 4. "hum" has to stay among
 * them, since DEFAULT_RESONANCE_ID points to it and findResonanceExercise looks nowhere else.
 */
const RESONANCE_EXERCISES: readonly ResonanceExercise[] = [
  {
    id: "hum",
    title: "«М-м-м» на одной высоте",
    cue: "м-м-м",
    heading: "Тяните «м-м-м» на одной высоте",
    instruction:
      "Губы сомкнуты, звук идёт в нос и в маску лица. Громкость ровная, как гудит холодильник. Вдох — и снова.",
    minLevel: 1,
  },
  {
    id: "nasal-n",
    title: "«Н-н-н» в переносицу",
    cue: "н-н-н",
    heading: "Направьте «н-н-н» в переносицу",
    instruction:
      "Рот приоткрыт, кончик языка прижат за верхними зубами. Коснитесь переносицы пальцем: под ним должно чуть гудеть.",
    minLevel: 1,
  },
  {
    id: "chewing-hum",
    title: "«М-м-м» с жеванием",
    cue: "м-м-м",
    heading: "Жуйте и гудите «м-м-м»",
    instruction:
      "Представьте, что во рту кусок яблока, и жуйте его с закрытыми губами, не торопясь. Челюсть ходит свободно, звук не прерывается.",
    minLevel: 1,
  },
  {
    id: "hum-open",
    title: "«М-м-ма» — открыть звук",
    cue: "м-м-ма",
    heading: "Откройте «м-м-м» в долгое «а»",
    instruction:
      "Сначала гудите, потом мягко опустите челюсть. «А» звучит там же, где только что дрожало «м», и ничуть не громче.",
    minLevel: 2,
  },
  {
    id: "buzz-zh",
    title: "«Ж-ж-ж» — жук у лампы",
    cue: "ж-ж-ж",
    heading: "Жужжите, как жук у лампы",
    instruction:
      "Губы чуть вперёд, зубы почти сошлись. Жук кружит на одной высоте: не улетает в темноту и не бьётся о стекло.",
    minLevel: 2,
  },
  {
    id: "vowel-glide",
    title: "Гудение по гласным",
    cue: "м-у-о-а",
    heading: "Скользите по «м-у-о-а»",
    instruction:
      "Все четыре звука уместите в один выдох, без швов между ними. Меняются только губы, а сила голоса остаётся прежней.",
    minLevel: 2,
  },
  {
    id: "nyam",
    title: "«Ням-ням» на улыбке",
    cue: "ням",
    heading: "Говорите «ням» с улыбкой",
    instruction:
      "Улыбнитесь, будто несут ваш любимый десерт, и повторяйте слог без остановки. Звук держится у передних зубов, горло отдыхает.",
    minLevel: 3,
  },
  {
    id: "moy-may-mey",
    title: "«Мой-май-мей»",
    cue: "мой-май",
    heading: "Тяните «мой», «май» и «мей»",
    instruction:
      "Каждый слог вырастает из гудящего «м». Губы работают крупно: кружок, зевок, улыбка. Нота всё время одна.",
    minLevel: 3,
  },
  {
    id: "lip-trill",
    title: "Губная трель «бр-р-р»",
    cue: "бр-р-р",
    heading: "Фыркайте губами: «бр-р-р»",
    instruction:
      "Расслабьте губы и пустите сквозь них воздух с голосом, как фыркает лошадь. Трель обрывается? Поддержите щёки пальцами.",
    minLevel: 3,
  },
  {
    id: "hum-count",
    title: "«М-м-м» и счёт до пяти",
    cue: "м-м-раз",
    heading: "Сосчитайте до пяти с гудением",
    instruction:
      "Гудите перед каждым числом: «м-м-раз», «м-м-два». Слово должно звенеть там же, где звенело «м». После пяти вдох и новый круг.",
    minLevel: 4,
  },
];

/**
 * Offered only while the switch is on. It repeats the spread of the basic list, three exercises
 * for each of the first three levels and one for the fourth, so together there are 6, 6, 6 and 2.
 * Ids and titles must not repeat those above: the basic list is searched first and would hide the
 * newcomer.
 */
const MORE_RESONANCE_EXERCISES: readonly ResonanceExercise[] = [
  {
    id: "buzz-v",
    title: "«В-в-в» — мягкий моторчик",
    cue: "в-в-в",
    heading: "Заведите моторчик «в-в-в»",
    instruction:
      "Верхние зубы едва касаются нижней губы, ей должно стать щекотно. Моторчик игрушечный: тарахтит ровно и никуда не спешит.",
    minLevel: 1,
  },
  {
    id: "buzz-z",
    title: "«З-з-з» — комариный звон",
    cue: "з-з-з",
    heading: "Звените тонко, как комар",
    instruction:
      "Уголки губ в стороны, кончик языка у нижних зубов. Комар завис на месте: звон не тает и не приближается, пока хватает воздуха.",
    minLevel: 1,
  },
  {
    id: "yawn-sigh",
    title: "Зевок и «а-а-ах»",
    cue: "а-а-ах",
    heading: "Зевните и выдохните «а-а-ах»",
    instruction:
      "Зевните во весь рот, горло раскроется само. Потом отпустите голос вниз, как сумку с плеча после долгой дороги.",
    minLevel: 1,
  },
  {
    id: "ng-hum",
    title: "«Нг-нг-нг» — звон за нёбом",
    cue: "нг-нг-нг",
    heading: "Звените «нг», не закрывая рта",
    instruction:
      "Прижмите к нёбу спинку языка, будто собираетесь сказать «г», и гудите в нос. Где-то за нёбом закачается колокольчик.",
    minLevel: 2,
  },
  {
    id: "straw-u",
    title: "«У-у-у» в трубочку",
    cue: "у-у-у",
    heading: "Гудите «у-у-у» в трубочку",
    instruction:
      "Вытяните губы, словно в них соломинка, и гудите через неё в невидимый стакан. Пузырьки бегут ровно, один за другим.",
    minLevel: 2,
  },
  {
    id: "vi-vi",
    title: "«Ви-ви» — язык вперёд",
    cue: "ви-ви",
    heading: "Посылайте «ви-ви» вперёд",
    instruction:
      "Кончик языка упирается в нижние зубы, спинка выгнута вперёд. Слоги короткие и яркие, как у жестяного свистка.",
    minLevel: 2,
  },
  {
    id: "soft-siren",
    title: "Сирена вверх-вниз",
    cue: "у-и-у",
    heading: "Пустите сирену вполголоса",
    instruction:
      "Скользите с «у» на «и» и обратно, от низкого звука к высокому и вниз. Ступенек нет. Там, где голос срывается, возьмите тише.",
    minLevel: 3,
  },
  {
    id: "bom-bom",
    title: "«Бом-бом» — колокол",
    cue: "бом-бом",
    heading: "Ударьте в колокол: «бом-бом»",
    instruction:
      "«Б» — короткий удар, «м» — долгий гул на сомкнутых губах. Дайте ему растаять и только потом бейте снова.",
    minLevel: 3,
  },
  {
    id: "la-la",
    title: "«Ла-ла-ла» на одной ноте",
    cue: "ла-ла",
    heading: "Пойте «ла-ла-ла» на одной ноте",
    instruction:
      "Рот открыт на два пальца, челюсть не двигается, работает кончик языка. Выберите удобную ноту и сидите на ней, как птица на ветке.",
    minLevel: 3,
  },
  {
    id: "whisper-voice",
    title: "Фраза из шёпота в голос",
    cue: "доброе",
    heading: "Выведите фразу из шёпота",
    instruction:
      "Скажите «Доброе утро, я вас слушаю» шёпотом, вполголоса и в полный голос. Губы во всех трёх случаях работают одинаково старательно.",
    minLevel: 4,
  },
];

/** The warm-up begins with it, and falls back on it. */
export const DEFAULT_RESONANCE_ID = "hum";

/** Among those that everybody has. */
export const findResonanceExercise = (id: string) =>
  RESONANCE_EXERCISES.find((exercise) => exercise.id === id);

/**
 * The switch is read on every call, so two calls can give different lists if it changes in
 * between. When it is on, each call builds a new array of twenty, so compare exercises by id and
 * not lists by reference. Levels run 1 to 4 and then start again at 1, which means the joined list
 * is not sorted by level.
 */
export const currentResonanceExercises = (): readonly ResonanceExercise[] =>
  practiceContentMoreEnabled()
    ? [...RESONANCE_EXERCISES, ...MORE_RESONANCE_EXERCISES]
    : RESONANCE_EXERCISES;

/**
 * Gives undefined for an exercise of the second list while the switch is off: "straw-u" is found
 * with it on and not otherwise. Callers need an answer for that case, even for an id that was
 * valid earlier.
 */
export const findResonanceById = (id: string) =>
  currentResonanceExercises().find((exercise) => exercise.id === id);

/**
 * Brings a title from the reel back to its exercise. The match is exact, quotation marks and
 * dashes included, and follows the same switch as the reel's own list.
 */
export const findResonanceByTitle = (title: string) =>
  currentResonanceExercises().find((exercise) => exercise.title === title);
