/*
 * Walks one phone through the app by seeded dice, makes trouble on the way, then heals everything
 * and checks that the app recovers. `run` prepares server and browser, opens the app, repeats
 * inject, step and mend, and ends with `settle`. A step looks at the page through `window.walk`,
 * draws a control by weight and presses it. The wire reports calls to the ledger, which collects
 * the violations. Long waits are skipped by moving the clocks of server and page together. One
 * generator feeds all dice, so an added or moved draw changes the rest of the walk for that seed.
 */
import { join } from "node:path";
import { setTimeout as wait } from "node:timers/promises";
import type { Browser, BrowserContext, Page } from "@playwright/test";
import { HOUR_MS } from "../../src/core/app-day.ts";
import { FEATURES, FIRST_RUN, FLAGS, IMPROMPTU, VERDICT, wordsOf } from "./features.ts";
import { Ledger } from "./ledger.ts";
import { type Control, OUTSIDE, type Outside, PROBE, type View } from "./probe.ts";
import { type Fault, pathShape, type Trouble, type Wire } from "./wire.ts";

const HOSTS = ["browser", "messenger", "shell"] as const;
const PRESETS = ["newest", "classic"] as const;

/* These words make it likelier to get to a recording and back home; everything else is pressed too. */
const TO_SPEECH =
  /^(Пропустить|Начать(?! день)|Говорить|Записать(?! ответ$)|Перейти к речи|Включить микрофон|Проверить ещё|Разреш|Соглас|Получить разбор|Отправить ещё)/;
/**
 * The lookaheads leave out names that would turn the reels again instead of going on with a topic.
 */
const TO_TOPIC =
  /^(Крутить(?! ещё)|Крутите|Игра (?!·)|Изучить тему|Открыть выбранную|Случайная тема|Хороший пример|Ещё раз|Повторить эту|Новая тема)/;
const NEXT = /^(Понятно|Дальше|Далее|Продолжить|Поехали|Повторить|Попробовать|Вернуться к)/;
/**
 * The order counts: `step` takes the first hit, so the features' own words go before the general
 * ones.
 */
const ENDINGS = [wordsOf("ending"), /^(Остановить|Стоп)/];
const HELD = wordsOf("held");
/**
 * The place in this list is the rank by which `goHome` chooses, so what leads home most directly
 * stands first. Signing out is left out of the second line, so that it isn't taken for a way home.
 */
const HOMEWARD = [
  /^Главная/,
  /^(Выйти|Да, выйти|Прервать)(?! из аккаунта)|^На главную/,
  /^(Закрыть|Не сейчас|Позже|Понятно|Отлично)/,
  /^(Назад|Вернуться)/,
  /^(Повторить|Попробовать снова)$/,
];
/**
 * The words of a screen where one signs in. There the ledger's holder is forgotten, and `goHome`
 * gives up.
 */
const DOOR = /Войти (через|с|по)|Обновить вход|Уже есть аккаунт/;
/**
 * Looked for in `checkWhole`, after everything has healed. While faults are about, the app may
 * show these words.
 */
const CRASH_PAGE =
  /временно недоступен|не открыл(ся|ась)|Не получилось открыть|Не удалось подтвердить вход/;

/**
 * `drop` and `lost` stand here twice, so each comes up in 2 of 11 draws and any other in 1 of 11.
 */
const TROUBLES: Trouble[] = [
  "drop",
  "drop",
  "lost",
  "lost",
  "hang",
  "slow",
  401,
  429,
  500,
  502,
  503,
];
/** By how much a phone's clock may be wrong. */
const CLOCK_ERRORS_SEC = [-3600, -600, -10, 0, 10, 600, 3600];
/**
 * The place gives the messenger id, from 800,001 on, and the name in small letters is a key to its
 * owner in the ledger, so no two may be alike.
 */
const PEOPLE = ["Агриппина", "Болеслава"];

/**
 * `Math.random` takes no seed, and a walk must be repeatable. `Math.imul` and `| 0` keep the
 * arithmetic within 32 bits; `>>> 0` drops the sign before the division by 2 ** 32. The result
 * lies from 0 up to but not including 1, so `oneOf` can't reach past the end of its list.
 */
function randomOf(seed: number) {
  let state = Math.imul(seed ^ 0x9e3779b9, 0x85ebca6b);
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
}

/**
 * Numbers become `#`, so «Урок 3» and «Урок 12» count as one kind of control, and a long list
 * isn't explored item by item.
 */
const shapeOf = ({ role, name }: Control) => `${role} ${name.replace(/\d+/g, "#")}`;
/**
 * Two screens are the same when their controls are, whatever text or numbers stand around them.
 */
const screenOf = (view: View) => view.controls.map(shapeOf).join("|");

interface Person {
  accountId: string;
  name: string;
  telegramId: number;
  /**
   * `settle` passes over whoever has never opened the app.
   */
  hasCome: boolean;
}

