import { Hono, type MiddlewareHandler } from "hono";
import { html, raw } from "hono/html";
import { type Api, answerError, isRecord, readBody, refuse, type ServerEnv } from "./answers";
import { families } from "./families";
import type { Preset } from "./flags";
import type { Service } from "./service";
import type { Letter, NewAccount, PlannedTake } from "./state";
import type { Fault, Traffic } from "./traffic";

/** The member that is always there, and comes back after a reset. */
const READY_MEMBER = { id: "5a17e100-0000-4000-8000-000000000001", name: "Анна" };

const LOCAL_HOST = /^(localhost|[\w-]+\.localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/;

/**
 * A page from elsewhere, open in the same browser, must not steer this server:
 * neither by a call across origins nor under a name that it points at this machine.
 */
const fromThisMachineOnly: MiddlewareHandler<ServerEnv> = async (c, next) => {
  const origin = c.req.header("origin")?.replace(/^https?:\/\//, "");
  const isLocal = LOCAL_HOST.test(c.req.header("host") ?? "");
  if (!isLocal || (origin !== undefined && !LOCAL_HOST.test(origin))) {
    refuse(403, "LOCAL_ONLY");
  }
  await next();
};

/** The levers for tests and for trying things out, all below `/local/`. */
export function controls(service: Service, traffic: Traffic, origin: () => string): Api {
  const app: Api = new Hono<ServerEnv>();
  app.onError(answerError);
  app.use(fromThisMachineOnly);

  app.post("/local/reset", async (c) => {
    const { preset = "newest" } = await readBody(c);
    if (preset !== "newest" && preset !== "classic") refuse(400, "PRESET_UNKNOWN");
    service.reset(preset satisfies Preset);
    traffic.reset();
    return c.json({ ok: true });
  });

  app.post("/local/accounts", async (c) => {
    const account = service.createAccount((await readBody(c)) as NewAccount);
    const { accessToken } = service.openSession(account);
    const signInUrl = `${origin()}/local/sign-in?account=${account.id}`;
    return c.json({ accountId: account.id, accessToken, signInUrl });
  });

  // The one place that knows how a browser becomes signed in without the messenger.
  app.get("/local/sign-in", (c) => {
    const id = c.req.query("account") ?? READY_MEMBER.id;
    const isReadyMember = id === READY_MEMBER.id;
    const account =
      service.accounts().find((one) => one.id === id) ??
      (isReadyMember ? service.createAccount(READY_MEMBER) : refuse(404, "ACCOUNT_UNKNOWN"));
    const token = JSON.stringify(service.openSession(account).accessToken);
    c.header("cache-control", "no-store");
    return c.html(html`<!doctype html>
      <meta charset="utf-8" />
      <title>Sanvel</title>
      <script>
        localStorage.setItem("sanvel.accessToken", ${raw(token)});
        location.replace("/");
      </script>`);
  });

  app.post("/local/flags", async (c) => {
    const { flags, config, accountId } = await readBody(c);
    const account = service.accounts().find((one) => one.id === accountId);
    if (accountId !== undefined && !account) refuse(404, "ACCOUNT_UNKNOWN");
    const switches = account ?? service.state;
    Object.assign(switches.flags, flags);
    Object.assign(switches.config, config);
    return c.json(service.features(account));
  });

  app.post("/local/clock", async (c) => {
    const { now, advanceMs = 0 } = await readBody(c);
    const start = now === undefined ? service.now() : Date.parse(String(now));
    const time = start + Number(advanceMs);
    if (!Number.isFinite(time)) refuse(400, "TIME_INVALID");
    service.state.clockAheadMs = time - Date.now();
    return c.json({ now: service.isoNow(), today: service.today() });
  });

  app.post("/local/faults", async (c) => {
    const { path, times = 1, ...fault } = await readBody(c);
    if (typeof path !== "string" || !(Number(times) >= 1)) refuse(400, "FAULT_INVALID");
    traffic.expect({ ...(fault as Partial<Fault>), path, times: Number(times) });
    return c.json({ ok: true });
  });

  app.post("/local/takes", async (c) => {
    const { times = 1, ...take } = await readBody(c);
    const count = Number(times);
    if (!Number.isInteger(count) || count < 1 || count > 1000) refuse(400, "TIMES_INVALID");
    for (let index = 0; index < count; index++) service.state.takes.push(take as PlannedTake);
    return c.json({ waiting: service.state.takes.length });
  });

  app.put("/local/content/:family", async (c) => {
    const family = families.find(({ name }) => name === c.req.param("family"));
    if (!family?.hasContent) refuse(404, "FAMILY_UNKNOWN");
    const content = await c.req.json().catch(() => undefined);
    if (!isRecord(content) && !Array.isArray(content)) refuse(400, "CONTENT_INVALID");
    service.state.content[family.name] = content;
    return c.json({ ok: true });
  });

  app.get("/local/calls", (c) => c.json(traffic.seen(c.req.query("path"), c.req.query("method"))));

  app.get("/local/mail", (c) => {
    const { letters } = service.state;
    const isBrowser = c.req.header("accept")?.includes("text/html");
    return isBrowser ? c.html(mailPage(letters)) : c.json(letters);
  });

  return app;
}

function mailPage(letters: Letter[]) {
  const link = (address: string) =>
    /^https?:/.test(address)
      ? html`<p><a href="${address}">${address}</a></p>`
      : html`<p>${address}</p>`;
  return html`<!doctype html>
    <html lang="ru">
      <meta charset="utf-8" />
      <meta name="viewport" content="width=device-width, initial-scale=1" />
      <title>Письма</title>
      <style>
        body { max-width: 40rem; margin: 2rem auto; padding: 0 1rem; font: 1rem/1.5 system-ui; }
        article { border-top: 1px solid #ccc; padding: 1rem 0; }
        b { font-size: 1.5rem; letter-spacing: 0.1em; }
      </style>
      <h1>Письма</h1>
      ${letters.length === 0 ? html`<p>Писем пока нет.</p>` : ""}
      ${letters.map(
        (letter) => html`<article>
          <h2>${letter.subject}</h2>
          <p>${letter.to}</p>
          ${letter.code ? html`<b>${letter.code}</b>` : ""} ${letter.link ? link(letter.link) : ""}
        </article>`,
      )}
    </html>`;
}
