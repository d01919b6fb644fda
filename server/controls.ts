/*
 * Builds the routes by which tests and people trying the app steer the running service: accounts,
 * flags, clock, faults, planned takes, content. They work straight on the shared service and
 * traffic objects, so what one request sets holds for the requests after it. Bad input ends in
 * refuse, which doesn't return: the lines after such a check count on it having passed. Two routes
 * answer with a page that sends the browser on to the app, and the mail route answers with a page
 * or with JSON.
 */
import { Hono } from "hono";
import { html } from "hono/html";
import {
  type Api,
  answerError,
  type Call,
  isRecord,
  readBody,
  refuse,
  type ServerEnv,
} from "./answers";
import { addBot } from "./bot";
import { deskPage } from "./desk-page";
import { families } from "./families";
import { steerTicket } from "./families/support";
import { signInOnSite, signOutOnSite } from "./families/web-auth";
import type { Preset } from "./flags";
import { readyMember } from "./ready-member";
import type { Service } from "./service";
import type { Letter, NewAccount, PlannedTake } from "./state";
import { fromThisMachineOnly } from "./this-machine";
import type { Fault, Traffic } from "./traffic";

/** The levers for tests and for trying things out, all below `/local/`. */
export function controls(service: Service, traffic: Traffic, origin: () => string): Api {
  const app: Api = new Hono<ServerEnv>();
  app.onError(answerError);
  // Hono runs handlers in the order they were added, so this has to stand above the routes; one
  // added before it would answer without the check.
  app.use(fromThisMachineOnly);

  app.post("/local/reset", async (c) => {
    const { preset = "newest" } = await readBody(c);
    if (preset !== "newest" && preset !== "classic") refuse(400, "PRESET_UNKNOWN");
    service.reset(preset satisfies Preset);
    // Traffic is kept apart from the service, so it needs a reset of its own.
    traffic.reset();
    return c.json({ ok: true });
  });

  // Gives both ways in: a token for calls made directly, and an address that signs a browser in.
  app.post("/local/accounts", async (c) => {
    const account = service.createAccount((await readBody(c)) as NewAccount);
    const { accessToken } = service.openSession(account);
    const signInUrl = `${origin()}/local/sign-in?account=${account.id}`;
    return c.json({ accountId: account.id, accessToken, signInUrl });
  });

  /** Signs the browser in, as the site would: Анна, the `account`, or somebody `new`. */
  app.get("/local/sign-in", async (c) => {
    // `new` counts as soon as it is there, even without a value, but a known `account` goes before
    // it.
    const { account: id, new: isNew } = c.req.query();
    const known = id && service.accounts().find((one) => one.id === id);
    if (id && !known) refuse(404, "ACCOUNT_UNKNOWN");
    // A function, so that an account is made only when somebody new is asked for.
    const newcomer = () => service.createAccount({ name: "Вера", onboarded: false });
    const account = known || (isNew === undefined ? await readyMember(service) : newcomer());
    signInOnSite(c, service, account);
    return goOnToApp(c);
  });

  app.get("/local/sign-out", (c) => {
    signOutOnSite(c, service);
    return goOnToApp(c);
  });

  app.post("/local/flags", async (c) => {
    const { flags, config, accountId } = await readBody(c);
    const account = service.accounts().find((one) => one.id === accountId);
    if (accountId !== undefined && !account) refuse(404, "ACCOUNT_UNKNOWN");
    // With an accountId the switches of that account change, without one those of the service. An
    // unknown id is refused above, so that a typing error doesn't switch something for everybody.
    const switches = account ?? service.state;
    // What isn't named keeps its value, and a missing `flags` or `config` changes nothing.
    Object.assign(switches.flags, flags);
    Object.assign(switches.config, config);
    return c.json(service.features(account));
  });

  app.post("/local/clock", async (c) => {
    const { now, advanceMs = 0 } = await readBody(c);
    // Without `now` the time moves on from the service's own clock, so steps add up: advanceMs of
    // 60000 sent twice is two minutes.
    const start = now === undefined ? service.now() : Date.parse(String(now));
    const time = start + Number(advanceMs);
    // An unreadable time and an advance that is no number both end as NaN, so one check catches
    // both.
    if (!Number.isFinite(time)) refuse(400, "TIME_INVALID");
    // Kept as a distance from the real clock, so time goes on running after it was set.
    service.state.clockAheadMs = time - Date.now();
    return c.json({ now: service.isoNow(), today: service.today() });
  });

  app.post("/local/faults", async (c) => {
    const { path, times = 1, ...fault } = await readBody(c);
    // Written as a negation because NaN fails every comparison: `times < 1` would let it through.
    if (typeof path !== "string" || !(Number(times) >= 1)) refuse(400, "FAULT_INVALID");
    traffic.expect({ ...(fault as Partial<Fault>), path, times: Number(times) });
    return c.json({ ok: true });
  });

  app.post("/local/takes", async (c) => {
    const { times = 1, ...take } = await readBody(c);
    const count = Number(times);
    if (!Number.isInteger(count) || count < 1 || count > 1000) refuse(400, "TIMES_INVALID");
    // The same object is queued each time, so a change to one of these takes would show in all of
    // them. They line up behind those already waiting.
    for (let index = 0; index < count; index++) service.state.takes.push(take as PlannedTake);
    return c.json({ waiting: service.state.takes.length });
  });

  app.post("/local/tickets/:id", async (c) =>
    c.json(steerTicket(service, c.req.param("id"), await readBody(c))),
  );

  app.put("/local/content/:family", async (c) => {
    const family = families.find(({ name }) => name === c.req.param("family"));
    if (!family?.hasContent) refuse(404, "FAMILY_UNKNOWN");
    // A body that isn't JSON becomes undefined and is refused below like any other wrong content.
    const content = await c.req.json().catch(() => undefined);
    if (!isRecord(content) && !Array.isArray(content)) refuse(400, "CONTENT_INVALID");
    // Replaces what was set for this family before; nothing is merged.
    service.state.content[family.name] = content;
    return c.json({ ok: true });
  });

  app.get("/local/calls", (c) => c.json(traffic.seen(c.req.query("path"), c.req.query("method"))));

  app.get("/local/mail", (c) => {
    const { letters } = service.state;
    // Browsers name text/html in what they accept; other callers get the letters as JSON.
    const isBrowser = c.req.header("accept")?.includes("text/html");
    return isBrowser ? c.html(mailPage(letters)) : c.json(letters);
  });

  addBot(app, service);
  return app;
}

function goOnToApp(c: Call) {
  // Signing in and out happen on a GET. A page from the browser's cache would skip the server, and
  // nobody would be signed in or out.
  c.header("cache-control", "no-store");
  return c.html(html`<!doctype html>
    <meta charset="utf-8" />
    <title>Sanvel</title>
    <script>
      try {
        // Left by somebody who came here through the messenger's stand-in
        localStorage.removeItem("sanvel.accessToken");
      } catch {
        // A storage that can't be touched gives the app no token either.
      }
      location.replace("/");
    </script>`);
}

function mailPage(letters: Letter[]) {
  // Only http and https addresses become links; others are shown as text.
  const link = (address: string) =>
    /^https?:/.test(address)
      ? html`<p><a href="${address}">${address}</a></p>`
      : html`<p>${address}</p>`;
  return deskPage(
    "Письма",
    html`${letters.length === 0 ? html`<p>Писем пока нет.</p>` : ""}
      ${letters.map(
        (letter) => html`<article>
          <h2>${letter.subject}</h2>
          <p>${letter.to}</p>
          ${letter.code ? html`<b>${letter.code}</b>` : ""} ${letter.link ? link(letter.link) : ""}
        </article>`,
      )}`,
  );
}
