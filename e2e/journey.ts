import { type BrowserContext, test as base, expect, type Page } from "@playwright/test";
import { type RunningServer, startServer } from "../server/start.ts";

export { expect };

interface Account {
  accountId: string;
  accessToken: string;
  signInUrl: string;
}

/** What a journey may do to the world around the client; see the server's README for every call. */
export class LocalServer {
  constructor(readonly url: string) {}

  private async call(method: string, path: string, body?: unknown) {
    const answer = await fetch(`${this.url}/local/${path}`, {
      method,
      headers: { "content-type": "application/json" },
      body: body === undefined ? undefined : JSON.stringify(body),
    });
    if (!answer.ok) throw new Error(`${method} /local/${path}: ${answer.status}`);
    return answer.json();
  }

  reset = (preset: "newest" | "classic" = "newest") => this.call("POST", "reset", { preset });
  addAccount = (account: Record<string, unknown> = {}): Promise<Account> =>
    this.call("POST", "accounts", account);
  setFlags = (change: Record<string, unknown>) => this.call("POST", "flags", change);
  setClock = (change: { now?: string; advanceMs?: number }) => this.call("POST", "clock", change);
  addFault = (fault: Record<string, unknown>) => this.call("POST", "faults", fault);
  steerTakes = (take: Record<string, unknown>) => this.call("POST", "takes", take);
  setContent = (family: string, content: object) => this.call("PUT", `content/${family}`, content);
  steerTicket = (id: string, change: object) => this.call("POST", `tickets/${id}`, change);
  readMail = () => this.call("GET", "mail");
  readCalls = (path: string, method = "") =>
    this.call("GET", `calls?path=${encodeURIComponent(path)}&method=${method}`);
}

interface JourneyFixtures {
  server: LocalServer;
  /** A page on somebody's other device, or on somebody else's. */
  openDevice: () => Promise<Page>;
}

/** A test with a local server of its own, fresh each time, that serves the built client. */
export const test = base.extend<JourneyFixtures, { running: RunningServer }>({
  running: [
    // biome-ignore lint/correctness/noEmptyPattern: Playwright reads the names from this pattern.
    async ({}, use) => {
      const running = await startServer({ port: 0, client: "built" });
      await use(running);
      await running.close();
    },
    { scope: "worker" },
  ],
  server: [
    async ({ running }, use) => {
      const server = new LocalServer(running.url);
      await server.reset();
      await use(server);
    },
    { auto: true },
  ],
  // Left open, a page would go on calling the server, which by then is the next test's.
  openDevice: async ({ browser }, use) => {
    const devices: BrowserContext[] = [];
    await use(async () => {
      const device = await browser.newContext();
      devices.push(device);
      return device.newPage();
    });
    await Promise.all(devices.map((device) => device.close()));
  },
  baseURL: async ({ running }, use) => use(running.url),
});

/** Says what a practice has earned, as soon as nothing else is under way. */
export const awardOf = (page: Page) => page.getByRole("dialog", { name: "Новое достижение" });

/** In the page: where it notes which recordings lie on the device. */
export const listKeptTakes = () =>
  Object.keys(localStorage)
    .filter((key) => key.startsWith("sanvel.offlineTakes.index."))
    .flatMap((key) => JSON.parse(localStorage.getItem(key) ?? "[]"));

/** Ends a take with `end`, and waits until the server has it and the device has let go of its copy. */
export async function handOverTake(page: Page, end: () => Promise<void>) {
  await Promise.all([page.waitForResponse("**/v1/speech/analyze"), end()]);
  await expect.poll(() => page.evaluate(listKeptTakes)).toEqual([]);
}

/** Browsers log every 404, also where it is an answer: no week before this one, no such take yet. */
const isAnswer = (url: string) =>
  url.endsWith("/me/weekly-report?week=last") || url.includes("/speech/sessions/by-client/");

/** Fills with what the page throws, and with the errors and warnings in its console. */
export function listErrors(page: Page): string[] {
  const errors: string[] = [];
  page.on("pageerror", (error) => errors.push(String(error)));
  page.on("console", (line) => {
    const { url } = line.location();
    const isTrouble = line.type() === "error" || line.type() === "warning";
    if (isTrouble && !isAnswer(url)) errors.push(`${line.text()} ${url}`);
  });
  return errors;
}
