import { readFile } from "node:fs/promises";
import { setTimeout as wait } from "node:timers/promises";
import { fileURLToPath } from "node:url";
import { type Context, Hono } from "hono";
import { html, raw } from "hono/html";
import { build, loadEnv } from "vite";
import type { StandinTools } from "../server/standin-tools";
import type { MessengerOptions } from "./messenger/bridge";
import type { SessionRequest, ShellSession } from "./shell/accounts";
import type { ShellOptions } from "./shell/plugins";

type Query = Record<string, string>;

const WRITING_REFUSED = "no";
/** Named as the hosted one: the client knows by that name that a bridge is on its way. */
const BRIDGE_PATH = "/local/messenger/telegram-web-app.js";

/**
 * `/local/messenger` and `/local/shell` show the app in a phone, with the host's own buttons beside it;
 * `…/app` below them is the app alone, which tests open directly. Both take the same parameters:
 * - messenger: `telegramId`, `name`, `startParam`, `platform`, `version`, `writeAccess=no`,
 *   `lateMs` (the bridge comes so much later, as the script that the page asks for)
 * - shell: `platform` (ios, android), `store` (play, rustore, site), `accountId` (signed in from the start)
 */
export function standinPages(tools: StandinTools): Hono {
  const pages = new Hono();

  pages.get("/local/messenger", async (c) => c.html(await framePage("messenger", c, tools)));
  pages.get("/local/shell", async (c) => c.html(await framePage("shell", c, tools)));

  pages.get("/local/messenger/app", async (c) => {
    if (Number(c.req.query("lateMs")) > 0) return c.html(await pageWithoutBridge(c, tools));
    return c.html(await appPage(c, tools, await messengerScript(c.req.query(), tools)));
  });

  pages.get(BRIDGE_PATH, async (c) => {
    const late = wait(Number(c.req.query("lateMs")) || 0);
    const [script] = await Promise.all([messengerScript(c.req.query(), tools), late]);
    return c.body(script, 200, {
      "content-type": "text/javascript; charset=utf-8",
      "cache-control": "no-store",
    });
  });

  pages.get("/local/shell/app", async (c) => {
    const script = await pageScript("shell/plugins.ts");
    const options = shellOptions(c.req.query());
    return c.html(await appPage(c, tools, `${script}\nstandin.installShell(${json(options)});`));
  });

  pages.post("/local/shell/session", async (c) => {
    const session = openShellSession(await c.req.json<SessionRequest>(), tools);
    return session ? c.json(session) : c.json({ error: "ACCOUNT_UNKNOWN" }, 404);
  });

  return pages;
}

function messengerOptions(query: Query, tools: StandinTools): MessengerOptions {
  const user = {
    id: Number(query.telegramId) || 700_001,
    first_name: query.name || "Анна",
    language_code: "ru",
    ...(query.writeAccess === WRITING_REFUSED ? { allows_write_to_pm: false } : {}),
  };
  const startParam = query.startParam || undefined;
  return {
    user,
    startParam,
    initData: tools.signInitData(user, startParam ? { start_param: startParam } : {}),
    version: query.version || "8.0",
    platform: query.platform || "ios",
  };
}

function shellOptions(query: Query): ShellOptions {
  const store = query.store === "site" || query.store === "rustore" ? query.store : "play";
  return {
    platform: query.platform === "android" ? "android" : "ios",
    store,
    accountId: query.accountId || undefined,
  };
}

/** Each way of signing in always leads to the same person, as it does on a phone. */
function openShellSession(request: SessionRequest, tools: StandinTools): ShellSession | undefined {
  if ("renew" in request) return shellSession(request.renew, tools);
  const { way, guestId } = request;
  if (way === "guest") {
    return shellSession(tools.createAccount({ guest: true, onboarded: false }).accountId, tools);
  }
  const email = `${way}@phone.example`;
  const known = tools.accounts().find((account) => account.email === email);
  if (guestId && !known) {
    tools.promoteGuest(guestId, email);
    return shellSession(guestId, tools, "promoted");
  }
  const { accountId } = known ?? tools.createAccount({ email, onboarded: false });
  if (!guestId) return shellSession(accountId, tools);
  tools.mergeGuest(guestId, accountId);
  return shellSession(accountId, tools, "merged");
}

function shellSession(
  id: string,
  tools: StandinTools,
  guestOutcome?: ShellSession["guestOutcome"],
): ShellSession | undefined {
  const session = tools.openSession(id);
  if (!session) return undefined;
  const { accountId, accessToken, expiresIn, guest } = session;
  return {
    userId: accountId,
    accessToken,
    expiresIn,
    ...(guest && !guestOutcome ? { guest } : {}),
    ...(guestOutcome ? { guestOutcome } : {}),
  };
}