/** One person's phone from the first opening to the checks. Its seed decides host, preset and dice. */
export class Journey {
  readonly host: (typeof HOSTS)[number];
  readonly preset: (typeof PRESETS)[number];
  /**
   * A function and not a number, so that the ledger reads the server's time anew at each call,
   * after any jump.
   */
  readonly ledger = new Ledger(() => Date.now() + this.ahead);
  /**
   * How often each shape was pressed in the whole walk. The rarer ones weigh more when it isn't
   * eager.
   */
  readonly tried = new Map<string, number>();
  readonly faults: string[] = [];
  /** Screens that it has seen. */
  readonly places = new Set<string>();
  private readonly random: () => number;
  /**
   * Set near the end of `prepare`. `answers` and `abandon` may be called after that has failed,
   * which is why they ask with `?.`.
   */
  private context!: BrowserContext;
  private page!: Page;
  private people: Person[] = [];
  private person!: Person;
  private platform = "ios";
  /** How far the server's clock is ahead of this machine's, and the phone's ahead of the server's. */
  private ahead = 0;
  /**
   * In milliseconds. The page runs at the machine's time plus `ahead` plus this.
   */
  private phoneAhead = 0;
  private isOffline = false;
  private isStorageBroken = false;
  /** What it mostly goes for. */
  private feature = IMPROMPTU;
  /**
   * Starts high, so that the opening doesn't count as the moments after a take, when faults are
   * likelier and eagerness is less.
   */
  private stepsSinceTake = 99;
  /** What was pressed last, and has not led to a take yet. */
  private lately: string[] = [];
  /**
   * Counts looks at a microphone that is open before a recording. Two of three wait, and the third
   * goes on to press something, so such a screen can't hold the walk for good.
   */
  private waits = 0;
  /**
   * The number of violations at the last picture.
   */
  private shots = 0;

  constructor(
    readonly seed: number,
    private wire: Wire,
    private shotsFolder?: string,
  ) {
    this.random = randomOf(seed);
    // Three hosts and two presets have no common factor, so six seeds in a row meet every pair.
    // Seed 7 gives the messenger with the classic preset: 7 % 3 is 1 and 7 % 2 is 1.
    this.host = HOSTS[seed % 3] ?? "browser";
    this.preset = PRESETS[seed % 2] ?? "newest";
  }

  /**
   * Each call uses up one number. Behind an `&&` that has already failed nothing is drawn, so the
   * order of such conditions is part of what a seed means.
   */
  private chance = (share: number) => this.random() < share;
  /**
   * The list must not be empty: the cast would hide the undefined.
   */
  private oneOf = <T>(list: readonly T[]) => list[Math.floor(this.random() * list.length)] as T;
  private note = (step: string) => void this.ledger.steps.push(step);
  /**
   * A made-up word with four drawn letters, such as «меткабвгдъ», by which a text can be
   * recognised wherever it turns up.
   */
  private mark = () =>
    `метка${Array.from("1234", () => this.oneOf([..."бвгджзклмнпрст"])).join("")}ъ`;

  /**
   * Draws a point on the sum of the weights and walks along the list until it is used up. With
   * weights 1 and 3 and a draw of 0.5, `left` goes from 2 to 1 and then to -2, so the second is
   * taken. An empty list gives undefined.
   */
  private weighted<T>(list: T[], weigh: (one: T) => number): T | undefined {
    const weights = list.map(weigh);
    let left = this.random() * weights.reduce((sum, weight) => sum + weight, 0);
    return list.find((_, index) => {
      left -= weights[index] ?? 0;
      return left <= 0;
    });
  }

  async run(browser: Browser, steps: number) {
    await this.prepare(browser);
    await this.open(this.person, this.host === "shell" && this.chance(0.2));
    // One walk in six hardly goes for a take and presses mostly what it has pressed least.
    const eagerness = this.oneOf([0.15, 0.9, 1, 1, 1, 1]);
    const faultRate = this.oneOf([0.05, 0.1, 0.22]);
    for (let step = 0; step < steps; step++) {
      // For a few steps after a take a fault comes with a chance of 0.4, whatever the rate of this
      // walk.
      if (this.chance(this.stepsSinceTake < 4 ? 0.4 : faultRate)) await this.inject();
      await this.step(eagerness);
      await this.mend();
    }
    await this.settle();
    this.ledger.close();
    // Once more at the end, in case closing the ledger has added a violation.
    await this.photograph();
  }

  /** Whether its page can still run a script. */
  async answers(): Promise<boolean> {
    // A script on a page that hangs might not come back, so three seconds of real time end the
    // wait. Without a page the answer is undefined, which counts as no.
    const answer = this.page?.evaluate(() => true).catch(() => false);
    return (await Promise.race([answer, wait(3000)])) === true;
  }

  /**
   * Leaves no faults behind on the wire, which was handed in from outside and isn't this journey's
   * own.
   */
  async abandon() {
    await this.context?.close().catch(() => {});
    this.wire.heal();
  }

