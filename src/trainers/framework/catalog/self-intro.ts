/*
 * Describes the occasions for introducing oneself and the people who listen. A situation names its
 * listeners by id, and the listeners live in one shared list, so a person who turns up at several
 * occasions is written once. Resolving those ids keeps the situation's order. A resolved listener
 * can then be put into a Russian sentence, with the verbs agreeing in number.
 */
import { lowerFirstUnlessAbbreviation } from "../../../core/first-letter";

/** Someone who hears how a person introduces themselves. */
export interface SelfIntroListener {
  /**
   * Situations refer to it, so renaming it here alone makes the listener vanish from them without
   * an error.
   */
  id: string;
  /**
   * Shown on the reel and matched when it stops, so it must be unique. It also goes into
   * sentences, which is why it has to read well in the nominative with a small first letter.
   */
  title: string;
  /** There are several of them. */
  isPlural?: true;
  /** What they hope to hear: goes on after "хочет" or "хотят". */
  wants: string;
  /**
   * Checked apart from the situation's level. "company-intro" opens at 1, but its "manager" has
   * level 2, so that meeting comes later than the others.
   */
  minLevel: number;
}

export interface SelfIntroSituation {
  /**
   * Also picks the cover in the library.
   */
  id: string;
  /**
   * Serves as the key that pairs a situation with its listeners on the reel; a second situation
   * with the same title would overwrite the first one's listeners.
   */
  title: string;
  /** What to say. */
  task: string;
  /** Who may hear it, in the order of the reel. */
  listeners: readonly string[];
  /**
   * In the present data the first listener of each situation needs no higher level than the
   * situation itself. That way a situation that opens has someone to speak to; without such a
   * listener the reel would leave it out.
   */
  minLevel: number;
}

/**
 * The order here has no effect on the reel, which follows each situation's own list. Every wants
 * text starts with an infinitive and ends without a full stop, because it is appended to "хочет"
 * or "хотят".
 */
export const SELF_INTRO_LISTENERS: readonly SelfIntroListener[] = [
  {
    id: "new-team",
    title: "Новая команда",
    wants: "представить, каково работать рядом с вами, особенно когда горят сроки",
    minLevel: 1,
  },
  {
    id: "colleagues",
    title: "Коллеги из других отделов",
    isPlural: true,
    wants: "запомнить, чем вы заняты и в какой момент вас пора звать",
    minLevel: 1,
  },
  {
    id: "client",
    title: "Клиент",
    wants: "убедиться, что его задачу поняли и не забудут на полпути",
    minLevel: 1,
  },
  {
    id: "mentor",
    title: "Наставник",
    wants: "разглядеть, где вы застряли и какой совет вам сейчас пригодится",
    minLevel: 1,
  },
  {
    id: "manager",
    title: "Руководитель",
    wants: "знать, какую работу можно отдать вам целиком и спать спокойно",
    minLevel: 2,
  },
  {
    id: "recruiter",
    title: "Рекрутер",
    wants: "за минуту найти в вашем опыте то, ради чего открыта вакансия",
    minLevel: 2,
  },
  {
    id: "audience",
    title: "Зал",
    wants: "решить, дослушать вас до конца или потихоньку заняться своими делами",
    minLevel: 2,
  },
  {
    id: "hr-director",
    title: "HR-директор",
    wants: "выяснить, что удержит вас в компании, когда пройдёт новизна",
    minLevel: 3,
  },
  {
    id: "investor",
    title: "Инвестор",
    wants: "разобраться, можно ли доверить вам деньги, если план придётся менять на ходу",
    minLevel: 3,
  },
  {
    id: "partner",
    title: "Партнёр",
    wants: "прикинуть, что вы сделаете вместе и чего не смогли бы поодиночке",
    minLevel: 3,
  },
  {
    id: "jury",
    title: "Жюри",
    wants: "унести одну деталь, по которой вас вспомнят за подсчётом баллов",
    minLevel: 3,
  },
  {
    id: "stranger",
    title: "Незнакомец на конференции",
    wants: "зацепиться за живую подробность и больше не говорить о погоде",
    minLevel: 4,
  },
  {
    id: "organizer",
    title: "Организатор",
    wants: "записать вас одной фразой, чтобы потом объявить и ничего не перепутать",
    minLevel: 4,
  },
  {
    id: "host",
    title: "Ведущий",
    wants: "услышать историю, после которой следующий вопрос напрашивается сам",
    minLevel: 4,
  },
];

