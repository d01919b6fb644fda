/*
 * Cleans what the model wrote and derives from an analysis the one next step and the history row.
 * `chooseNextAction` takes the model's own step if it can be followed; otherwise it looks at
 * score, confidence and wording, with `extractMaterialId` searching the texts for a material.
 * Practice is the last resort, so there is always a step, and `analysisHistoryDigest` stores that
 * same choice.
 */
import type { CoachAnalysis, NextAction } from "../../api/schemas/coach-analysis";
import { overallScore } from "../../api/trainers/trainer-constants";
import { shortenTitle } from "../../core/truncate";

export { overallScore };

/** What the model wrote, or null when it only filled the field: "—". */
export function cleanModelText(text: string | null | undefined): string | null {
  const trimmed = text?.trim() ?? "";
  // Hyphens, en and em dashes and spaces alone count as blank, and so does the empty string; "—
  // да" stays as it is.
  return /^[-–—\s]*$/.test(trimmed) ? null : trimmed;
}

/**
 * `flatMap` drops the blank ones, as an empty array adds nothing to the list.
 */
export const cleanModelTexts = (texts: readonly string[] | null | undefined): string[] =>
  (texts ?? []).flatMap((text) => cleanModelText(text) ?? []);

/** Nothing was said and nothing measured: only the scores are left to show. */
export const isEmptyAnalysis = ({
  transcript,
  analysis,
}: {
  transcript?: string | null;
  analysis: CoachAnalysis;
}) => !transcript?.trim() && !analysis.scoreReasons && !analysis.speechMetrics;

/** An analysis as a row of the history tells it. */
export function analysisHistoryDigest(analysis: CoachAnalysis) {
  const nextAction = chooseNextAction(analysis);
  // At most five recommendations are kept. Spreading false or undefined adds no key, so
  // `materialIds` exists only for a material step with an id.
  return {
    score: overallScore(analysis.scores),
    summary: analysis.summary,
    recommendations: analysis.growthPoints.slice(0, 5),
    ...(nextAction.kind === "material" && nextAction.id && { materialIds: [nextAction.id] }),
    nextAction,
  };
}

/**
 * Stems and word parts, matched anywhere and in either case, so that inflected forms count too.
 */
const EXPERT_WORDS =
  /тальс[аы]|диагност|эксперт|живой разбор|персональн|специалист|созвон с человеком/i;
const MATERIAL_WORDS =
  /материал|прочит|книг|баз[ауеы] знаний|теори|стат[ьяию]|подкаст|заметк|справк/i;

/** The one step that is offered after an analysis: the model's own, or what its words suggest. */
export function chooseNextAction(analysis: CoachAnalysis): NextAction {
  const { nextAction, nextDrill, growthPoints, summary, confidence } = analysis;
  const texts = [nextDrill, summary, ...growthPoints].join("\n");
  // The reason is the first text that isn't blank: the drill, then the first growth point, then
  // the summary. It may still be empty, and `practiceOfTheDayAction` has a sentence for that.
  const reason = shortenTitle(
    [nextDrill, growthPoints[0], summary].find((text) => text?.trim()) ?? "",
    280,
  );

  if (nextAction?.kind === "material") {
    const why = nextAction.why.trim() || reason;
    // The model's id comes first, then one named in the texts. Without either, the link would lead
    // nowhere, so practice is offered.
    const id = nextAction.id ?? extractMaterialId(texts);
    return id ? materialAction(id, why, nextAction.label.trim()) : practiceOfTheDayAction(why);
  }
  if (nextAction) return nextAction;

  // 40 itself is low. Confidence is asked for in both cases: a low score at 0.74 doesn't bring the
  // expert.
  const isLow = overallScore(analysis.scores) <= 40;
  if (confidence >= 0.75 && (isLow || EXPERT_WORDS.test(texts))) {
    return {
      kind: "talsa",
      label: "Короткий разбор с Тальсой",
      why: isLow
        ? "Оценка низкая и надёжная — живой взгляд даст больше, чем ещё один текст."
        : "Здесь уже полезен живой взгляд специалиста.",
    };
  }

  const id = extractMaterialId(texts);
  // An id alone isn't enough: a bare UUID needs a word about materials beside it, while a marker
  // such as "slug:" speaks for itself.
  const isAboutMaterial = MATERIAL_WORDS.test(texts) || SLUG_MARKER.test(texts);
  return id && isAboutMaterial ? materialAction(id, reason) : practiceOfTheDayAction(reason);
}

const materialAction = (id: string, why: string, label = ""): NextAction => ({
  kind: "material",
  id,
  label: label || "Открыть материал по теме",
  why,
});

const practiceOfTheDayAction = (why: string): NextAction => ({
  kind: "practice",
  label: "Сделать практику дня",
  why: why || "Закрепите разбор коротким упражнением — это ближайший конкретный шаг.",
});

/**
 * The version digit may be 1 to 8 and the variant digit 8, 9, a or b. Backslashes are doubled
 * because this is a string.
 */
const UUID = "[\\da-f]{8}-[\\da-f]{4}-[1-8][\\da-f]{3}-[89ab][\\da-f]{3}-[\\da-f]{12}";
const UUID_IN_TEXT = new RegExp(`\\b${UUID}\\b`, "i");
const ONLY_UUID = new RegExp(`^${UUID}$`, "i");
/**
 * Neither this nor the other patterns have the g flag, so repeated `test` and `exec` calls start
 * from the beginning each time.
 */
const SLUG_MARKER =
  /item__|buy__|(?:\bmaterial(?:[_-]?(?:id|slug))?|product[_-]?slug|slug)\s*[:=]\s*/i;
/**
 * The marker's own groups don't capture, which keeps the slug in group 1; a capturing group added
 * there would shift it.
 */
const MARKED_SLUG = new RegExp(`(?:${SLUG_MARKER.source})([a-z\\d][\\w-]{1,63})`, "i");

/** The id or the slug by which a text names a material. */
function extractMaterialId(text: string): string | null {
  // A UUID anywhere in the text wins over a slug, even one that stands earlier.
  const uuid = UUID_IN_TEXT.exec(text)?.[0];
  if (uuid) return uuid.toLowerCase();
  const slug = MARKED_SLUG.exec(text)?.[1] ?? "";
  // An underscore counts as a word character, so a UUID right after "item__" or "buy__" escapes
  // the search above and is caught here.
  if (ONLY_UUID.test(slug)) return slug.toLowerCase();
  // At least one Latin letter is required, so "slug: 12345" names nothing.
  return /[a-z]/i.test(slug) ? slug : null;
}
