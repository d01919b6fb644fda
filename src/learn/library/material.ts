/*
 * Answers questions about a single material from its fields: its nature, its labels, its length
 * and what to practise next. Small predicates on type, kind, tags and media type come first, and
 * the label functions ask them in a fixed order, since one material may satisfy several. Length
 * goes through one function that gives whole minutes, which the short filter and the meta line
 * share. Nothing here keeps state or changes the material.
 */
import type { KnowledgeItem } from "../../api/learn/knowledge";
import { normalizeForMatch } from "../../core/stem-ru";
import { formatDuration } from "../../voice/mic/audio";

/* What a material is, what it is called and how long it takes. */

export const normalizedTags = ({ tags = [] }: KnowledgeItem) =>
  tags.map(normalizeForMatch).filter(Boolean);

const lower = (text: string | null | undefined) => (text ?? "").toLowerCase();
/**
 * Tags are only lower-cased here, not normalised as in normalizedTags, so the spelling must match
 * otherwise.
 */
const anyTag = ({ tags = [] }: KnowledgeItem, matches: (tag: string) => boolean) =>
  tags.some((tag) => matches(lower(tag)));

export const isTongueTwister = ({ type }: KnowledgeItem) => type === "tongue_twister";

export function isPodcastMaterial(material: KnowledgeItem): boolean {
  const { kind, type, title, summary, phrase } = material;
  // An article may speak of podcasts and be none.
  const isCalledSo = () => /подкаст|podcast/.test(lower([title, summary, phrase].join(" ")));
  // Kind, type or a tag settles it. The words in the title, summary or phrase count only when the
  // material has sound.
  return (
    lower(kind) === "podcast" ||
    lower(type) === "podcast" ||
    anyTag(material, (tag) => tag.includes("podcast") || tag === "подкаст") ||
    (hasSound(material) && isCalledSo())
  );
}

const PRACTICE_TYPES = ["quiz", "tongue_twister", "phrase"];

export const isPracticeMaterial = ({ kind, type }: KnowledgeItem) =>
  lower(kind) === "practice" ||
  /practice|exercise/.test(lower(type)) ||
  PRACTICE_TYPES.includes(lower(type));

export const isBookMaterial = ({ kind }: KnowledgeItem) => kind === "book";

/**
 * A podcast is excluded by its kind alone. One known by its tag or title still counts as an
 * article and so can stand in two tabs.
 */
export const isArticleMaterial = (material: KnowledgeItem) =>
  !isBookMaterial(material) && lower(material.kind) !== "podcast" && !isPracticeMaterial(material);

export const isDictionMaterial = (material: KnowledgeItem) =>
  !isTongueTwister(material) &&
  (anyTag(material, (tag) => tag === "diction") || material.type === "audio_exercise");

const CHECKLIST_TAGS = ["checklist", "чек лист", "чеклист"];

/**
 * Compares normalised tags, so "Чек-лист" is recognised although the list holds no hyphenated
 * form.
 */
const isChecklistMaterial = (material: KnowledgeItem) =>
  normalizedTags(material).some((tag) => CHECKLIST_TAGS.includes(tag));

const isVideoMaterial = ({ type, mediaMimeType }: KnowledgeItem) =>
  lower(type).includes("video") || (mediaMimeType ?? "").startsWith("video/");

const isAudioMaterial = ({ type, mediaMimeType }: KnowledgeItem) =>
  ["audio_exercise", "audio"].includes(lower(type)) || (mediaMimeType ?? "").startsWith("audio/");

/** An address that says nothing of its content may well be a sound. */
const hasSound = (material: KnowledgeItem) =>
  isAudioMaterial(material) ||
  Boolean(material.mediaUrl && !material.mediaMimeType && !isVideoMaterial(material));

export const hasMaterialPdf = ({ hasPdf, pdfUrl }: KnowledgeItem) => hasPdf || Boolean(pdfUrl);
export const isCompletedMaterial = (one: KnowledgeItem) => one.progressStatus === "completed";
export const isViewedMaterial = (one: KnowledgeItem) => one.progressStatus === "viewed";

/** Whoever has come to the end of its text is through with it. */
export const completesOnReadEnd = (material: KnowledgeItem) =>
  !isTongueTwister(material) &&
  material.type !== "quiz" &&
  !isVideoMaterial(material) &&
  !isAudioMaterial(material) &&
  !isPodcastMaterial(material);