/**
 * Runs from level 1 to level 4, and both reel and library keep this order. A new entry should name
 * existing listener ids: the type accepts any string, so a misspelt one passes the compiler.
 */
export const SELF_INTRO_SITUATIONS: readonly SelfIntroSituation[] = [
  {
    id: "company-intro",
    title: "Знакомство в компании",
    task: "Первый день на новом месте, вас просят представиться. Скажите, кто вы и с какими вопросами идти к вам.",
    listeners: ["new-team", "colleagues", "manager", "mentor"],
    minLevel: 1,
  },
  {
    id: "client-call",
    title: "Созвон с клиентом",
    task: "Вы впервые на созвоне с клиентом. Представьтесь и объясните, какую часть работы берёте на себя.",
    listeners: ["client", "partner", "manager"],
    minLevel: 1,
  },
  {
    id: "mentor-meeting",
    title: "Встреча с наставником",
    task: "Первая встреча, плана ещё нет. Расскажите, что вы уже умеете, где буксуете и чему хотите научиться.",
    listeners: ["mentor", "manager", "hr-director"],
    minLevel: 1,
  },
  {
    id: "interview",
    title: "Собеседование",
    task: "Вас просят коротко рассказать о себе. Выберите из опыта то, что пригодится именно на этом месте.",
    listeners: ["recruiter", "manager", "hr-director", "new-team"],
    minLevel: 2,
  },
  {
    id: "new-manager",
    title: "Новый руководитель",
    task: "В отделе сменился руководитель. Объясните, за что вы отвечаете и в чём на вас можно положиться.",
    listeners: ["manager", "hr-director", "mentor"],
    minLevel: 2,
  },
  {
    id: "before-talk",
    title: "Перед выступлением",
    task: "До вашего доклада одна минута. Назовите себя и объясните, откуда вы знаете то, о чём будете говорить.",
    listeners: ["audience", "jury", "organizer", "colleagues"],
    minLevel: 2,
  },
  {
    id: "pitch",
    title: "Питч проекта",
    task: "Первый слайд пока закрыт. Скажите, кто вы, что умеете и почему взялись именно за эту задачу.",
    listeners: ["investor", "partner", "jury", "client"],
    minLevel: 3,
  },
  {
    id: "career-change",
    title: "Смена профессии",
    task: "Вы меняете профессию. Расскажите, что берёте с собой из прежней и что уже успели сделать в новой.",
    listeners: ["recruiter", "manager", "mentor", "hr-director"],
    minLevel: 3,
  },
  {
    id: "networking",
    title: "Нетворкинг",
    task: "Перерыв, у кофейного столика вы вдвоём. Представьтесь так, чтобы разговор захотелось продолжить.",
    listeners: ["stranger", "organizer", "partner", "client"],
    minLevel: 4,
  },
  {
    id: "podcast-guest",
    title: "Гость подкаста",
    task: "Запись пошла, микрофон у вас. Расскажите о себе так, чтобы слушатель проехал свою остановку.",
    listeners: ["host", "audience", "organizer"],
    minLevel: 4,
  },
];

/**
 * Gives undefined for an unknown id, which situationListeners relies on to leave it out.
 */
const findSelfIntroListener = (id: string) =>
  SELF_INTRO_LISTENERS.find((listener) => listener.id === id);

/**
 * flatMap drops and maps in one pass: a found listener is added as it is, and a missing one
 * becomes an empty array, which adds nothing. With ["client", "nobody", "manager"] the result is
 * the client and the manager, in that order.
 */
export const situationListeners = ({ listeners }: SelfIntroSituation): SelfIntroListener[] =>
  listeners.flatMap((id) => findSelfIntroListener(id) ?? []);

/** Within a sentence: "коллеги из других отделов", but "HR-директор". */
export const listenerInSentence = ({ title }: Pick<SelfIntroListener, "title">) =>
  lowerFirstUnlessAbbreviation(title);

/** "Слушает: клиент — хочет убедиться, что …" */
export function listenerLine(listener: SelfIntroListener): string {
  // Both verbs are chosen together so they can't disagree. What matters is grammatical number:
  // "Новая команда" is many people but has no isPlural and takes "Слушает … хочет", while "Коллеги
  // из других отделов" takes "Слушают … хотят".
  const [listens, wants] = listener.isPlural ? ["Слушают", "хотят"] : ["Слушает", "хочет"];
  return `${listens}: ${listenerInSentence(listener)} — ${wants} ${listener.wants}`;
}