  private async prepare(browser: Browser) {
    const { wire, ledger } = this;
    // Hooked up before the server is steered and before any page exists, so that the ledger misses
    // no call.
    wire.onSent = (call) => ledger.noteSent(call);
    wire.onDone = (call) => ledger.noteDone(call);
    await wire.steer("reset", { preset: this.preset });
    // Without their switches, the classic trainers send no take.
    if (this.preset === "classic" && this.chance(0.8)) {
      await wire.steer("flags", { flags: Object.fromEntries(FLAGS.map((flag) => [flag, true])) });
    }
    // Noon, evening, or the small hours of Moscow, on any day of one week.
    const start = Date.UTC(
      2027,
      0,
      11 + Math.floor(this.random() * 7),
      this.oneOf([9, 18, 25]),
      40,
    );
    // An offset and not a fixed time, so the clocks run on by themselves. The hour 25 rolls over
    // to 01:40 UTC of the next day. That is 04:40 in Moscow, twenty minutes before the app's day
    // begins.
    this.ahead = start - Date.now();
    await wire.steer("clock", { now: new Date(start).toISOString() });
    for (const [index, name] of PEOPLE.entries()) {
      const telegramId = 800_001 + index;
      // A phone may be used before anybody has signed in.
      const guest = this.host === "shell" && this.chance(0.2);
      // A guest hasn't been through the first run. Of the others, about one in eight still has it
      // ahead.
      const wish = { name, telegramId, guest, onboarded: !guest && this.chance(0.88) };
      const { accountId } = await wire.steer("accounts", wish);
      this.people.push({ accountId, name, telegramId, hasCome: false });
      ledger.names.set(accountId, name);
      // The ledger can find an account by its name in small letters or by its id.
      ledger.owners.set(name.toLowerCase(), accountId).set(accountId, accountId);
    }
    this.person = this.people[0] as Person;
    // Twelve results wait in the queue before the first take. Five outcomes in eight are good, and
    // some come only after seconds or minutes of the server's time. The drawn mark in each
    // transcript stands there twice.
    for (let take = 0; take < 12; take++) {
      const mark = this.mark();
      await wire.steer("takes", {
        transcript: `Я думаю, ${mark} важнее всего. Ну, например, вчера мы это обсудили. Поэтому ${mark} стоит того.`,
        outcome: this.oneOf(["ok", "ok", "ok", "ok", "ok", "off_topic", "not_heard", "failed"]),
        queuedMs: this.oneOf([undefined, undefined, 2000, 20_000, 150_000]),
      });
    }
    if (this.chance(0.15)) {
      const few = { limit: 2, period: "day" };
      await wire.steer("content/quotas", { spin: few, impromptu: few }, "PUT");
      this.note("(two uses a day)");
    }
    if (this.chance(0.3)) {
      // Otherwise a level's challenge opens after days of practice.
      await wire.steer("content/levels", { from: {}, tasksFirst: false }, "PUT");
      this.note("(challenges are open)");
    }
    // Otherwise it stays with the impromptu, which is also one of the thirteen in the list, so
    // about a fifth of the walks go for that.
    if (this.chance(0.85)) this.feature = this.oneOf(FEATURES);
    this.platform = this.oneOf(["ios", "android"]);

    this.context = await browser.newContext({
      viewport: { width: 390, height: 844 },
      // Fewer dots to draw.
      deviceScaleFactor: 0.5,
      locale: "ru-RU",
      timezoneId: "Europe/Moscow",
      permissions: ["microphone"],
      reducedMotion: this.chance(0.7) ? "reduce" : "no-preference",
      acceptDownloads: false,
    });
    this.context.setDefaultTimeout(30_000);
    // This and the probe belong to the context and are set before its first page, so they are
    // there before any script of the app runs.
    await this.context.exposeFunction("walkTell", ledger.noteEvent.bind(ledger));
    await this.context.addInitScript(PROBE);
    if (this.chance(0.2)) this.setPhoneWrong();
    await this.set("clock", this.ahead + this.phoneAhead);
    this.page = await this.context.newPage();
    this.page.on("pageerror", ({ name, message, stack }) => {
      // The built file's name without its hash: `assets/home-AbCd1234.js` becomes `home`. The same
      // error then reads the same after another build.
      const place = /assets\/(\S+?)-[\w-]{8}\.js/.exec(stack ?? "")?.[1] ?? "the page";
      const what = `${name}: ${message.replace(/http\S+\/assets\//, "")} in ${place}`;
      ledger.flag("a.uncaught", what);
      this.note(`(thrown ${stack?.split("\n").slice(1, 4).join().replace(/\s+/g, " ")})`);
    });
    this.page.on("crash", () => ledger.flag("a.crash", "the page's process died"));
    this.page.on("popup", (popup) => void popup.close().catch(() => {}));
  }

  /**
   * Cookies belong to the context, so the setting also holds for the next document and for a
   * second tab.
   */
  private set(name: "clock" | "storage", value: string | number) {
    return this.context.addCookies([
      { name: `walk_${name}`, value: `${value}`, url: this.wire.url },
    ]);
  }

  private addressOf({ accountId, name, telegramId }: Person) {
    const paths = {
      browser: `sign-in?account=${accountId}`,
      messenger: `messenger/app?telegramId=${telegramId}&name=${name}&platform=${this.platform}`,
      shell: `shell/app?accountId=${accountId}&platform=${this.platform}`,
    };
    return `${this.wire.url}/local/${paths[this.host]}`;
  }

