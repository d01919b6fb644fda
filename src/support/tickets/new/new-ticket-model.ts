/*
 * Lists the kinds a draft can have, turns the chosen one into the server's kind and tag, and
 * checks the optional reply address.
 */
import { bugTicketTag, ticketTag } from "../../../ui/state/support/support-tickets";
import type { SupportDraftKind } from "../drafts";

export const SUPPORT_KINDS: { id: SupportDraftKind; label: string; placeholder: string }[] = [
  { id: "question", label: "Вопрос", placeholder: "Опишите, что случилось или что хотите узнать" },
  { id: "bug", label: "Ошибка", placeholder: "Что нажали и что увидели" },
  { id: "idea", label: "Идея", placeholder: "Что добавить или сделать удобнее" },
  { id: "review", label: "Отзыв", placeholder: "Что нравится, а что мешает" },
];

/** To the server, questions and errors are one kind, told apart by the tag. */
export function ticketKindForDraft(
  kind: SupportDraftKind,
  { screen, tag }: { screen: string; tag?: string },
): { kind: "support" | "idea" | "review"; tag?: string } {
  // The route's tag is dropped here, and for a bug the screen's tag replaces it.
  if (kind === "idea" || kind === "review") return { kind };
  if (kind === "bug") return { kind: "support", tag: bugTicketTag(screen) };
  return tag ? { kind: "support", tag: ticketTag(tag) } : { kind: "support" };
}

/**
 * Empty passes, as the address is optional. Otherwise it needs one at sign, a dot inside the part
 * after it and no spaces.
 */
export const isEmailInvalid = (email: string) =>
  email !== "" && !/^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(email);