async function messengerScript(query: Query, tools: StandinTools): Promise<string> {
  const script = await pageScript("messenger/bridge.ts");
  return `${script}\nstandin.installMessenger(${json(messengerOptions(query, tools))});`;
}

/** As the messenger opens it: the launch data in its address, and the bridge left for it to ask for. */
async function pageWithoutBridge(c: Context, tools: StandinTools): Promise<string> {
  const { initData, version, platform, startParam } = messengerOptions(c.req.query(), tools);
  const launch = new URLSearchParams({
    tgWebAppData: initData,
    tgWebAppVersion: version,
    tgWebAppPlatform: platform,
    ...(startParam && { tgWebAppStartParam: startParam }),
  });
  // The proxy is the web view's own, and doesn't wait for the bridge.
  const webView = `window.TelegramWebviewProxy = {};
history.replaceState(null, "", ${json(`#${launch}`)});`;
  const page = await appPage(c, tools, webView);
  const hosted = loadEnv(
    "production",
    fileURLToPath(new URL("..", import.meta.url)),
  ).VITE_MESSENGER_BRIDGE_URL;
  if (!hosted || !page.includes(hosted)) throw new Error("The page would ask for another bridge");
  return page.replace(hosted, () => `${BRIDGE_PATH}?${new URLSearchParams(c.req.query())}`);
}

/** The client's page with the host in it before anything else runs. */
async function appPage(c: Context, tools: StandinTools, script: string): Promise<string> {
  const { pathname, search } = new URL(c.req.url);
  const page = await tools.clientPage(pathname + search);
  // A function, since "$&" and the like in the script must stay as they are.
  return page.replace(/<head[^>]*>/i, (head) => `${head}<script>${inline(script)}</script>`);
}

async function framePage(host: "messenger" | "shell", c: Context, tools: StandinTools) {
  const query = c.req.query();
  const style = await readFile(new URL("frame/frame.css", import.meta.url), "utf8");
  const script = inline(await pageScript("frame/frame.ts"));
  const address = `/local/${host}/app${new URL(c.req.url).search}`;
  return html`<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<title>Sanvel on a desk: ${host}</title>
<style>${raw(style)}</style>
</head>
<body>
<main class="phone">
<header class="phone__header" hidden><button type="button" data-press="back">‹</button><b>Sanvel</b></header>
<iframe class="phone__page" title="App" src="${address}" allow="microphone; clipboard-write; fullscreen; screen-wake-lock"></iframe>
<button class="phone__main-button" type="button" data-press="main" hidden></button>
</main>
<aside>
<form>${host === "messenger" ? messengerFields(query) : shellFields(query, tools)}<button>Open</button></form>
<div class="controls"></div>
<ol class="log" aria-label="Calls to the host"></ol>
</aside>
<script>${raw(script)}</script>
</body>
</html>`;
}

const messengerFields = (query: Query) => [
  field("telegramId", query, "700001"),
  field("name", query, "Анна"),
  field("startParam", query, "home"),
  choice("platform", query, ["ios", "android", "tdesktop"]),
  field("version", query, "8.0"),
  field("lateMs", query, "0"),
];

const shellFields = (query: Query, tools: StandinTools) => [
  choice("platform", query, ["ios", "android"]),
  choice("store", query, ["play", "rustore", "site"]),
  html`<label>signed in <select name="accountId"><option value="">as before</option>${tools
    .accounts()
    .map(
      ({ accountId, user }) =>
        html`<option value="${accountId}" ${query.accountId === accountId ? "selected" : ""}>${user.first_name} (${user.id})</option>`,
    )}</select></label>`,
];

const field = (name: string, query: Query, placeholder: string) =>
  html`<label>${name} <input name="${name}" value="${query[name] ?? ""}" placeholder="${placeholder}"></label>`;

const choice = (name: string, query: Query, values: string[]) =>
  html`<label>${name} <select name="${name}">${values.map(
    (value) => html`<option ${query[name] === value ? "selected" : ""}>${value}</option>`,
  )}</select></label>`;

/** A classic script, so that it runs before the client's modules. Built anew, to show what was edited. */
async function pageScript(file: string): Promise<string> {
  const result = await build({
    configFile: false,
    logLevel: "error",
    publicDir: false,
    build: {
      write: false,
      minify: false,
      target: "es2022",
      lib: {
        entry: fileURLToPath(new URL(file, import.meta.url)),
        formats: ["iife"],
        name: "standin",
      },
    },
  });
  const [first] = Array.isArray(result) ? result : [result];
  if (!first || !("output" in first)) throw new Error(`${file} gave no script`);
  return first.output[0].code;
}

const json = (value: unknown) => JSON.stringify(value);

/** Nothing in a script may open or close the element that holds it. */
const inline = (script: string) => script.replace(/<(?=\/?script|!--)/gi, "\\x3C");