  /** No page comes without a network, so that is back first. */
  private async open(person: Person, isSignedOut = false) {
    await this.setOffline(false);
    this.note(isSignedOut ? "open signed out" : `open as ${person.name}`);
    this.ledger.noteGesture("open");
    // The shell's stand-in signs in an account of its address only once.
    await this.inPage(() => sessionStorage.removeItem("standin.startAccount"));
    // Comes after the line above, since the store belongs to the app's origin and can't be reached
    // from a blank page. Then the app starts in a new document, even at the address it had.
    await this.page.goto("about:blank").catch(() => {});
    const address = this.addressOf(isSignedOut ? { ...person, accountId: "" } : person);
    await this.page.goto(address, { waitUntil: "commit" }).catch(() => {});
    // Stays true once set: a later opening signed out doesn't take it back.
    person.hasCome ||= !isSignedOut;
    this.person = person;
    // A host says who opens the app. A browser whose cookie was changed behind the app's back goes on
    // as the last person until the server has answered: there the page's token tells who looks.
    this.ledger.holder = this.host === "browser" || isSignedOut ? null : person.accountId;
    await this.arrive();
  }

  /**
   * Doesn't move the clocks. If nothing shows up in fifteen rounds it goes on all the same, and
   * `lookForWay` has the patience.
   */
  private async arrive() {
    for (let tries = 0; tries < 15; tries++) {
      await this.calm();
      if ((await this.look())?.controls.length) return;
    }
  }

  /** Undefined while the page is between two documents. */
  private inPage<Result, Given>(call: (given: Given) => Result, given?: Given) {
    return this.page.evaluate(call as (given: unknown) => Result, given).catch(() => undefined);
  }

  /** Until the wire has been still for a moment. */
  private async calm(stillMs = 120, longestMs = 2500) {
    // Real time, looked at every 20 ms; any open call starts the count again. The upper limit is
    // needed because a call that is held on purpose would keep the wire busy.
    const end = Date.now() + longestMs;
    for (let since = Date.now(); Date.now() - since < stillMs && Date.now() < end; ) {
      await wait(20);
      if (this.wire.busy > 0) since = Date.now();
    }
  }

  /** Moves both clocks on. It comes after `calm`, so only calls that are held on purpose time out. */
  private async skip(ms: number, times = 1) {
    // The server makes the whole way in one go, the page in `times` jumps of `ms`. `skip(1000,
    // 13)` moves both by 13 s, but lets a timer that sets itself anew each second fire every time,
    // where one jump would fire it once.
    this.ahead += ms * times;
    await this.wire.steer("clock", { advanceMs: ms * times });
    const jump = { ms, times, ahead: this.ahead + this.phoneAhead };
    const hasJumped = await this.inPage((given) => window.walk.skip(given), jump);
    // Between two documents nobody is there to jump, so the next one has to find the new offset.
    if (!hasJumped) await this.set("clock", jump.ahead);
    await this.calm(40);
  }

  private async look(): Promise<View | undefined> {
    const view = await this.inPage(() => window.walk.look());
    // Outside the app nothing is handed to the ledger, so a foreign page can't break the app's
    // rules.
    if (!view || !this.isInApp()) return undefined;
    // From the door on, the app's own buttons decide who is signed in.
    if (DOOR.test(view.text)) this.ledger.holder = null;
    if (view.who) this.welcome(view.who);
    if (view.place) this.places.add(view.place.replace(/\d+/g, "#"));
    this.ledger.noteView(view);
    // Straight after the ledger has judged the view, while the screen in question is still there.
    await this.photograph();
    return view;
  }

  /** Somebody who signed in through the app itself may have an account that the walk didn't make. */
  private welcome(accountId: string) {
    if (this.people.some((one) => one.accountId === accountId)) return;
    // The number is how many are known so far: with the two from `prepare`, the first newcomer is
    // «Новичок 2».
    const name = `Новичок ${this.people.length}`;
    this.person = { accountId, name, telegramId: 0, hasCome: true };
    this.people.push(this.person);
    this.ledger.names.set(accountId, name);
    this.ledger.owners.set(accountId, accountId);
  }

  private async photograph() {
    const { violations } = this.ledger;
    // One picture for all that has come up since the last one, named after the newest: seed 17
    // with three violations of which the last is `a.blank` gives `17-3-a.blank.png`.
    if (!this.shotsFolder || this.shots === violations.length) return;
    this.shots = violations.length;
    const path = join(
      this.shotsFolder,
      `${this.seed}-${this.shots}-${violations.at(-1)?.kind}.png`,
    );
    await this.page.screenshot({ path, timeout: 5000 }).catch(() => {});
  }

  private isInApp() {
    const { origin, pathname } = new URL(this.page.url());
    if (origin !== this.wire.url) return false;
    // In a browser, signing in leads out of `/local/`. The two other hosts keep the app there, at
    // an address that ends in `/app`.
    return this.host === "browser" ? !pathname.startsWith("/local/") : pathname.endsWith("/app");
  }

