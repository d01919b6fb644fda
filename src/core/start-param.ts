import { MESSENGER_LINK_DOMAINS } from "./domains";
import { messengerWebApp } from "./host/platform";

/**
 * A link into the app carries one short text that says where to go: "trainer__rhetoric", "home".
 * These are the forms it may have, how each is written and read.
 */

/** The messenger cuts longer ones off. */
const MAX_LENGTH = 64;

/** What this launch was asked to open; the messenger's own word counts before the address. */
export function readStartParam(): string | undefined {
  const address = new URLSearchParams(globalThis.window?.location?.search ?? "");
  const given = [
    messengerWebApp()?.initDataUnsafe?.start_param,
    address.get("tgWebAppStartParam"),
    address.get("startapp"),
  ];
  return given.map((text) => text?.trim()).find(Boolean);
}

const join = (head: string, id: string) => `${head}__${id}`.slice(0, MAX_LENGTH);
const joinIfAny = (head: string, id?: string | null) => (id?.trim() ? join(head, id.trim()) : head);

export const itemStartParam = (itemId: string) => join("item", itemId);
export const courseStartParam = (courseId: string) => join("course", courseId);
export const referralStartParam = (code: string) => join("ref", code);
export const trainerStartParam = (topicId?: string | null) => joinIfAny("trainer", topicId);
export const situationStartParam = (scenarioId?: string | null) =>
  joinIfAny("situation", scenarioId);
export const aiMentorStartParam = () => "ai_mentor";
export const speechStartParam = () => "speech";

/** Null for an id that no link can carry. */
export function challengeStartParam(topicId: string): string | null {
  const id = topicId.trim();
  return CHALLENGE_ID.test(id) ? `challenge_${id}` : null;
}

const CHALLENGE_ID = /^[\w-]{1,55}$/;

/** The link that opens the app inside the messenger. What can't be carried leads home. */
export function miniAppLink(botHandle: string, startParam = "home"): string {
  const handle = botHandle.trim().replace(/^@/, "");
  const param = startParam.trim();
  const isCarried =
    param !== "" &&
    param.length <= MAX_LENGTH &&
    !/^https?:\/\//i.test(param) &&
    !/[/ ?]/.test(param);
  const carried = encodeURIComponent(isCarried ? param : "home");
  return `https://${MESSENGER_LINK_DOMAINS[0]}/${handle}/app?startapp=${carried}`;
}

type Param = string | null | undefined;

/** What follows the prefix: null when nothing does, undefined when the text begins otherwise. */
function rest(param: Param, prefix: string): string | null | undefined {
  return param?.startsWith(prefix) ? param.slice(prefix.length).trim() || null : undefined;
}

/** The text before the first "__". */
export const startParamHead = (param: Param) => param?.split("__", 1)[0] ?? "";

export const parseItemStartParam = (param: Param) => rest(param, "item__") ?? null;
export const parseCourseStartParam = (param: Param) => rest(param, "course__") ?? null;
export const parseReferralStartParam = (param: Param) =>
  rest(param, "ref__")?.toLowerCase() ?? null;

export function parseLeadStartParam(param: Param): string | null {
  const id = rest(param, "lead__");
  return (id === undefined ? rest(param, "lead_") : id) ?? null;
}

export function parseTrainerStartParam(param: Param): { topicId: string | null } | null {
  const topicId = param === "trainer" ? null : rest(param, "trainer__");
  return topicId === undefined ? null : { topicId };
}

export function parseSituationStartParam(param: Param): { scenarioId: string | null } | null {
  const isPlain = param === "situation" || param === "situations";
  const scenarioId = isPlain ? null : rest(param, "situation__");
  return scenarioId === undefined ? null : { scenarioId };
}

export interface ChallengeLink {
  source: "challenge" | "topic";
  topicId: string;
}

export function parseChallengeStartParam(param: Param): ChallengeLink | null {
  const [, source, topicId = ""] = /^(challenge|topic)_(.*)$/s.exec(param ?? "") ?? [];
  if (!CHALLENGE_ID.test(topicId)) return null;
  return { source: source as ChallengeLink["source"], topicId };
}

export const isAiMentorStartParam = (param: Param) =>
  ["ai_mentor", "mentor"].includes(startParamHead(param));

export const isSpeechStartParam = (param: Param) =>
  ["speech", "teleprompter"].includes(startParamHead(param));

const TICKET_ID = /^[\da-f]{8}-[\da-f]{4}-[1-8][\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/;

function normalizeTicketId(text: Param): string | null {
  const id = text?.trim().toLowerCase() ?? "";
  return TICKET_ID.test(id) ? id : null;
}

/** Without a valid ticket the link still leads to support, to its list. */
export function parseSupportStartParam(param: Param): { ticketId: string | null } | null {
  const text = param?.trim();
  if (text === "support") return { ticketId: null };
  return text?.startsWith("support__")
    ? { ticketId: normalizeTicketId(text.slice("support__".length)) }
    : null;
}

export type SupportHref =
  { view: "home" } | { view: "new"; topic: string | null } | { view: "thread"; ticketId: string };

/** Links to support inside the app: "support", "support:new", "support:new:billing", "support:" and a ticket. */
export function parseSupportHref(href: Param): SupportHref | null {
  const text = href?.trim() ?? "";
  if (text === "support") return { view: "home" };
  if (text === "support:new") return { view: "new", topic: null };

  const [, topic] = /^support:new:(.*)$/s.exec(text) ?? [];
  if (topic !== undefined) return /^[a-z\d_-]{1,32}$/.test(topic) ? { view: "new", topic } : null;

  const [, ticketId = ""] = /^support:(.*)$/s.exec(text) ?? [];
  return TICKET_ID.test(ticketId) ? { view: "thread", ticketId } : null;
}
