/*
 * Serves a page that asks whether to let a waiting sign-in through, and takes the answer. Both
 * routes first ask `isSignInWaiting` about the `start` code; the page then shows either the
 * question or a notice that the link is out of date. The form's script posts the choice back as
 * JSON, and `decideInBot` gets the chosen account, a new one, or null for a refusal.
 */
import { html } from "hono/html";
import { type Api, readBody, refuse } from "./answers";
import { deskPage } from "./desk-page";
import { decideInBot, isSignInWaiting } from "./families/web-telegram";
import { readyMember } from "./ready-member";
import type { Service } from "./service";

/**
 * The messenger's bot, as far as signing in on the site needs it. The page stands where the link to the bot
 * leads; tests press its buttons with `POST /local/bot` {start, declined?, accountId?, name?}.
 */
export function addBot(app: Api, service: Service): void {
  app.get("/local/bot", async (c) => {
    // Awaited before `question()` runs, because that lists the accounts as they are at that
    // moment.
    const start = c.req.query("start") ?? "";
    await readyMember(service);
    return c.html(deskPage("Бот Sanvel", isSignInWaiting(service, start) ? question() : tooLate));
  });

  app.post("/local/bot", async (c) => {
    const { start, declined, accountId, name = "Вера" } = await readBody(c);
    // A missing `start` becomes the text "undefined" and has to pass the same check as any other
    // code.
    const code = String(start);
    if (!isSignInWaiting(service, code)) refuse(410, "ATTEMPT_EXPIRED");
    const known = service.accounts().find(({ id }) => id === accountId);
    if (accountId && !known) refuse(404, "ACCOUNT_UNKNOWN");
    // The form's buttons send "" to sign in and "1" to decline. An empty `accountId` finds no
    // account and isn't refused, so it leads to `newcomer`, which runs only after both checks.
    if (declined) decideInBot(service, code, null);
    else decideInBot(service, code, known ?? newcomer(String(name)));
    return c.json({ ok: true });
  });

  const newcomer = (name: string) => service.createAccount({ name, onboarded: false });

  const question = () => {
    const people = service.accounts().filter(({ guest }) => !guest);
    return html`<form>
        <p>Войти в Sanvel на сайте?</p>
        <p>
          <select name="accountId" aria-label="Кто входит">
            ${people.map(({ id, user }) => html`<option value="${id}">${user.first_name}</option>`)}
            <option value="">Новый человек</option>
          </select>
        </p>
        <button name="declined" value="">Войти</button>
        <button name="declined" value="1">Отмена</button>
      </form>
      <script>
        const form = document.forms[0];
        form.onsubmit = async (event) => {
          event.preventDefault();
          const start = new URLSearchParams(location.search).get("start");
          const { value: declined } = event.submitter;
          const body = JSON.stringify({ start, declined, accountId: form.accountId.value });
          const { ok } = await fetch("", { method: "POST", body });
          const done = declined ? "Вход отменён." : "Готово. Вернитесь на сайт.";
          form.textContent = ok ? done : "Ссылка устарела.";
        };
      </script>`;
  };
}

const tooLate = html`<p>Ссылка устарела. Начните вход на сайте ещё раз.</p>`;
