import { randomUUID } from "node:crypto";
import { createServer, type IncomingMessage, request, type ServerResponse } from "node:http";
import type { AddressInfo } from "node:net";
import { UPLOADS } from "./features.ts";
import { subjectOf, takeIn } from "./probe.ts";

/** "lost": the server acts, and its answer never arrives. "hang": nothing arrives either way. */
export type Trouble = "drop" | "lost" | "hang" | "slow" | 401 | 429 | 500 | 502 | 503;

export interface Fault {
  trouble: Trouble;
  /** Calls that carry a recording, that change something, or a token; all calls, or the app's late code. */
  target: "takes" | "writes" | "signed" | "calls" | "code";
  times: number;
}

export interface Call {
  method: string;
  url: string;
  path: string;
  account: string | null;
  body: string;
  /** By which the server knows a thing that comes twice. Without one, each call is a thing of its own. */
  key: string;
  takeId?: string;
  trouble?: Trouble;
  /** What the server itself said; absent when the call never got to it. */
  answer?: { status: number; body: string };
}

interface Answer {
  status: number;
  headers: IncomingMessage["headers"];
  body: Buffer;
}

/** What a refusal of the walk says. It must never be seen on a screen. */
const SERVER_TEXT = { message: "Upstream said something went wrong" };
const OWN_KEY = /"(?:idempotencyKey|client\w*Id)":"([^"]+)"/;
const SERVICE = /^\/(v\d+\/|health|live)/;
const TELEMETRY = /user-behaviors|client-issues|traffic-source|client-timing/;

/**
 * A browser has six connections to one server, and telemetry keeps its own beyond its page. With all
 * of them held, the page and the stand-ins would hang too, which no real host does.
 */
const MOST_HELD = 3;

/** The same for every id in it. */
export const pathShape = (path: string) => path.replace(/[\w-]{36}/, ":id");

async function bodyOf(stream: IncomingMessage): Promise<Buffer> {
  const pieces: Buffer[] = [];
  for await (const piece of stream) pieces.push(piece);
  return Buffer.concat(pieces);
}

/**
 * Stands between browser and local server. It sees both sides of every call, can lose an answer, and
 * orders a fault at `/local/faults` only when its call has come, so that healing leaves none behind.
 */
export class Wire {
  url = "";
  /** Calls under way that nobody holds up on purpose. */
  busy = 0;
  onSent = (_call: Call) => {};
  onDone = (_call: Call) => {};
  private faults: Fault[] = [];
  private held = new Set<() => void>();
  private files = new Map<string, Answer>();
  private server = createServer((asked, answer) => {
    this.busy += 1;
    this.pass(asked, answer)
      .catch(() => answer.destroy())
      .finally(() => {
        this.busy -= 1;
      });
  });

  constructor(private behind: string) {}

  async open() {
    await new Promise<void>((done) => this.server.listen(0, "127.0.0.1", done));
    this.url = `http://127.0.0.1:${(this.server.address() as AddressInfo).port}`;
  }

  close() {
    this.heal();
    this.server.close();
    this.server.closeAllConnections();
  }

  async steer(path: string, body: unknown, method = "POST") {
    const answer = await fetch(`${this.behind}/local/${path}`, {
      method,
      headers: { "content-type": "application/json" },
      body: JSON.stringify(body),
    });
    if (!answer.ok) throw new Error(`/local/${path}: ${answer.status}`);
    return answer.json();
  }

  add(fault: Fault) {
    this.faults.push({ ...fault });
  }

  heal() {
    this.faults = [];
    for (const release of this.held) release();
  }

  private troubleFor(...targets: (Fault["target"] | false)[]): Trouble | undefined {
    const fault = this.faults.find(({ target, times }) => times > 0 && targets.includes(target));
    if (fault) fault.times -= 1;
    return fault?.trouble;
  }

  private async hold(ms: number, answer: ServerResponse) {
    const [releaseOldest] = this.held;
    if (this.held.size >= MOST_HELD) releaseOldest?.();
    this.busy -= 1;
    await new Promise<void>((done) => {
      const release = () => {
        this.held.delete(release);
        done();
      };
      this.held.add(release);
      answer.once("close", release);
      setTimeout(release, ms).unref();
    });
    this.busy += 1;
  }

  private async pass(asked: IncomingMessage, answer: ServerResponse) {
    const { method = "GET", url = "/", headers } = asked;
    const body = await bodyOf(asked);
    const path = url.split("?")[0] ?? "";
    const give = (got: Answer) => void answer.writeHead(got.status, got.headers).end(got.body);
    // After a plain reset the browser would send the call again by itself, and the app never know.
    const cut = () =>
      void asked.socket.end("HTTP/1.1 200 OK\r\ncontent-length: 1\r\ncontent-length: 2\r\n\r\n");

    if (!SERVICE.test(path)) {
      if (/^\/assets\/.*\.(js|css)$/.test(path) && this.troubleFor("code")) return cut();
      const got = this.files.get(url) ?? (await this.forward(asked, body));
      if (got.status === 200 && /\.\w+$/.test(path)) this.files.set(url, got);
      return give(got);
    }

    const text = body.toString();
    const call: Call = {
      method,
      url,
      path,
      account: subjectOf(headers.authorization),
      body: text,
      key: headers["idempotency-key"]?.toString() ?? OWN_KEY.exec(text)?.[1] ?? randomUUID(),
      takeId: takeIn(text, UPLOADS)?.id,
    };
    const isWrite = method !== "GET" && !TELEMETRY.test(path);
    const trouble = this.troubleFor(
      call.takeId !== undefined && "takes",
      isWrite && "writes",
      call.account !== null && "signed",
      "calls",
    );
    call.trouble = trouble;
    this.onSent(call);
    if (trouble === "hang") await this.hold(120_000, answer);
    if (trouble === "hang" || trouble === "drop") return cut();
    if (trouble === "slow") await this.hold(2500, answer);
    if (typeof trouble === "number") {
      const more = trouble === 429 ? { retryAfter: 2 } : {};
      const refusal = { status: trouble, code: "WALK_FAULT", body: SERVER_TEXT, ...more };
      await this.steer("faults", { method, path, ...refusal });
    }
    const got = await this.forward(asked, body);
    const said = got.body.toString();
    if (!said.includes("WALK_FAULT")) call.answer = { status: got.status, body: said };
    this.onDone(call);
    return trouble === "lost" ? cut() : give(got);
  }

  private forward({ method, url, headers }: IncomingMessage, body: Buffer): Promise<Answer> {
    return new Promise((resolve, reject) => {
      const options = {
        method,
        headers: { ...headers, "accept-encoding": "identity" },
        agent: false,
      };
      request(`${this.behind}${url}`, options, (got) => {
        const { "transfer-encoding": _, connection: __, ...rest } = got.headers;
        const status = got.statusCode ?? 502;
        bodyOf(got).then((bytes) => resolve({ status, headers: rest, body: bytes }), reject);
      })
        .on("error", reject)
        .end(body);
    });
  }
}
