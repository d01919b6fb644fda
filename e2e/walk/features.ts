/* What the walk knows of each feature that records, sends or counts: one line for each. */

interface Feature {
  /** The control that leads into it. */
  entry: RegExp;
  /** Switches without which it sends nothing in the classic preset. */
  flags?: string[];
  /** Its own controls that lead towards a take, and those that end one. */
  onward?: RegExp;
  ending?: RegExp;
  /** What listens only as long as it is held. */
  held?: RegExp;
  /** Its own words for "saved" or "sent": from then on the take must reach the server. */
  promise?: RegExp;
  /** The fields of a JSON body that hold a recording and its id, when it has an upload of its own. */
  upload?: Upload;
  /** Paths that add to a counter or to somebody's points, and must do so once. */
  counted?: string[];
  /** They count the day, however often it is sent, so a save needs no key to go out again. */
  isCountedByDay?: boolean;
}

export interface Upload {
  audio: string;
  id: string;
}

/** What holds for all of them, so that a line only needs what is its own. */
const COMMON = {
  // "Сохранена на экране" promises neither the device nor the server, and what is checked "здесь" goes
  // once its own trainer is opened again. So does that of the word games: "не получился, но запись
  // сохранена", "запись в очереди" (in small letters).
  promise:
    /(?<!, но )[Зз]апись сохранена(?! на экране| — проверим её здесь)[^.\n]*|([Зз]апись|Текст) (ожидает обработки|отправлена)|Запись в очереди|[Рр]азбор придёт позже|появится\sв\s«(Практике|Самопрезентации)»/,
  ending: /^(Готово|Закончить|Завершить)/,
  upload: { audio: "audioBase64", id: "clientSessionId" },
  counted: ["quotas/consume", "trainer/rounds", "coach-progress", "xp/share"],
};

export const IMPROMPTU: Feature = { entry: /экспромт/i, flags: ["impromptu_ai"] };

export const FEATURES: Feature[] = [
  { entry: /^(Убеждение|Ситуаци)/, onward: /^(Говорить|Ответить$|Получить разбор|Записать)/ },
  { entry: /^Выступление/, onward: /^(Читать в роли|Начать телесуфлёр)/ },
  {
    entry: /^Дикция/,
    onward: /^(Прочитать вслух|Послушать себя|Чётко)/,
    ending: /^Остановить запись/,
    counted: ["diction/attempts"],
  },
  { entry: /^Самопрезентация|Минута о себе/, onward: /^Отправить (на разбор|ещё раз)/ },
  {
    entry: /^(Разминка|Голос и дыхание)/,
    onward: /^Пропустить шаг/,
    counted: ["me/voice-warmup"],
    isCountedByDay: true,
  },
  {
    entry: /^Пересказ/,
    flags: ["retell_v1"],
    onward: /^Пересказать$/,
    upload: { audio: "audioBase64", id: "clientRoundId" },
  },
  {
    entry: /^Словарный запас/,
    flags: ["erudition_v1"],
    onward: /^(Начать (минуту|небылицу)|Дальше$)/,
  },
  {
    entry: /^AI-наставник/,
    flags: ["practice_ai_mentor"],
    onward: /^(Начать диалог|Удерживайте|Перебить$)/,
    held: /^(Удерживайте|Перебить$)/,
  },
  {
    entry: /^Живая речь/,
    flags: ["live_speech_v1", "live_speech_talk_v1"],
    onward: /^(Принимаю|Начать запись)/,
    ending: /^Стоп/,
  },
  {
    entry: /^Влияние и Отношения/,
    flags: ["dialogs_v1", "dialogs_hybrid_v1"],
    onward: /^(Начать|Продолжить) разговор|^Ответить голосом/,
    upload: { audio: "audioBase64", id: "turnId" },
  },
  {
    entry: /^(Найти соперника|Лига недели)/,
    flags: ["league_v1", "duels_v1", "duel_matchmaking_v1"],
    onward: /^(Темп скороговорки|Принять (вызов|правила)|Я готов|Начать раунд)/,
    counted: ["answers", "attempt"],
  },
  {
    entry: /^Курсы/,
    onward: /^(Продолжить: |Пройти проверку|Следующий вопрос|Отправить (на проверку|повторно))/,
    counted: ["assessment-submissions"],
  },
  IMPROMPTU,
];

/** A level challenge's verdict is asked for this long, also when a take never reaches the server. */
export const VERDICT = { path: /\/level-challenges\/\w+\/finish$/, limitMs: 4 * 60_000 };

/** Nothing leads into it: whoever is new begins there. */
export const FIRST_RUN = {
  onward: /^(Скажите фразу о себе|Сказать сильнее$|Смотреть$)/,
};

const lines: Partial<Feature>[] = [COMMON, FIRST_RUN, ...FEATURES];

/** Matches what any line says in this column. */
export function wordsOf(column: "onward" | "ending" | "held" | "promise"): RegExp {
  const sources = lines.flatMap((line) => line[column]?.source ?? []);
  return new RegExp(sources.join("|") || "(?!)");
}

export const FLAGS = lines.flatMap(({ flags }) => flags ?? []);
export const UPLOADS = lines.flatMap(({ upload }) => upload ?? []);
export const COUNTED_PATHS = lines.flatMap(({ counted }) => counted ?? []);
export const COUNTED_BY_DAY = lines.flatMap((line) => (line.isCountedByDay && line.counted) || []);