  /** A screen with something to press. Waiting is allowed for longer than any time-out of the app. */
  private async lookForWay(): Promise<View | undefined> {
    let view: View | undefined;
    let blankMs = 0;
    // A jump fires only the timers that were set before it: three time-outs in a row need many jumps.
    for (const ms of [0, 300, 700, 2000, 3000, 5000, ...Array<number>(22).fill(10_000)]) {
      if (ms) await this.calm(250).then(() => this.skip(ms));
      view = await this.look();
      if (view?.controls.length) return view;
      if (!view && ms >= 2000 && !this.isInApp()) break;
      // Only an unbroken stretch counts: any text, or no view at all, sets it back to 0.
      blankMs = view && !view.text.trim() ? blankMs + ms : 0;
      if (blankMs > 20_000) break;
    }
    if (view && !view.text.trim()) this.ledger.flag("a.blank", "nothing on the screen for 20 s");
    else if (view && !view.hasHostBack) {
      this.ledger.flag("a.dead-end", `nothing to press for minutes: ${summaryOf(view)}`);
      const last = this.ledger.calls.slice(-8);
      this.note(
        `(last calls: ${last.map((call) => `${call.path} ${call.trouble ?? call.answer?.status}`)})`,
      );
    }
    await this.photograph();
    // Without controls, the host's own back button is still a way. `step` then gets a view with an
    // empty list and goes back.
    return view?.hasHostBack ? view : undefined;
  }

  /**
   * The decisions go from the most pressing to the freest: find a way, look after the microphone,
   * speak on or end a take, and only then choose a control. Each of the earlier ones may end the
   * step.
   */
  private async step(eagerness: number) {
    const view = await this.lookForWay();
    // A link has led out of the app, or its person was signed out.
    if (!view || (DOOR.test(view.text) && this.chance(0.4))) return this.open(this.person);
    await this.checkMicrophone(view);
    // Below eleven seconds it mostly goes on speaking. The few that fall through can end a short
    // take.
    if (view.recordedSec !== null && view.recordedSec < 11 && this.chance(0.96)) {
      const seconds = this.oneOf([4, 12, 12, 13, 14, 16, 22, 64]);
      this.note(`speak ${seconds}s`);
      await wait(700);
      // 64 s are skipped in 16 jumps of 4 s, the shorter ones second by second.
      return this.skip(seconds > 30 ? 4000 : 1000, seconds > 30 ? 16 : seconds);
    }
    const [ending] = ENDINGS.flatMap((words) =>
      view.controls.filter(({ name }) => words.test(name)),
    );
    if (view.recordedSec !== null && ending && this.chance(0.92)) return this.endTake(ending);
    if (!view.controls.length) return this.back();
    // An open microphone is listened to in real time, and a countdown may follow.
    if (view.isMicOpen && view.recordedSec === null && this.waits++ % 3 < 2) {
      await wait(600);
      return this.skip(1000, 3);
    }

    // Whoever has just spoken looks around.
    const isEager = this.chance(this.stepsSinceTake++ < 4 ? eagerness / 3 : eagerness);
    // A feature without words of its own gets a pattern that matches nothing.
    const { entry, onward = /(?!)/ } = this.feature;
    const isInSight = view.controls.some(({ name }) => entry.test(name));
    // The first pattern that fits decides the weight, so the order counts. «Практика» is worth
    // much only at home, and only as long as the feature's own entry isn't in sight.
    const toTake: [words: RegExp, weight: number][] = [
      // It stands beside the trainer's own tile, under the same name.
      [/Путь уровней/, 1000],
      [entry, 500_000],
      [/^Практика/, view.isHome && !isInSight ? 500_000 : 200],
      [onward, 200_000],
      [FIRST_RUN.onward, 200_000],
      [TO_SPEECH, 200_000],
      [TO_TOPIC, 50_000],
      [NEXT, 3000],
      [wordsOf("onward"), 1000],
      [/^экспромт|^Закрыть/i, 3000],
      [/^К практике$/, 200],
    ];
    // Without eagerness, or for a name outside the table, the weight falls with each press in the
    // whole walk: 1, 1/4, 1/9. An eager choice is divided by 8 for each time it is among the last
    // eight. An entry of 500,000 is down to about 7,800 after two presses, so something that leads
    // nowhere lets go of the walk.
    const control = this.weighted(view.controls, (one) => {
      const times = this.tried.get(shapeOf(one)) ?? 0;
      const weight = toTake.find(([words]) => words.test(one.name))?.[1];
      if (!isEager || !weight) return 1 / (1 + times) ** 2;
      return weight / 8 ** this.lately.filter((shape) => shape === shapeOf(one)).length;
    });
    if (control) {
      // Letting go of such a control ends the take, so the faults for an ending belong here too.
      if (HELD.test(control.name)) return this.endTake(control);
      this.lately = [...this.lately.slice(-7), shapeOf(control)];
      await this.press(control, this.chance(0.1));
    }
    // Reels turn for some seconds, and the eager wait for them.
    const isTurning = isEager && TO_TOPIC.test(control?.name ?? "");
    await this.skip(isTurning ? 4500 : this.oneOf([400, 400, 1000, 2500, 4500]));
  }

