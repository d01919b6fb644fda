/*
 * Picks the replies of a support conversation from a table of texts, without changing the ticket
 * or the thread. Both functions count the replies already in the thread to find their place in the
 * script, so a reply has to be added there before the next one is asked for. `callsTeam` and
 * `closes` only tell the caller what should follow.
 */
import { countHits } from "../coach/texts";
import type content from "../content/support.json";
import type { Thread, Ticket } from "./ticket";

type Texts = typeof content;

const LONG_MESSAGE = 400;

/**
 * Own keys only: a plain lookup of a word like "constructor" would find what each object inherits.
 */
const entryOf = <T>(table: Record<string, T>, key: string): T | undefined =>
  Object.hasOwn(table, key) ? table[key] : undefined;

const bugScreenOf = ({ tag }: Ticket) => (tag?.startsWith("bug:") ? tag.slice(4) : null);

/** What the assistant makes of the member's last message. */
export function assistantAnswer({ faq, assistant }: Texts, ticket: Ticket, { messages }: Thread) {
  const asked = messages.findLast(({ author }) => author === "user");
  const text = asked?.body ?? "";
  const turn = messages.filter((message) => message.assistant).length;
  const mentions = ({ stems }: { stems: string[] }) => countHits(text, stems) > 0;
  // The bodies go round: with three of them, turn 4 takes index 1.
  const inTurn = (bodies: string[]) => ({
    body: bodies[turn % bodies.length] ?? "",
    callsTeam: false,
  });

  const entry = faq.find(mentions);
  // Comes before the ordinary answers, so that a complaint isn't met with the same entry again. An
  // entry that hands over to the team still wins.
  if (turn > 0 && !entry?.handoff && mentions(assistant.notHelped)) {
    return inTurn(assistant.notHelped.bodies);
  }
  if (entry) {
    const opening = text.length > LONG_MESSAGE ? [assistant.long] : [];
    return { body: [...opening, ...entry.answer].join("\n\n"), callsTeam: entry.handoff };
  }
  const screen = bugScreenOf(ticket);
  if (screen !== null && turn === 0) {
    const paragraphs = entryOf(assistant.bug, screen) ?? assistant.bug.default;
    return { body: paragraphs.join("\n\n"), callsTeam: false };
  }
  if (asked?.hasAttachment) return inTurn(assistant.screenshot);
  return inTurn([assistant.thanks, assistant.hello].find(mentions)?.bodies ?? assistant.unknown);
}

/** The team says its next line, and closes the ticket when it has none left. */
export function teamAnswer({ team }: Texts, ticket: Ticket, { messages }: Thread) {
  const turn = messages.filter(
    ({ author, assistant }) => author === "operator" && !assistant,
  ).length;
  // The length of the ticket's message stays the same from call to call, and so does the choice:
  // 17 characters and three bodies give index 2.
  const oneOf = (bodies: string[]) => bodies[ticket.message.length % bodies.length];
  const finding = bugScreenOf(ticket) === null ? team.solved : team.bug;
  const scripts = {
    ...team,
    support: [oneOf(team.handoff), oneOf(finding)],
    idea: [oneOf(team.idea)],
    review: [oneOf(team.review)],
  };
  // "support" has two lines, for turns 0 and 1. Turn 2 finds none, which gives the closing words
  // and `closes: true`.
  const body = entryOf<(string | undefined)[]>(scripts, ticket.kind)?.[turn];
  return { body: body ?? oneOf(team.closed) ?? "", closes: body === undefined };
}
