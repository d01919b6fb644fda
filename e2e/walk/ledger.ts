import { parseDictionDrawKey } from "../../src/api/schemas/diction.ts";
import { DAY_MS } from "../../src/core/app-day.ts";
import { COUNTED_BY_DAY, COUNTED_PATHS, wordsOf } from "./features.ts";
import type { PageEvent, View } from "./probe.ts";
import { type Call, pathShape } from "./wire.ts";

/** The letter is that of the check; see the head of `main.ts`. */
export type Kind =
  | "a.uncaught"
  | "a.crash"
  | "a.blank"
  | "a.dead-end"
  | "b.lost-take"
  | "c.twice"
  | "d.shown"
  | "d.sent"
  | "e.microphone"
  | "e.poll"
  | "f.text";

export interface Violation {
  kind: Kind;
  what: string;
  /** How many steps lay before it. */
  at: number;
}

interface Take {
  id: string;
  sound: string;
  recording: string | null;
  owner: string | null;
  madeAt: number;
  /** The words with which the app said that it is safe. */
  promise?: { words: string; at: number };
  hasArrived?: boolean;
  isAnalysed?: boolean;
  /** On the device, not only on the screen. */
  isParked?: boolean;
  isGivenUp?: boolean;
  /** The step at which the app took it off the device. */
  unparkedAt?: number;
}