  /** The moment that matters most gets more than its share of faults. */
  private async endTake(ending: Control) {
    this.stepsSinceTake = 0;
    this.lately = [];
    // One draw for all three, so that at most one of them strikes: 45 % a fault on takes, 27 % no
    // network, 8 % a fault on any calls, 20 % nothing. They must be in place before the press,
    // which may send at once.
    const luck = this.random();
    if (luck < 0.45) this.addFault("takes");
    else if (luck < 0.72) await this.setOffline(true);
    else if (luck < 0.8) this.addFault("calls");
    if (this.chance(0.15)) await this.breakStorage();
    const { takes } = this.ledger;
    // The press has led to a take when the ledger knows more of them than before. After three
    // seconds it goes on without one.
    const known = takes.size;
    await this.press(ending, this.chance(0.2));
    // Closing and reading a recording takes real time.
    for (let tries = 0; tries < 30 && takes.size === known; tries++) await wait(100);
    await this.calm(400);
    await this.look();
    if (this.chance(0.25)) await this.inject();
    await this.skip(1500, 2);
    await this.look();
    if (this.chance(0.3)) this.addFault("takes");
  }

  private async press(control: Control, isDouble = false) {
    const { index, name, role, isTyped } = control;
    // Counted before it is known whether the press will land, so a control that can't be reached
    // also loses weight.
    this.tried.set(shapeOf(control), (this.tried.get(shapeOf(control)) ?? 0) + 1);
    const isHosts = role === "host";
    const aim = () => this.inPage((at) => window.walk.aim(at), index);
    // While one screen slides over another, nothing is under the finger.
    const spot = isHosts ? { x: 0, y: 0 } : ((await aim()) ?? (await wait(400).then(aim)));
    if (!spot) return;
    // Noted before the press, so that the calls it sets off come after it in the ledger.
    this.ledger.noteGesture(name);
    this.note(`${isTyped ? "type into " : ""}«${name || role}»`);
    if (isDouble && !isTyped) this.noteFault("double press");
    try {
      if (isHosts) {
        await this.inPage(() => window.walk.pressHostMain());
        if (isDouble) await this.inPage(() => window.walk.pressHostMain());
      } else if (role === "select") {
        const list = await this.page.evaluateHandle((at) => window.walk.element(at), index);
        const count = await list.evaluate((one) => (one as HTMLSelectElement).length);
        const choice = { index: Math.floor(this.random() * count) };
        await list.asElement()?.selectOption(choice, { timeout: 2000 });
      } else {
        // A control that listens while it is held is kept down for 1.2 s of real time.
        await this.page.mouse.click(spot.x, spot.y, { delay: HELD.test(name) ? 1200 : 0 });
        if (isTyped) await this.page.keyboard.insertText(this.words());
        else if (isDouble) {
          // The second press follows without any wait between, before the app has had the rest
          // that `calm` gives.
          await this.page.mouse.down({ clickCount: 2 });
          await this.page.mouse.up({ clickCount: 2 });
        }
      }
    } catch {
      // The page went away under the finger.
    }
    await this.inPage(() => window.walk.painted());
    await this.calm();
  }

  /**
   * Besides plain sentences with a mark: a long text, a lone space, and signs that mean something
   * in markup, with an emoji that takes up two UTF-16 units.
   */
  private words() {
    const own = this.mark();
    const story = `Я считаю, что ${own} важно, потому что так проще договориться. `;
    return this.oneOf([
      story,
      story.repeat(6),
      own,
      "почта@пример.рф",
      "123456",
      " ",
      "<б>«'\"&😀",
    ]);
  }

  private async back() {
    this.ledger.noteGesture("back");
    this.note("back");
    // A browser gives the app no back button of a host, so there it is the Escape key.
    if (this.host === "browser") await this.page.keyboard.press("Escape").catch(() => {});
    else await this.inPage(() => window.walk.pressHostBack());
    await this.calm();
  }

  private noteFault(kind: string, detail = "") {
    this.faults.push(kind);
    this.note(`[${kind}${detail}]`);
  }

  private addFault(target: Fault["target"]) {
    // For takes, `drop` comes from here or from the list: 0.3 + 0.7 × 2/11, about 43 % in all. On
    // the code it is the one trouble there is.
    const isDropped = target === "code" || (target === "takes" && this.chance(0.3));
    const trouble = isDropped ? "drop" : this.oneOf(TROUBLES);
    const times = this.oneOf(target === "calls" ? [1, 3, 8, 30] : [1, 1, 2, 4]);
    this.wire.add({ trouble, target, times });
    this.noteFault(`${trouble}`, ` ×${times} on ${target}`);
  }

  private async setOffline(isOffline: boolean) {
    // `open` calls this each time. Without the check, the notes would tell of a network that came
    // back though it was never gone.
    if (this.isOffline === isOffline) return;
    this.isOffline = isOffline;
    if (isOffline) this.noteFault("offline");
    else this.note("[online]");
    await this.context.setOffline(isOffline);
  }

  private setPhoneWrong() {
    const seconds = this.oneOf(CLOCK_ERRORS_SEC);
    // Just remembers the number. Whoever calls this has to bring it to the page.
    this.phoneAhead = seconds * 1000;
    this.noteFault("phone's clock", ` ${seconds}s ahead`);
  }

  private async breakStorage() {
    const state = this.oneOf(["full", "half-full", "throws"]);
    this.isStorageBroken = true;
    this.noteFault(`storage ${state}`);
    await this.set("storage", state);
  }

