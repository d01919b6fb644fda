/** One call that the client made to its host. */
export interface HostCall {
  /** Like "BackButton.show" or "SanvelNativeShell.haptic". */
  name: string;
  args: unknown[];
  /** Milliseconds since the page was opened. */
  at: number;
}

/** What the host does about a call, in place of what it usually does. */
export interface PreparedAnswer {
  value?: unknown;
  /** Fails with this code. */
  fail?: string;
  delayMs?: number;
  /** Never answers, like a sheet that someone leaves open. */
  silent?: boolean;
}

/** Raised on the window after every call and change, so that the frame around the page can follow. */
export const DESK_EVENT = "standin:change";

export class HostFailure extends Error {
  constructor(readonly code: string) {
    super(code);
  }
}

/** What both stand-ins share: the log of calls, and answers prepared by a test or by hand. */
export class Desk {
  readonly calls: HostCall[] = [];
  private readonly prepared = new Map<string, PreparedAnswer[]>();

  /** The next call of this name gets this answer; several wait in line. */
  answerNext(name: string, answer: PreparedAnswer): void {
    this.prepared.set(name, [...(this.prepared.get(name) ?? []), answer]);
  }

  callsOf(name: string): HostCall[] {
    return this.calls.filter((call) => call.name === name);
  }

  /** Logs a call that answers nothing. */
  note(name: string, ...args: unknown[]): void {
    const answer = this.log(name, args);
    if (answer?.fail) throw new HostFailure(answer.fail);
  }

  /** Logs a call and answers it: as prepared, else with what `usual` gives. */
  async answer(name: string, args: unknown[], usual: () => unknown): Promise<unknown> {
    const answer = this.log(name, args);
    if (answer?.silent) return new Promise(() => {});
    if (answer?.delayMs) await new Promise((done) => setTimeout(done, answer.delayMs));
    if (answer?.fail) throw new HostFailure(answer.fail);
    return answer && "value" in answer ? answer.value : usual();
  }

  changed(): void {
    window.dispatchEvent(new Event(DESK_EVENT));
  }

  private log(name: string, args: unknown[]): PreparedAnswer | undefined {
    this.calls.push({ name, args: args.map(plain), at: Math.round(performance.now()) });
    // Whoever listens may read what the call is about to change.
    queueMicrotask(() => this.changed());
    return this.prepared.get(name)?.shift();
  }
}

/** A copy that later changes can't reach and that a test can carry out of the page. */
function plain(value: unknown): unknown {
  if (typeof value === "function") return "(function)";
  return value === undefined ? null : JSON.parse(JSON.stringify(value));
}

/** What the host remembers between two starts, apart from what the client keeps itself. */
export function keptState<T extends object>(key: string, initial: T) {
  const read = (): T => {
    try {
      return { ...initial, ...JSON.parse(localStorage.getItem(key) ?? "{}") };
    } catch {
      return initial;
    }
  };
  const write = (change: Partial<T>) =>
    localStorage.setItem(key, JSON.stringify({ ...read(), ...change }));
  return { read, write };
}

/** Browsers decide for themselves whether a page is visible; on a desk the stand-in does. */
export function setPageVisible(visible: boolean): void {
  const state = visible ? "visible" : "hidden";
  Object.defineProperty(document, "visibilityState", { configurable: true, get: () => state });
  Object.defineProperty(document, "hidden", { configurable: true, get: () => !visible });
  document.dispatchEvent(new Event("visibilitychange", { bubbles: true }));
}

/** A phone fetches files by itself. On a desk they come from the local server, which speaks no https. */
export function saveFile(url: string, fileName = ""): void {
  const link = document.createElement("a");
  link.href = url;
  if (link.host === location.host) link.protocol = location.protocol;
  link.download = fileName;
  link.click();
}

/** A document of the local server. Other links stay in the log: a desk has no second app for them. */
export function isOwnFile(url: string): boolean {
  const { host, searchParams } = new URL(url, location.href);
  return host === location.host && searchParams.get("disposition") === "attachment";
}