const PROMISE = wordsOf("promise");
const GIVING_UP = /записать заново|перезаписать|удалить/i;
/** After a take that the server has refused. */
const BEGINNING_ANEW = /начать новую попытку/i;
/** Whoever doesn't allow the analysis takes the recording back, however that question is closed. */
const CONSENT = "Перед первым разбором";
const CONSENT_DECLINED = "Разбор начнётся, когда вы разрешите.";
const WAIT = /в очереди|появится/;
const PARKED_MS = DAY_MS;
const RAW_TEXT =
  /\b(undefined|NaN|null|Infinity|Invalid Date|Failed to fetch|\w+Error)\b|\[object|\b[A-Z]{2,}(_[A-Z0-9]+)+\b|\b[A-Za-z]{2,}( [a-z]{2,}){2,}/;
/** The start's error page ends with the version and the error, for support. */
const VERSION_LINE = /^\d+\.\d+\.\d+\+\w+ · .*$/gm;
/** Some refusals are told with the server's code, for support; this one is the walk's own. */
const TOLD_REFUSAL = / \(WALK_FAULT\)\./g;
const CODE_DID_NOT_COME = /dynamically imported module|Unable to preload|module script/i;
/** Ids of what one person made, and the words that the walk put into a mouth or a field. */
const OWN_ID = /"(?:sessionId|clientSessionId|clientRoundId)":"([\w-]{36})"/g;
const MARK = /метка[а-я]{4}ъ/gi;

/** Whatever ids the client gave them. A page that was opened anew doesn't know the recording. */
const isSameTake = (one: Take, other: Take) =>
  one.sound === other.sound &&
  (!one.recording || !other.recording || one.recording === other.recording);

/** All that a journey has seen, and what of it is wrong. */
export class Ledger {
  readonly steps: string[] = [];
  readonly violations: Violation[] = [];
  readonly takes = new Map<string, Take>();
  readonly calls: Call[] = [];
  /** Names, ids and words that belong to one account. */
  readonly owners = new Map<string, string>();
  readonly names = new Map<string, string>();
  readonly deleted = new Set<string>();
  recordings = 0;
  /** Whoever has the phone in their hand, as far as the walk has decided it. */
  holder: string | null = null;
  private gesture = { number: 0, name: "" };
  private isAskedForConsent = false;
  private counted: { content: string; key: string; gesture: Ledger["gesture"]; isLost: boolean }[] =
    [];
  /** What was done, by its key: a call that is sent again still belongs to the first of them. */
  private gestures = new Map<string, Ledger["gesture"]>();

  constructor(private now: () => number) {}

  flag(kind: Kind, what: string, at = this.steps.length) {
    if (this.violations.some((one) => one.kind === kind && one.what === what)) return;
    this.violations.push({ kind, what, at });
  }

  /** Somebody has done one thing. A double press is one. */
  noteGesture(name: string) {
    this.gesture = { number: this.gesture.number + 1, name };
    const last = [...this.takes.values()].at(-1);
    if (last && !last.isParked) last.isGivenUp ||= GIVING_UP.test(name);
    if (!BEGINNING_ANEW.test(name)) return;
    for (const take of this.takes.values()) {
      const last = this.calls.findLast(({ takeId }) => takeId === take.id);
      take.isGivenUp ||= last?.trouble === 429 || last?.answer?.status === 429;
    }
  }

  noteEvent(event: PageEvent) {
    if (event.type === "recording") this.recordings += 1;
    if (event.type === "caught" && !CODE_DID_NOT_COME.test(event.message)) {
      this.flag("a.crash", `an error boundary caught ${event.message}`);
    }
    if (event.type === "take") Object.assign(this.take(event.id), this.firstSight(event));
    if (event.type === "parked") this.take(event.id).isParked = true;
    if (event.type === "unparked") {
      for (const take of this.takes.values()) {
        if (!event.key.includes(take.id)) continue;
        take.unparkedAt = this.steps.length;
        take.isGivenUp ||= this.isAskedForConsent || GIVING_UP.test(this.gesture.name);
      }
    }
  }

  private firstSight({ id, sound, owner, recording }: PageEvent & { type: "take" }) {
    if (this.take(id).sound) return {};
    if (owner) this.owners.set(id, owner);
    return { sound, owner, recording };
  }

  private take(id: string): Take {
    const blank = { id, sound: "", recording: null, owner: null, madeAt: this.now() };
    const take = this.takes.get(id) ?? blank;
    this.takes.set(id, take);
    return take;
  }

  private nameOf = (account: string | null) => this.names.get(account ?? "") ?? "somebody else";

  noteSent(call: Call) {
    const { account, method, path, body, key } = call;
    this.calls.push(call);
    if (!this.gestures.has(key)) this.gestures.set(key, this.gesture);
    if (!account) return;
    const where = `${method} ${pathShape(path)}`;
    const sent = `${path} ${body.replace(/"audioBase64":"[^"]*"/, "")}`.toLowerCase();
    for (const [secret, owner] of this.owners) {
      if (owner === account || !sent.includes(secret)) continue;
      const whose = `${this.nameOf(owner)}'s under ${this.nameOf(account)}'s token`;
      this.flag("d.sent", `${where} carries something of ${whose}`);
    }
    this.learn(body, account);
  }

  private learn(json: string, account: string) {
    const secrets = [...json.matchAll(OWN_ID)].map(([, id]) => id ?? "");
    for (const secret of [...secrets, ...(json.match(MARK) ?? [])]) {
      if (!this.owners.has(secret.toLowerCase())) this.owners.set(secret.toLowerCase(), account);
    }
  }

  noteDone(call: Call) {
    const { account, answer, path, takeId } = call;
    if (!answer || !account) return;
    this.learn(answer.body, account);
    const isDone = answer.status < 300;
    if (takeId && answer.status !== 401) this.take(takeId).hasArrived = true;
    // What was said is kept only for the history: without it, a lost answer takes another analysis.
    if (takeId && isDone) this.take(takeId).isAnalysed = !answer.body.includes('"transcript":null');
    if (isDone && path.endsWith("/account/delete")) this.deleted.add(account);
    const counter = COUNTED_PATHS.find((end) => path.endsWith(`/${end}`));
    if (isDone && call.method === "POST" && counter) this.noteCounted(call, counter);
  }

  /** The server counts once for each key, so twice means two keys for one thing that was done. */
  private noteCounted(call: Call, counter: string) {
    const { key } = call;
    // Who presses twice for the next diction card opens two of them, and each is one use.
    const card = parseDictionDrawKey(key) ?? "";
    const what = `${counter} ${JSON.parse(call.body || "{}").key ?? ""} ${card}`.trim();
    const gesture = this.gestures.get(key) ?? this.gesture;
    // Calls that waited for the network leave together; two rounds differ in more than their ids.
    const content = `${what} ${call.body.replaceAll(key, "")}`;
    const earlier = this.counted.filter((one) => one.content === content);
    const last = earlier.at(-1);
    this.counted.push({ content, key, gesture, isLost: call.trouble === "lost" });
    if (!last || earlier.some((one) => one.key === key)) return;
    if (last.gesture === gesture) this.flag("c.twice", `${what}: two for one «${gesture.name}»`);
    if (COUNTED_BY_DAY.includes(counter)) return;
    const isAgain =
      last.gesture.name === gesture.name && last.gesture.number + 1 === gesture.number;
    if (last.isLost && isAgain) this.flag("c.twice", `${what}: a new key after a lost answer`);
  }

  noteView({ text, spoken, who, awaited }: View) {
    this.isAskedForConsent = text.includes(CONSENT);
    if (text.includes(CONSENT_DECLINED)) {
      for (const take of this.takes.values())
        take.isGivenUp ||= take.unparkedAt === this.steps.length;
    }
    const all = `${text}\n${spoken}`;
    const raw = all
      .replace(VERSION_LINE, "")
      .replace(TOLD_REFUSAL, ".")
      .split("\n")
      .find((line) => RAW_TEXT.test(line));
    if (raw) this.flag("f.text", `«${raw.trim().slice(0, 120)}»`);

    const viewer = this.holder ?? who;
    for (const [secret, owner] of this.owners) {
      if (!viewer || owner === viewer || !all.toLowerCase().includes(secret)) continue;
      const thing = secret === this.nameOf(owner).toLowerCase() ? "name" : "words";
      this.flag("d.shown", `${this.nameOf(viewer)} sees ${this.nameOf(owner)}'s ${thing}`);
    }

    const words = PROMISE.exec(text)?.[0];
    if (!words) return;
    const own = [...this.takes.values()].filter(({ owner }) => owner === who);
    // A wait that is found again isn't for what was said since.
    const found = WAIT.test(words) ? own.findLast(({ id }) => awaited.includes(id)) : undefined;
    const take = found ?? own.at(-1);
    if (take) take.promise ??= { words, at: this.steps.length };
  }

  /** Takes that the app answers for and the server still lacks. */
  owed(account?: string): Take[] {
    const takes = [...this.takes.values()];
    return takes.filter(
      (take) =>
        take.promise &&
        !takes.some((one) => one.hasArrived && isSameTake(one, take)) &&
        !take.isGivenUp &&
        !this.deleted.has(take.owner ?? "") &&
        (!account || take.owner === account) &&
        this.now() - take.madeAt < PARKED_MS,
    );
  }

  close() {
    for (const { promise, id, unparkedAt } of this.owed()) {
      const sendings = this.calls.filter(({ takeId }) => takeId === id);
      const tries = sendings.map(({ trouble, answer }) => trouble ?? answer?.status);
      const said = `«${promise?.words}» at step ${promise?.at}`;
      const lastSeen = unparkedAt ? `off the device at step ${unparkedAt}` : "on the device";
      const known = `tries: ${tries.join() || "none"}; ${lastSeen}`;
      this.flag("b.lost-take", `${said}, and it never came (${known})`);
    }
    const analysed = [...this.takes.values()].filter((take) => take.isAnalysed);
    if (analysed.some((one) => analysed.some((other) => one !== other && isSameTake(one, other)))) {
      this.flag("c.twice", "one recording came under two ids");
    }
  }
}