  /**
   * The network comes back after about five steps and the storage after about ten. The dice are
   * thrown only for what is broken. Faults on the wire aren't its business: they are healed by the
   * wire itself.
   */
  private async mend(isAll = false) {
    if (this.isOffline && (isAll || this.chance(0.2))) await this.setOffline(false);
    if (this.isStorageBroken && (isAll || this.chance(0.1))) {
      this.isStorageBroken = false;
      this.note("[storage works]");
      await this.set("storage", "works");
    }
  }

  private async whileHidden(during: () => Promise<unknown>) {
    await this.inPage(() => window.walk.setVisible(false));
    await this.calm();
    await during();
    // Asked after `during` and before the page is shown again, while the rule still holds. Between
    // two documents the answer is undefined, which isn't taken for a violation.
    if ((await this.inPage(() => document.hidden && window.walk.look().isMicOpen)) === true) {
      this.ledger.flag("e.microphone", "it stays open while the page is hidden");
    }
    await this.inPage(() => window.walk.setVisible(true));
    await this.calm();
  }

  private async inject() {
    // `prepare` makes two people, so there is always another one.
    const other = this.people.find((one) => one !== this.person) as Person;
    // The weights add up to 25.5 in the shell and to 23.5 elsewhere, where the outside way has
    // none.
    const injections: [weight: number, inject: () => unknown][] = [
      [4, () => this.addFault("calls")],
      [4, () => this.addFault("writes")],
      [0.5, () => this.addFault("code")],
      [2, () => this.setOffline(true)],
      [
        1.5,
        () => {
          this.wire.add({ trouble: 401, target: "signed", times: 1 });
          this.noteFault("token renewed");
        },
      ],
      [
        1,
        () => {
          this.setPhoneWrong();
          // Moves no time, but hands the page its new offset.
          return this.skip(0);
        },
      ],
      [1.5, () => this.breakStorage()],
      [
        2,
        async () => {
          await this.setOffline(false);
          this.noteFault("reload");
          this.ledger.noteGesture("reload");
          await this.page.reload({ waitUntil: "commit" }).catch(() => {});
          await this.arrive();
        },
      ],
      [
        2,
        () => {
          const seconds = this.oneOf([1, 20, 200]);
          this.noteFault("hidden", ` ${seconds}s`);
          return this.whileHidden(() => this.skip(seconds * 1000));
        },
      ],
      [
        2,
        () => {
          // Not through `noteFault`, since `back` writes the step down itself.
          this.faults.push("host back");
          return this.back();
        },
      ],
      [this.host === "shell" ? 2 : 0, () => this.comeFromOutside()],
      [
        1,
        () => {
          // The app's day begins at 05:00 in Moscow, which is 02:00 UTC.
          const sinceFive = (Date.now() + this.ahead - 2 * HOUR_MS) % (24 * HOUR_MS);
          // To a minute past the change of day. At 04:40 in Moscow, 23 h 40 min of the app's day
          // are over, so the jump is 21 minutes and ends at 05:01.
          const jump = () => this.skip(24 * HOUR_MS - sinceFive + 60_000);
          const isHidden = this.chance(0.6);
          this.noteFault("past 05:00", isHidden ? " while hidden" : "");
          return isHidden ? this.whileHidden(jump) : jump();
        },
      ],
      [
        2,
        async () => {
          const isBeside = this.host === "browser" && this.chance(0.4);
          this.noteFault("other account", isBeside ? " in a second tab" : "");
          return isBeside ? this.signInBeside(other) : this.open(other);
        },
      ],
    ];
    await this.weighted(injections, ([weight]) => weight)?.[1]();
  }

  private async comeFromOutside() {
    // First the way is drawn, then one of its places, so a way with many places comes up no
    // oftener than the rest.
    const [way, places] = this.oneOf(Object.entries(OUTSIDE));
    // All that the button records sounds the same.
    if (way === "button" && this.faults.includes("phone's button")) return;
    const place = this.oneOf<string>(places);
    this.noteFault(`phone's ${way}`, ` ${place}`);
    this.ledger.noteGesture(way);
    await this.inPage((from) => window.walk.comeFrom(from), [way, place] as Outside);
    await this.calm();
  }

  /** The first tab stays with its account until it hears of the other one. */
  private async signInBeside(person: Person) {
    await this.setOffline(false);
    this.ledger.noteGesture("second tab");
    await this.whileHidden(async () => {
      const tab = await this.context.newPage();
      await tab.goto(this.addressOf(person), { waitUntil: "commit" }).catch(() => {});
      // A tab that is closed while its sign-in still leads on would stay open for good.
      const isInApp = ({ pathname }: URL) => !pathname.startsWith("/local/");
      await tab.waitForURL(isInApp, { waitUntil: "commit" }).catch(() => {});
      await this.calm(700, 6000);
      await tab.close();
    });
    person.hasCome = true;
    // The walk now counts on the new account though the first tab is still in front. Without a
    // holder, that page's own token tells who looks.
    this.person = person;
    this.ledger.holder = null;
  }

