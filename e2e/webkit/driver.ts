import { spawn } from "node:child_process";
import { once } from "node:events";
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from "node:fs";
import { type AddressInfo, createServer } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { expect } from "@playwright/test";

const PHONE = { width: 390, height: 844 };
const BROWSER_ARGS = [
  "--automation",
  "--enable-mock-capture-devices=true",
  "--enable-write-console-messages-to-stdout=true",
  "--features=-MockCaptureDevicesPrompt,-GetUserMediaRequiresFocus",
];

const SURROUNDINGS = {
  // Without a graphics card, Mesa draws in its place, and crashes when several threads ask it to.
  WEBKIT_SKIA_ENABLE_CPU_RENDERING: "1",
};

/** Debian's WebKit on a screen of its own. Playwright can't drive it, so this speaks WebDriver. */
export class WebKit {
  private readonly home = mkdtempSync(join(tmpdir(), "sanvel-webkit-"));
  private address = "";
  private output = "";
  private processGroup: number | undefined;

  async open(binary: string): Promise<void> {
    // The window is never narrower than its tool bar.
    const look = join(this.home, ".config", "gtk-3.0");
    mkdirSync(look, { recursive: true });
    writeFileSync(join(look, "gtk.css"), "* { min-width: 0; padding: 0; margin: 0 }");

    const port = await findFreePort();
    // Two that look for a free screen at once would both take the first.
    const screen = ["--auto-servernum", `--server-num=${port}`];
    const driver = spawn("xvfb-run", [...screen, "WebKitWebDriver", `--port=${port}`], {
      env: { ...process.env, ...SURROUNDINGS, HOME: this.home, TMPDIR: this.home },
      stdio: ["ignore", "pipe", "ignore"],
      detached: true,
    });
    this.processGroup = driver.pid;
    driver.stdout.on("data", (text) => {
      this.output += text;
    });

    this.address = `http://127.0.0.1:${port}`;
    await expect(() => this.call("/status")).toPass({ timeout: 60_000 });
    const alwaysMatch = { "webkitgtk:browserOptions": { binary, args: BROWSER_ARGS } };
    const { sessionId } = await this.call("/session", { capabilities: { alwaysMatch } });
    this.address += `/session/${sessionId}`;
    const barHeight = await this.run(() => outerHeight - innerHeight);
    await this.call("/window/rect", { ...PHONE, height: PHONE.height + barHeight });
  }

  close(): void {
    try {
      if (this.processGroup) process.kill(-this.processGroup);
    } catch {
      // It has ended by itself.
    }
    rmSync(this.home, { recursive: true, force: true, maxRetries: 10 });
  }

  goto = (url: string) => this.call("/url", { url });
  screenshot = async () => Buffer.from(await this.call("/screenshot"), "base64");

  /** Errors that the page threw and nobody caught. */
  uncaught = () => this.output.split("\n").filter((line) => line.includes("CONSOLE JS ERROR"));

  /** Runs in the page, so it knows nothing but its arguments. */
  run<Args extends unknown[], Value>(inPage: (...args: Args) => Value, ...args: Args) {
    const script = `return (${inPage})(...arguments)`;
    return this.call("/execute/sync", { script, args }) as Promise<Awaited<Value>>;
  }

  /** Real input, as opposed to an event made in the page: only that lets sound begin. */
  click = (x: number, y: number) =>
    this.act("pointer", [
      { type: "pointerMove", x: Math.round(x), y: Math.round(y) },
      { type: "pointerDown", button: 0 },
      { type: "pointerUp", button: 0 },
    ]);

  type = (text: string) =>
    this.act(
      "key",
      [...text].flatMap((value) => ["keyDown", "keyUp"].map((type) => ({ type, value }))),
    );

  private act = (type: string, actions: object[]) =>
    this.call("/actions", { actions: [{ type, id: type, actions }] });

  private async call(path: string, body?: object) {
    const answer = await fetch(this.address + path, {
      method: body ? "POST" : "GET",
      body: body && JSON.stringify(body),
      signal: AbortSignal.timeout(90_000),
    });
    const { value } = await answer.json();
    if (!answer.ok) throw new Error(`WebKit, ${path}: ${value.error} ${value.message}`);
    return value;
  }
}

async function findFreePort(): Promise<number> {
  const probe = createServer().listen(0, "127.0.0.1");
  await once(probe, "listening");
  const { port } = probe.address() as AddressInfo;
  await once(probe.close(), "close");
  return port;
}