/**
 * The first match names the material, so the order matters: a book with a PDF is called a book,
 * and a podcast keeps its name whatever file comes with it.
 */
export function materialTypeLabel(material: KnowledgeItem): string {
  const { type } = material;
  if (type === "phrase") return "Фраза";
  if (type === "quiz") return "Квиз";
  if (isPodcastMaterial(material)) return "Подкаст";
  if (isVideoMaterial(material)) return "Видео";
  if (isChecklistMaterial(material)) return "Чек-лист";
  if (isBookMaterial(material)) return "Книга";
  if (hasMaterialPdf(material)) return "PDF";
  if (type === "audio_exercise") return "Дикция";
  if (isAudioMaterial(material)) return "Аудио";
  return type.includes("image") ? "Карточка" : "Статья";
}

/** What one does with it. */
export function materialActionLabel(material: KnowledgeItem): string {
  const { type } = material;
  // Something to read comes first here, so even a podcast with a PDF is to be read.
  if (hasMaterialPdf(material) || isBookMaterial(material)) return "Прочитать";
  if (type.includes("video")) return "Посмотреть";
  if (isPodcastMaterial(material) || type === "audio_exercise") return "Послушать";
  if (type === "tongue_twister" || type === "phrase") return "Тренировка";
  if (anyTag(material, (tag) => /checklist|запом|flash/.test(tag))) return "Запомнить";
  return isPracticeMaterial(material) ? "Тренировка" : "Изучить";
}

const SHEET_LABELS: Record<string, string> = {
  phrase: "Фраза",
  audio_exercise: "Дикция",
  video_exercise: "Видео",
  quiz: "Квиз",
};

export function materialSheetLabel(material: KnowledgeItem): string | undefined {
  if (isPodcastMaterial(material)) return "Подкаст";
  const { type } = material;
  // Undefined means that the sheet has no special label for this type.
  return SHEET_LABELS[type] ?? (type.includes("image") ? "Материал" : undefined);
}

/** Whole minutes; undefined when nobody knows. */
export function materialMinutes({
  durationSec = 0,
  estimatedReadingMinutes = 0,
}: KnowledgeItem): number | undefined {
  // A media length wins over the reading estimate. It is rounded to the nearest minute but never
  // to zero: 29 s gives 0, raised to 1.
  if (isLength(durationSec)) return Math.max(1, Math.round(durationSec / 60));
  // Reading time is rounded up: 4.2 becomes 5.
  if (isLength(estimatedReadingMinutes)) return Math.max(1, Math.ceil(estimatedReadingMinutes));
  return undefined;
}

/**
 * Zero, negative, NaN and infinite values all count as unknown.
 */
const isLength = (value: number) => Number.isFinite(value) && value > 0;

const SHORT_MATERIAL_MINUTES = 10;

/**
 * An unknown length becomes Infinity, so it is never short; exactly ten minutes is.
 */
export const isShortMaterial = (material: KnowledgeItem) =>
  (materialMinutes(material) ?? Infinity) <= SHORT_MATERIAL_MINUTES;

/**
 * Expects whole minutes: 62 gives 1 hour and 2 minutes, and 60 gives the hour alone.
 */
function minutesText(total: number): string {
  const hours = Math.floor(total / 60);
  const minutes = total % 60;
  if (hours === 0) return `${minutes} мин`;
  return minutes === 0 ? `${hours} ч` : `${hours} ч ${minutes} мин`;
}

export function materialDurationText(material: KnowledgeItem): string | undefined {
  const minutes = materialMinutes(material);
  return minutes === undefined ? undefined : minutesText(minutes);
}

export const materialMetaLine = (material: KnowledgeItem) =>
  [materialTypeLabel(material), materialDurationText(material)].filter(Boolean).join(" · ");

