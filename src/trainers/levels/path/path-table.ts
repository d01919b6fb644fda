/*
 * Holds the fixed texts and day counts that describe each trainer's levels: how a level is played,
 * what it opens and how long it usually takes. The path model looks a trainer up by its key, then
 * a level by its number, and fits these fragments into its own sentences, so their grammar and
 * case matter. Lines about retelling and one about stories are built from shared constants when
 * the module loads, which keeps their numbers in step with those constants.
 */
import type { RetellLevel } from "../../../api/schemas/retell";
import {
  RETELL_QUICK_READ_SEC,
  RETELL_SIZES,
  STORY_TURN_SECONDS,
} from "../../../api/trainers/trainer-constants";
import type { TrainerKey } from "../../../core/trainer-key";

/**
 * Fragments for one rung of the ladder. Only game is required, because the first level is where
 * everyone starts: it opens nothing and needs no days. The caption simply leaves out a days part
 * that is missing, while at the top level a missing count is replaced by the words about a trial
 * after the master level. So leaving a count out is a valid choice and not the same as writing 0
 * days in the caption.
 */
interface PathLevel {
  /** How the trainer is played at this level. */
  game: string;
  /** Follows "откроет". */
  opens?: string;
  /** Days of practice that it usually takes; for the top level, after the master's. */
  days?: number;
  /** The same under the rules before version 3. */
  olderDays?: number;
}

/**
 * What is told about a trainer as a whole. When selfLine is absent and some requirement is
 * self-rated, the model uses its general sentence about self-rating instead; when no requirement
 * is self-rated, selfLine isn't shown at all.
 */
interface TrainerPath {
  /**
   * Both times follow the word «обычно» in a caption and bring their own "≈". They are read only
   * under rules version 3 and later; the older rules use one shared time to the master level and
   * none to the top.
   */
  timeToMaster: string;
  timeToTop: string;
  /** Which of its steps people rate themselves. */
  selfLine?: string;
  /**
   * Keyed by the level number itself, starting from 1, not by a position from 0. The type is
   * partial, so a lookup may give undefined and readers have to allow for it.
   */
  levels: Partial<Record<number, PathLevel>>;
}

/**
 * The noun form «слов» is fixed, so the word counts in RETELL_SIZES must be numbers that take it,
 * such as 50 but not 51 or 52.
 */
const wordsToRetell = (level: RetellLevel) => `${RETELL_SIZES[level].words} слов`;
/**
 * The reading time defaults to the one that belongs to the text size. Level 4 of "retell" passes
 * its own seconds: reading(3, RETELL_QUICK_READ_SEC) keeps the length of the level 3 text and
 * changes only the time. The form «секунд» is fixed here too, with the same demand on the number.
 */
const reading = (level: RetellLevel, seconds = RETELL_SIZES[level].readSec) =>
  `${wordsToRetell(level)}: ${seconds} секунд на чтение`;

/**
 * The record type asks for an entry for each trainer key, so adding a trainer means adding its
 * path here. Levels 2 to 6 all have opens, which the model needs to finish «откроет …» for the
 * next level; it is written in the accusative, as in «слушателя «Инвестор»». No level 6 has
 * olderDays, and some middle levels lack it too, such as level 3 of "diagnosis", whose older
 * caption therefore goes without days. The days of level 6 start anew after the master level, so
 * 40 may follow 45, as in "voice_warmup".
 */
