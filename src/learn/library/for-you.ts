/*
 * Turns the latest analyses into a short reading block. The history items are first reduced to a
 * digest: the weakest criterion, the trainer tied to it and the material ids that were named. The
 * ranking then holds that digest against the materials and returns finished Russian texts with at
 * most three items by default. The caller carries the digest from one step to the other, as no
 * state is kept here. Null means there is nothing to show.
 */
import type { KnowledgeItem } from "../../api/learn/knowledge";
import type { CoachHistoryItem } from "../../api/schemas/coach-analysis";
import { CRITERION_KEYS, type CriterionKey } from "../../api/schemas/criteria";
import { CRITERION_TRAINERS, weakestCriteria } from "../../api/trainers/trainer-constants";
import { countWithPluralRu } from "../../core/plural-ru";
import { normalizeForMatch } from "../../core/stem-ru";
import { RESULT_CRITERION_LABELS } from "../../results/frame/criterion-labels";
import { isCompletedMaterial, isTongueTwister, materialMinutes, normalizedTags } from "./material";

type TrainerId = (typeof CRITERION_TRAINERS)[CriterionKey];

const CRITERION_TAGS: Record<CriterionKey, string[]> = {
  goalFit: ["цель", "goalfit", "goal fit"],
  clarity: ["ясность", "clarity"],
  structure: ["структура", "structure"],
  specificity: ["конкретика", "specificity", "примеры"],
  vocabulary: ["словарь", "vocabulary", "лексика"],
};

const TRAINER_TAGS: Record<TrainerId, string[]> = {
  speech: ["выступление", "speech"],
  trainer_research: ["экспромт", "impromptu"],
  situation: ["убеждение", "persuasion"],
  diagnosis: ["самопрезентация", "self presentation"],
};

const FOR_YOU_CRITERION_LABELS = RESULT_CRITERION_LABELS;

/** What the latest analyses say about what to read. */
export interface RecentAnalysesDigest {
  weak: { criterion: CriterionKey; trainerId: TrainerId } | null;
  /** Ids of materials that they name. */
  recommended: string[];
}

const LATEST = 5;

export function digestRecentAnalyses(
  items: readonly Pick<CoachHistoryItem, "scores" | "materialIds" | "nextAction">[],
): RecentAnalysesDigest {
  // Takes the head of the list, so the items must come newest first for these to be the latest.
  const latest = items.slice(0, LATEST);
  const named = latest.flatMap(({ materialIds = [], nextAction }) => [
    ...materialIds,
    ...(nextAction?.kind === "material" && nextAction.id ? [nextAction.id] : []),
  ]);
  const scores = latest.flatMap((item) => item.scores ?? []);
  // The Set keeps the first mention of an id: "b", "b", "c" becomes "b", "c".
  return { weak: findWeak(scores), recommended: [...new Set(named)] };
}

function findWeak(scores: NonNullable<CoachHistoryItem["scores"]>[]): RecentAnalysesDigest["weak"] {
  // Without scores the mean would be 0 / 0, so no criterion is called weak.
  if (scores.length === 0) return null;
  const meanOf = (key: CriterionKey) =>
    scores.reduce((sum, one) => sum + one[key], 0) / scores.length;
  const means = Object.fromEntries(CRITERION_KEYS.map((key) => [key, meanOf(key)]));
  // Only the first key is used, so a tie still yields one criterion and one trainer.
  const [criterion] = weakestCriteria(means as Record<CriterionKey, number>).keys;
  return criterion ? { criterion, trainerId: CRITERION_TRAINERS[criterion] } : null;
}

export interface ForYouBlock {
  eyebrow: string;
  headline: string;
  sub: string;
  items: KnowledgeItem[];
}

export function rankForYouMaterials(
  materials: readonly KnowledgeItem[],
  digest: RecentAnalysesDigest | null,
  limit = 3,
): ForYouBlock | null {
  if (!digest) return null;
  const { weak, recommended } = digest;
  const hasTag = (material: KnowledgeItem, tags: string[] = []) => {
    const own = normalizedTags(material);
    return tags.some((tag) => own.includes(normalizeForMatch(tag)));
  };
  // The order of these tests is the ranking: named by an analysis, then tagged for the weak
  // criterion, then for its trainer. With no weak criterion the tag lists are empty and match
  // nothing.
  const reasons: ((material: KnowledgeItem) => boolean)[] = [
    ({ id }) => recommended.includes(id),
    (material) => hasTag(material, weak ? CRITERION_TAGS[weak.criterion] : []),
    (material) => hasTag(material, weak ? TRAINER_TAGS[weak.trainerId] : []),
  ];

  const open = materials.filter((one) => !isCompletedMaterial(one) && !isTongueTwister(one));
  // Goes through the reasons one by one, so a material that meets two of them appears twice; the
  // Set below keeps its better place.
  const ranked = reasons.flatMap((applies) => open.filter(applies));
  const items = [...new Set(ranked)].slice(0, limit);
  if (items.length === 0) return null;
  return {
    eyebrow: weak
      ? `Для вас · слабое место «${FOR_YOU_CRITERION_LABELS[weak.criterion]}»`
      : "Для вас",
    headline: headlineOf(items),
    sub: "Подобрано по вашим разборам",
    items,
  };
}

function headlineOf(items: KnowledgeItem[]): string {
  const count = countWithPluralRu(items.length, "материал", "материала", "материалов");
  // One material of unknown length turns the sum into NaN, and the headline then gives the count
  // alone rather than too small a total.
  const minutes = items.reduce((sum, one) => sum + (materialMinutes(one) ?? Number.NaN), 0);
  if (!minutes) return count;
  return `${count} на ${countWithPluralRu(minutes, "минуту", "минуты", "минут")}`;
}