/** The length to the second, and what one does all that time. */
export function materialDurationChip(
  material: KnowledgeItem,
): { text: string; label: string } | undefined {
  const { durationSec = 0, estimatedReadingMinutes = 0, type, kind, mediaMimeType } = material;
  // Uses the exact seconds rather than materialMinutes, so 65 s reads 1:05 here but one minute in
  // the meta line.
  if (isLength(durationSec)) {
    const text = clockText(Math.round(durationSec));
    const nature = lower([type, kind, mediaMimeType].join(" "));
    // Sound is tested before video, so a material that mentions both is to be listened to. A
    // failed test gives false and lets the next word apply.
    const heard = /audio|podcast/.test(nature) && "Слушать";
    const seen = nature.includes("video") && "Смотреть";
    return { text, label: `${heard || seen || "Длительность"}: ${text}` };
  }
  if (!isLength(estimatedReadingMinutes)) return undefined;
  const minutes = Math.ceil(estimatedReadingMinutes);
  // The text turns long times into hours while the label stays in minutes: 60 gives "≈ 1 ч" and
  // "примерно 60 мин".
  return { text: `≈ ${minutesText(minutes)}`, label: `Читать: примерно ${minutes} мин` };
}

/**
 * Below an hour the shared formatter is enough. From 3600 s on, hours are split off: 3725 s is 62
 * minutes and 5 s, so 1:02:05.
 */
function clockText(total: number): string {
  if (total < 3600) return formatDuration(total);
  const twoDigits = (value: number) => String(value).padStart(2, "0");
  const minutes = Math.floor(total / 60);
  return `${Math.floor(minutes / 60)}:${twoDigits(minutes % 60)}:${twoDigits(total % 60)}`;
}

const isHeard = (material: KnowledgeItem) =>
  isPodcastMaterial(material) || isAudioMaterial(material);

export function materialDoneLabel(material: KnowledgeItem, showXp: boolean): string {
  const done = isVideoMaterial(material) ? "Просмотрено" : "Изучено";
  // Being heard outweighs being seen, so a video podcast is marked as listened to.
  return `${isHeard(material) ? "Прослушано" : done}${showXp ? " · +XP" : ""}`;
}

export function materialAutoMarkHint(material: KnowledgeItem, showXp: boolean): string {
  const done = isVideoMaterial(material) ? "досмотрите до конца" : "дочитаете до конца";
  // Same precedence as in materialDoneLabel, so that the hint and the label name the same
  // activity.
  const phrase = isHeard(material) ? "дослушаете до конца" : done;
  const rest = showXp ? "За отметку начислим XP в профиль." : "Кнопка ниже отметит сразу.";
  return `Отметим сами, когда ${phrase}. ${rest}`;
}

export interface MaterialNextStep {
  target: "trainer" | "practice" | "diction";
  title: string;
  body: string;
  cta: string;
}

/**
 * The tags are compared with normalised ones, so they must be written in that form: "тренажер"
 * also catches "Тренажёр".
 */
const NEXT_STEPS: Record<
  MaterialNextStep["target"],
  { tags: string[]; body: string; cta: string }
> = {
  trainer: {
    tags: ["trainer", "тренажер", "impromptu", "экспромт"],
    body: "Минута в тренажёре: вам выпадет вопрос, ответьте вслух. Разбор покажет, что получилось.",
    cta: "Открыть тренажёр",
  },
  practice: {
    tags: ["practice", "практика"],
    body: "Практика дня займёт несколько минут и закрепит прочитанное.",
    cta: "К практике дня",
  },
  diction: {
    tags: ["diction", "дикция"],
    body: "Проговорите скороговорки вслух, и материал сразу перейдёт в речь.",
    cta: "Открыть скороговорки",
  },
};
const TARGETS = Object.keys(NEXT_STEPS) as MaterialNextStep["target"][];

/** What to practise after it: its first tag that leads somewhere decides. */
export function materialNextStep(
  material: KnowledgeItem,
  enabled: Record<MaterialNextStep["target"], boolean>,
): MaterialNextStep | undefined {
  // Walks the material's tags, not the targets, so the material's own tag order decides. Tags that
  // lead nowhere give undefined and are skipped below.
  const targets = normalizedTags(material).map((tag) =>
    TARGETS.find((target) => NEXT_STEPS[target].tags.includes(tag)),
  );
  // The diction mode counts only when no tag leads anywhere, and a blank one does not count.
  const target = targets.find(Boolean) ?? (material.dictionMode?.trim() ? "diction" : undefined);
  // The choice is made before this check, so a disabled target gives no step at all instead of the
  // next best one.
  if (!target || !enabled[target]) return undefined;
  const { body, cta } = NEXT_STEPS[target];
  return { target, title: "Попробуйте прямо сейчас", body, cta };
}
