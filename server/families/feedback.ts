/*
 * Decides whether to ask a person for feedback, and passes what they write on as a support ticket.
 * Two small marks per account, the last dismissal and whether something was sent, steer the
 * answer.
 */
import { DAY_MS } from "../../src/core/app-day";
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { openTicket } from "./support";

/** Who came yesterday has little to say yet. */
const FIRST_ASKED_DAY = 3;
const SNOOZE_DAYS = 14;

/** Asks people what they think. What they write reaches the team as any message does. */
export const feedback = defineFamily({
  name: "feedback",
  // Zero means never dismissed: it lies so far back that the snooze has long run out.
  account: () => ({ dismissedAt: 0, isSent: false }),
  routes(app, service) {
    app.get("/v1/me/feedback-prompt", (c) => {
      const account = service.account(c);
      // Counts full days since sign-up, not calendar dates: 71 hours give 2, and 72 give 3.
      const dayAge = Math.floor((service.now() - Date.parse(account.createdAt)) / DAY_MS);
      const reason = reasonFor(service, account, dayAge);
      return c.json({ shouldAsk: reason === "eligible", reason, dayAge });
    });

    app.post("/v1/me/feedback-prompt/dismiss", (c) => {
      feedback.of(service.account(c)).dismissedAt = service.now();
      return c.json({ ok: true });
    });

    app.post("/v1/me/feedback", async (c) => {
      const account = service.account(c);
      const { kind, message } = await readBody(c);
      if (typeof message !== "string" || message.trim().length < 2) {
        refuse(400, "MESSAGE_REQUIRED");
      }
      // Any kind but an idea is filed as a review.
      const { id } = openTicket(service, account, {
        kind: kind === "idea" ? kind : "review",
        message: message.trim(),
      });
      // Set after the ticket is open, so a failure there leaves the person free to try again.
      feedback.of(account).isSent = true;
      return c.json({ ok: true, ticketId: id });
    });
  },
});

function reasonFor(service: Service, account: Account, dayAge: number) {
  const { isSent, dismissedAt } = feedback.of(account);
  // Comes first because it is final: once something was sent, neither age nor snooze matters.
  if (isSent) return "already_submitted";
  if (dayAge < FIRST_ASKED_DAY) return "too_early";
  return service.now() - dismissedAt < SNOOZE_DAYS * DAY_MS ? "dismissed" : "eligible";
}
