/*
 * Picks the mentor's greeting, replies and final analysis out of fixed texts. Nothing is kept
 * here: the turns in the caller's `Talk` decide what comes next. Spoken turns walk through a talk
 * prepared for the scenario, while typed ones are answered by topic, or else by how many came
 * before. In the analysis typed words win over spoken ones, and a talk with neither gets the
 * silent one.
 */
import type { CoachAnalysis } from "../../src/api/schemas/coach-analysis";
import { withInnerQuotes } from "../../src/core/quotes";
import { countTranscriptWords } from "../../src/voice/marks/resolve";
import { ownUpToPrepared, withQuotesFrom } from "../coach/prepared-answer";
import { type CoachTexts, countHits, fillTexts } from "../coach/texts";
import { analyseWords } from "../coach/written-answer";
import mentorTexts from "../content/mentor.json" with { type: "json" };

/* What the mentor says. Nobody listens to recordings here: a spoken turn is the next of a prepared talk. */

export type MentorTexts = typeof mentorTexts;

export interface Turn {
  turnId: string;
  isTyped: boolean;
  /** What was heard, or written. */
  transcript: string;
  reply: string;
}

export interface Talk {
  scenarioId: string;
  /** Which of the scenario's prepared talks stands in for the recordings. */
  talk: number;
  turns: Turn[];
}

const scenarioOf = ({ scenarios }: MentorTexts, id: string) =>
  scenarios.find((scenario) => scenario.id === id) ?? scenarios[0];

/**
 * Wraps around: with three lines, index 4 gives the second. An empty list makes the remainder NaN,
 * and so the result an empty string.
 */
const inTurn = (lines: readonly string[], index: number) => lines[index % lines.length] ?? "";

const preparedTalk = (texts: MentorTexts, { scenarioId, talk }: Talk) => {
  const { talks = [] } = scenarioOf(texts, scenarioId) ?? {};
  return talks[talk % talks.length];
};

/** `count`: how many talks this person has had. */
export function greet(texts: MentorTexts, scenarioId: string, count: number, goal?: string) {
  // With a goal, counts 0, 2 and 4 ask for goal greetings 0, 1 and 2; odd counts take the
  // scenario's own.
  if (goal && count % 2 === 0) {
    const greeting = inTurn(texts.replies.withGoal, count / 2);
    return fillTexts(greeting, { goal: withInnerQuotes(goal.replace(/[.\s]+$/, "")) });
  }
  return inTurn(scenarioOf(texts, scenarioId)?.greetings ?? [], count);
}

export function answerSpoken(texts: MentorTexts, talk: Talk): Omit<Turn, "turnId" | "isTyped"> {
  // Only spoken turns count, so a typed one in between doesn't skip a prepared turn.
  const spoken = talk.turns.filter(({ isTyped }) => !isTyped).length;
  const prepared = preparedTalk(texts, talk)?.turns[spoken];
  if (prepared) return prepared;
  return { transcript: "", reply: inTurn(texts.replies.close, spoken) };
}

export function answerTyped(
  texts: MentorTexts,
  { turns }: Talk,
  text: string,
  isSoftEnding: boolean,
): string {
  const { replies } = texts;
  const typed = turns.filter(({ isTyped }) => isTyped);
  if (isSoftEnding) return inTurn(replies.softEnding, typed.length);
  if (countTranscriptWords(text) <= 2) return inTurn(replies.short, typed.length);
  // Replies to spoken turns are in here too, so a topic's reply isn't given twice in one talk.
  const said = new Set(turns.map(({ reply }) => reply));
  const ofTopic = topicOf(text, texts)?.replies.find((reply) => !said.has(reply));
  if (ofTopic) return ofTopic;
  const stages = [replies.listen, replies.phrase, replies.polish, replies.close];
  return inTurn(stages[Math.min(typed.length, 3)] ?? [], typed.length);
}

export function analyseTalk(texts: MentorTexts, coachTexts: CoachTexts, talk: Talk): CoachAnalysis {
  const said = (isTyped: boolean) =>
    talk.turns
      .filter((turn) => turn.isTyped === isTyped)
      .map(({ transcript }) => transcript)
      .join(" ")
      .trim();
  const written = said(true);
  if (written) {
    const analysis = analyseWords(coachTexts, { text: written, scenarioId: talk.scenarioId });
    return adviseOnTopic(analysis, written, texts);
  }
  const heard = said(false);
  const prepared = preparedTalk(texts, talk)?.analysis as CoachAnalysis | undefined;
  if (!heard || !prepared) return texts.silent as CoachAnalysis;
  return ownUpToPrepared(coachTexts, withQuotesFrom(heard, prepared));
}

/** A written text gets the mentor's advice on what it is about. */
export function adviseOnTopic(
  analysis: CoachAnalysis,
  text: string,
  texts: MentorTexts = mentorTexts,
): CoachAnalysis {
  const topic = topicOf(text, texts);
  if (!topic) return analysis;
  const { summary, improvedAnswer, nextDrill } = topic;
  // The first tip belongs to the weakest criterion.
  const growthPoints = [...analysis.growthPoints.slice(0, 1), ...topic.growthPoints];
  return { ...analysis, summary, growthPoints, improvedAnswer, nextDrill };
}

/** The subject that the text speaks of most. */
function topicOf(text: string, { topics }: MentorTexts) {
  const hits = topics.map((topic) => ({ topic, count: countHits(text, topic.stems) }));
  // The sort is stable, so the earlier topic wins a tie. It reorders the new array from `map`, not
  // the shared topics.
  const [most] = hits.sort((a, b) => b.count - a.count);
  return most && most.count > 0 ? most.topic : undefined;
}