export const TRAINER_PATH_TABLE: Record<TrainerKey, TrainerPath> = {
  trainer: {
    timeToMaster: "≈ 4 месяца",
    timeToTop: "≈ 8 месяцев",
    levels: {
      1: { game: "Минута ответа" },
      2: { game: "Минута без подготовки", opens: "ответы без подготовки", days: 4, olderDays: 3 },
      3: {
        game: "Плюс вопрос по вашему ответу",
        opens: "вопрос после ответа",
        days: 10,
        olderDays: 5,
      },
      4: { game: "Две минуты без подготовки", opens: "две минуты ответа", days: 20, olderDays: 8 },
      5: {
        game: "Две минуты, без подсказок",
        opens: "звание «Мастер экспромта»",
        days: 35,
        olderDays: 12,
      },
      6: { game: "Тема и сторона спора — с барабана", opens: "звание «Гуру экспромта»", days: 40 },
    },
  },
  tongue: {
    timeToMaster: "≈ 4 месяца",
    timeToTop: "≈ 7 месяцев",
    selfLine: "«Чётко» — по вашей оценке",
    levels: {
      1: { game: "Медленно, с образцом" },
      2: {
        game: "Обычный темп, все четыре режима",
        opens: "все четыре режима",
        days: 4,
        olderDays: 2,
      },
      3: { game: "Быстро, без образца", opens: "быстрый темп", days: 10, olderDays: 4 },
      4: {
        game: "Сложные сочетания, слушает распознавание",
        opens: "проверку распознаванием",
        days: 25,
        olderDays: 7,
      },
      5: {
        game: "Тексты целиком, три раза без остановки",
        opens: "звание «Мастер дикции»",
        days: 45,
        olderDays: 14,
      },
      6: { game: "Марафон: десять карточек подряд", opens: "звание «Гуру дикции»", days: 50 },
    },
  },
  diagnosis: {
    timeToMaster: "≈ 6 месяцев",
    timeToTop: "≈ 1 год",
    levels: {
      1: { game: "Минута, четыре шага рассказа на экране" },
      2: {
        game: "45 секунд, «Рекрутер» и «Новая команда»",
        opens: "слушателей «Рекрутер» и «Новая команда»",
        days: 4,
        olderDays: 2,
      },
      3: { game: "30 секунд, «Инвестор»", opens: "слушателя «Инвестор»", days: 10 },
      4: {
        game: "Без подготовки, потом вопрос слушателя",
        opens: "вопрос слушателя",
        days: 20,
        olderDays: 5,
      },
      5: {
        game: "Случайные слушатель и ситуация",
        opens: "звание «Мастер самопрезентации»",
        days: 35,
        olderDays: 10,
      },
      6: {
        game: "Трудный слушатель и вопрос с подвохом",
        opens: "звание «Гуру самопрезентации»",
        days: 40,
      },
    },
  },
  situation: {
    timeToMaster: "≈ 4 месяца",
    timeToTop: "≈ 8 месяцев",
    levels: {
      1: { game: "Собеседник «Дружелюбный», подсказки начала" },
      2: {
        game: "«Спешит»: на всё одна минута",
        opens: "собеседника «Спешит»",
        days: 4,
        olderDays: 2,
      },
      3: {
        game: "«Сомневается»: два вопроса подряд",
        opens: "собеседника «Сомневается»",
        days: 10,
        olderDays: 4,
      },
      4: { game: "«Жёсткий»: два возражения", opens: "собеседника «Жёсткий»", days: 20 },
      5: {
        game: "«Жёсткий», три раунда",
        opens: "звание «Мастер убеждения»",
        days: 35,
        olderDays: 12,
      },
      6: { game: "Трудный собеседник — с барабана", opens: "звание «Гуру убеждения»", days: 40 },
    },
  },
  speech: {
    timeToMaster: "≈ 4 месяца",
    timeToTop: "≈ 8 месяцев",
    levels: {
      1: { game: "Весь текст на экране, суфлёр идёт сам" },
      2: { game: "Пять ролей и своя речь", opens: "пять ролей и свою речь", days: 4, olderDays: 2 },
      3: {
        game: "На экране только главные слова",
        opens: "режим «Только главные слова»",
        days: 10,
      },
      4: { game: "На экране только план", opens: "режим «Только план»", days: 20, olderDays: 6 },
      5: {
        game: "Без текста, три минуты",
        opens: "звание «Мастер выступления»",
        days: 35,
        olderDays: 10,
      },
      6: {
        game: "Тема от Sanvel: минута на план, три минуты речи",
        opens: "звание «Гуру выступления»",
        days: 40,
      },
    },
  },
  retell: {
    timeToMaster: "≈ 4 месяца",
    timeToTop: "≈ 7 месяцев",
    levels: {
      1: { game: reading(1) },
      2: { game: reading(2), opens: `тексты на ${wordsToRetell(2)}`, days: 4 },
      3: { game: reading(3), opens: `тексты на ${wordsToRetell(3)}`, days: 10 },
      4: {
        game: reading(3, RETELL_QUICK_READ_SEC),
        opens: `чтение за ${RETELL_QUICK_READ_SEC} секунд`,
        days: 20,
        olderDays: 5,
      },
      5: { game: "Текст звучит один раз", opens: "пересказ на слух", days: 40, olderDays: 8 },
      6: { game: "На слух, и все цифры — точно", opens: "звание «Гуру пересказа»", days: 50 },
    },
  },
  voice_warmup: {
    timeToMaster: "≈ 5 месяцев",
    timeToTop: "≈ 9 месяцев",
    levels: {
      1: { game: "Три упражнения по минуте" },
      2: {
        game: "Следим, насколько ровно звучит «м-м-м»",
        opens: "счёт ровности",
        days: 5,
        olderDays: 3,
      },
      3: {
        game: "«Ням-ням», «Мой-май-мей» и диапазон",
        opens: "«Ням-ням» и «Мой-май-мей»",
        days: 18,
      },
      4: {
        game: "Разминка перед выступлением, 5 минут",
        opens: "разминку перед выступлением",
        days: 35,
      },
      5: {
        game: "Без подсказки дыхания",
        opens: "звание «Мастер голоса»",
        days: 45,
        olderDays: 30,
      },
      6: { game: "Свой комплекс упражнений", opens: "звание «Гуру голоса»", days: 40 },
    },
  },
  erudition: {
    timeToMaster: "≈ 4 месяца",
    timeToTop: "≈ 7 месяцев",
    selfLine: "Небылица — по вашей оценке",
    levels: {
      1: { game: `Минута на синонимы, ${STORY_TURN_SECONDS} секунд на подсказку` },
      2: {
        game: "Половина списка, 10 секунд на подсказку",
        opens: "половину списка",
        days: 4,
        olderDays: 2,
      },
      3: {
        game: "Весь список, 8 секунд",
        opens: "весь список и рекорды по буквам",
        days: 10,
        olderDays: 4,
      },
      4: {
        game: "Небылица: 6 секунд на подсказку",
        opens: "быструю небылицу",
        days: 20,
        olderDays: 7,
      },
      5: {
        game: "Три слова подряд, 5 секунд",
        opens: "звание «Мастер словарного запаса»",
        days: 35,
        olderDays: 12,
      },
      6: {
        game: "Пять слов подряд, 4 секунды",
        opens: "звание «Гуру словарного запаса»",
        days: 40,
      },
    },
  },
};
