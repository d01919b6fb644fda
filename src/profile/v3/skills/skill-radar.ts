/*
 * Averages recent coach analyses into one score per criterion and turns the scores into the points
 * of a radar with its labels and caption. Takes are filtered by age and kind before averaging, and
 * null comes back when there is no average. Corners, dots and labels take their place from the
 * index in TARGET_CRITERIA, so they stay matched whatever its order.
 */
import type { CoachHistoryItem } from "../../../api/schemas/coach-analysis";
import type { CriterionScores } from "../../../api/schemas/criteria";
import { TARGET_SCORE } from "../../../api/trainers/trainer-constants";
import { DAY_MS } from "../../../core/app-day";
import { roundToTenth } from "../../../core/numbers-ru";
import { pluralRu } from "../../../core/plural-ru";
import { hubSessionFromCoachItem } from "../../../practice/history/hub-sessions";
import { aggregateSpeakerProfile } from "../../../results/speaker-profile";
import { shownScore, TARGET_CRITERIA, targetBandLabel } from "../../../voice/feedback/criteria";

const SKILL_WINDOW_DAYS = 30;
const SKILL_GOAL = TARGET_SCORE;

export interface SkillRadarModel {
  scores: CriterionScores;
  analyses: number;
}

/** The average of the last 30 days, without impromptus. A clock may be a day behind. */
export function computeSkillRadar(
  sessions: readonly CoachHistoryItem[],
  impromptuIds: ReadonlySet<string>,
  now = Date.now(),
): SkillRadarModel | null {
  // Both ends are included. An unreadable date parses to NaN, which fails the comparison, so that
  // take drops out.
  const isRecent = (time: number) =>
    time >= now - SKILL_WINDOW_DAYS * DAY_MS && time <= now + DAY_MS;
  // Whether a take is an impromptu is known only after the conversion, so that filter has to come
  // last.
  const counted = sessions
    .filter(({ scores, createdAt }) => scores && isRecent(Date.parse(createdAt)))
    .map((session) => hubSessionFromCoachItem(session, impromptuIds))
    .filter(({ impromptu }) => !impromptu);
  const scores = aggregateSpeakerProfile(counted);
  return scores && { scores, analyses: counted.length };
}

export const skillRadarCaption = (count: number) =>
  `По ${count} ${pluralRu(count, "разбору", "разборам", "разборам")} за ${SKILL_WINDOW_DAYS} дней. Пунктир — «${targetBandLabel(SKILL_GOAL)}», от ${SKILL_GOAL}.`;

const VIEW = 220;
const CENTRE = VIEW / 2;
const RADIUS = 66;
const LABEL_RADIUS = 76;
/** Labels stand in a box this much wider than the drawing. */
const LABEL_BOX_RATIO = 1.5;

/**
 * Index 0 points straight up, and as y grows downwards the rest follow clockwise: with five
 * criteria, index 1 is at −18°, to the upper right.
 */
const angleOf = (index: number) => -Math.PI / 2 + (index * 2 * Math.PI) / TARGET_CRITERIA.length;
const pointAt = (index: number, distance: number) => ({
  x: roundToTenth(CENTRE + distance * Math.cos(angleOf(index))),
  y: roundToTenth(CENTRE + distance * Math.sin(angleOf(index))),
});
const cornersAt = (distance: number) => TARGET_CRITERIA.map((_, index) => pointAt(index, distance));
const polygon = (points: { x: number; y: number }[]) =>
  points.map(({ x, y }) => `${x},${y}`).join(" ");

/** In per cent of the labels' box. */
function labelPlace(index: number) {
  const { x, y } = pointAt(index, LABEL_RADIUS);
  // The box sticks out by a quarter of the drawing on each side. Index 1 of five has x = 182.3, so
  // left is (0.25 + 0.829) / 1.5 = 71.9%, and the room of 99 − 71.9 is cut to 27%.
  const left = (((LABEL_BOX_RATIO - 1) / 2 + x / VIEW) / LABEL_BOX_RATIO) * 100;
  const across = Math.cos(angleOf(index));
  const place = (side: string, room: number) => ({
    left: roundToTenth(left),
    top: roundToTenth((y / VIEW) * 100),
    side,
    maxWidth: Math.floor(room * 10) / 10,
  });
  if (across > 0.25) return place("r", 99 - left);
  if (across < -0.25) return place("l", left - 1);
  // A centred label grows both ways, so it gets twice the distance to the nearer edge, less a
  // margin, and at most 60.
  return place(y < CENTRE ? "t" : "b", Math.min(60, 2 * (Math.min(left, 100 - left) - 1)));
}

export function buildSkillRadarGeometry(scores: CriterionScores) {
  // A score that isn't a finite number becomes 0, which puts its dot at the centre instead of NaN
  // into the polygon. The dots reuse this value, so they agree with the labels.
  const labels = TARGET_CRITERIA.map(({ key, label }, index) => ({
    key,
    label,
    value: Number.isFinite(scores[key]) ? shownScore(scores[key]) : 0,
    ...labelPlace(index),
  }));
  const dots = labels.map(({ key, value }, index) => ({
    key,
    ...pointAt(index, (RADIUS * value) / 100),
  }));
  return {
    view: VIEW,
    rings: [0.25, 0.5, 0.75, 1].map((share) => polygon(cornersAt(RADIUS * share))),
    spokes: cornersAt(RADIUS),
    goal: polygon(cornersAt((RADIUS * SKILL_GOAL) / 100)),
    shape: polygon(dots),
    dots,
    labels,
  };
}