  private async checkMicrophone(view: View | undefined) {
    const isAstray = (one?: View) => one?.isMicOpen && one.isHome && !one.hasDialog;
    if (!isAstray(view)) return;
    // Five seconds to close it, then a second look: a microphone that is just going off is no
    // violation.
    await this.skip(2500, 2);
    if (isAstray(await this.look())) this.ledger.flag("e.microphone", "it stays open at home");
  }

  /** By the app's own controls: first those that sound like it, then whatever there is. */
  private async goHome(): Promise<View | undefined> {
    const pressed = new Map<string, number>();
    const screens: string[] = [];
    let view: View | undefined;
    for (let tries = 0; tries < 40; tries++) {
      view = await this.lookForWay();
      if (!view || (DOOR.test(view.text) && !/Попробовать снова/.test(view.text))) return undefined;
      if (view.isHome && !view.hasDialog) return view;
      const screen = screenOf(view);
      screens.push(screen);
      const back = { index: -1, role: "host", name: "Назад", isTyped: false };
      // The rank runs from 0 to 6, and each earlier press on the same screen adds 10, so
      // everything is tried once before anything twice. «Закрыть» costs 2, and 12 after one press,
      // more than an unknown control with 6. At equal cost the screen's own control goes before
      // the host's back, which stands last.
      const cost = (one: Control) => {
        const rank = [...HOMEWARD, NEXT, /^/].findIndex((words) => words.test(one.name));
        return (pressed.get(screen + shapeOf(one)) ?? 0) * 10 + rank;
      };
      const [control = back] = [...view.controls, back].sort((a, b) => cost(a) - cost(b));
      pressed.set(screen + shapeOf(control), (pressed.get(screen + shapeOf(control)) ?? 0) + 1);
      await (control === back ? this.back() : this.press(control));
      await this.skip(1000);
    }
    // A long first run moves on from screen to screen; a trap doesn't.
    if (view && new Set(screens.slice(-20)).size <= 3) {
      // Flagged only if the last twenty screens were three different ones at most.
      this.ledger.flag("a.dead-end", `no way home from ${summaryOf(view)}`);
    }
    return undefined;
  }

  /** What the app asks for in at least four of five stretches of ten seconds. */
  private async polledPaths(): Promise<string[]> {
    const { calls } = this.ledger;
    // Once for each stretch: calls that had waited for the network leave all at once.
    const paths: string[] = [];
    for (let time = 0; time < 5; time++) {
      const before = calls.length;
      await this.skip(10_000);
      paths.push(...new Set(calls.slice(before).map(({ url }) => pathShape(url))));
    }
    // Four stretches of the five, so a single call that happens to fall into the check isn't taken
    // for polling.
    return [...new Set(paths)].filter((path) => paths.filter((one) => one === path).length >= 4);
  }

  private async checkPolls() {
    await this.skip(5000);
    let polled = await this.polledPaths();
    if (polled.some((path) => VERDICT.path.test(path))) {
      // A verdict may be asked for that long, so its path counts only if it is still there
      // afterwards. The other paths stay in the list as they were.
      await this.skip(VERDICT.limitMs);
      const later = await this.polledPaths();
      polled = polled.filter((path) => !VERDICT.path.test(path) || later.includes(path));
    }
    for (const path of polled) {
      this.ledger.flag("e.poll", `${path} is still asked for every 10 s or oftener at home`);
    }
  }

  private async settle() {
    const { ledger } = this;
    // Everything heals before anything is judged, since from here on there is no excuse for a
    // stuck screen or an unsent take.
    this.wire.heal();
    await this.mend(true);
    this.note("[all heals]");
    await this.calm(300);
    const home = await this.goHome();
    await this.checkMicrophone(home);
    if (home) await this.checkPolls();

    // Somebody whom `welcome` adds on the way is visited too, since the loop also meets what is
    // pushed onto the list.
    for (const person of this.people) {
      if (!person.hasCome || ledger.deleted.has(person.accountId)) continue;
      await this.open(person);
      await this.calm(400, 8000);
      await this.checkWhole();
      const view = await this.goHome();
      const way = view?.controls.find(({ name }) => this.feature.entry.test(name));
      if (way) await this.press(way);
      await this.skip(3000);
      await this.checkWhole();
      // Through all the pauses that the queue makes between its tries, an hour after a no, and a busy
      // machine's own. The phone's apps ask before a recording leaves them.
      for (let tries = 0; tries < 15 && ledger.owed(person.accountId).length; tries++) {
        await this.calm(1200, 10_000);
        const shown = await this.look();
        const consent = shown?.controls.find(({ name }) => /^Разрешить/.test(name));
        if (consent) await this.press(consent);
        // Fifteen rounds of five minutes make 75, which covers the hour's pause. The loop ends as
        // soon as nothing is owed.
        await this.skip(300_000);
      }
    }
  }

  private async checkWhole() {
    const words = CRASH_PAGE.exec((await this.lookForWay())?.text ?? "")?.[0];
    if (words) this.ledger.flag("a.crash", `«${words}» though all is well again`);
  }
}

/**
 * One line of at most a hundred characters, so that a whole screen's text doesn't fill the report.
 */
const summaryOf = ({ text }: View) => `«${text.replace(/\s+/g, " ").trim().slice(0, 100)}»`;
