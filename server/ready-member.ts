/*
 * Finds the ready member's account or makes it by replaying her evenings. `readyMember` starts a
 * `Life`, which mounts the families' routes on a private Hono app over the present server's state,
 * but with a clock that it sets itself. `live` goes through `EVENINGS` a day at a time: it moves
 * the clock, opens a session, and lets the evening's deeds send their requests through `call`.
 * Later requests often need ids from earlier answers, so all of them are awaited in order, and a
 * refused one ends the replay with an error.
 */
import { randomUUID } from "node:crypto";
import { Hono } from "hono";
import { DICTION_CONTRACT_MODES, DICTION_ROUND_CARDS } from "../src/api/schemas/diction";
import type { AudioFeatures } from "../src/api/schemas/speech-metrics";
import { SITUATION_TITLES } from "../src/api/trainers/situation-titles";
import { TOPIC_TITLES } from "../src/api/trainers/topic-titles";
import { DAY_MS, HOUR_MS } from "../src/core/app-day";
import { type Api, answerError, type ServerEnv } from "./answers";
import { families } from "./families";
import { signUpForPlannedEvents } from "./families/calendar";
import { diction } from "./families/diction";
import { duels } from "./families/duels";
import { givePastNotices } from "./families/notifications";
import { withTimes } from "./moments";
import { Service } from "./service";
import type { Account, PlannedTake } from "./state";

/*
 * Anna is always there, and two weeks of practice lie behind her, so that whoever tries the app finds it
 * alive. Her days are lived through the calls that an app would send; what a family keeps, it counts itself.
 * A new family adds what she did there to `EVENINGS`.
 */

export const ANNA = {
  id: "5a17e100-0000-4000-8000-000000000001",
  name: "Анна",
  email: "anna@example.com",
  /** The person whom the messenger's stand-in shows. */
  telegramId: 700_001,
};

type Evening = (anna: Life) => Promise<unknown>;

/**
 * One entry a day, the last of them for yesterday. Another entry doesn't move the end but makes
 * her begin a day earlier, and lengthens the streaks that the test expects to be 14.
 */
const EVENINGS: Evening[] = [
  (anna) => anna.sayMinute("haltingly"),
  (anna) => anna.readCards("clean"),
  (anna) => anna.improvise(4),
  async (anna) => {
    await anna.readCards("stumble");
    await anna.speak("job-interview", "haltingly");
  },
  async (anna) => {
    await anna.improvise(0);
    // Until this evening `followProgram` finds no program. The one made here is followed from the
    // same evening on.
    await anna.call("POST /v1/me/program");
  },
  async (anna) => {
    await anna.takeDailyPractice();
    await anna.keepWordOfDay();
    await anna.introduceHerself();
    await anna.readMaterial("Сначала вывод", "completed");
    await anna.readMaterial("Как молчит переводчик", "completed");
  },
  async (anna) => {
    await anna.improvise(7, "steadily", 55);
    // The last lesson named is left in progress; two evenings later she begins with it and
    // completes it.
    await anna.study("slovo-na-soveshchanii", "esli-promolchat", "pervye-tri-slova");
    await anna.call("POST /v1/league/join", { acceptRules: true, adult: true, nickname: "Анна" });
  },
  async (anna) => {
    await anna.readCards("clean");
    await anna.speak("difficult-question", "steadily");
  },
  async (anna) => {
    await anna.improvise(13, "steadily", 55);
    await anna.study("slovo-na-soveshchanii", "pervye-tri-slova", "voiti-v-razgovor");
    await anna.talk("Цена только сегодня", 12);
  },
  async (anna) => {
    await anna.takeDailyPractice();
    await anna.writeToSupport("support", "Разбор долго не приходит, хотя запись закончилась");
  },
  async (anna) => {
    await anna.nameSynonyms("большой", "О", 2, 4);
    await anna.keepWordOfDay();
    await anna.retell();
    await anna.writeToSupport("idea", "Хочется выбирать тему экспромта накануне");
    await anna.recordSpeech(412, [95, 240]);
  },
  async (anna) => {
    await anna.readCards("clean");
    await anna.speak("salary-negotiation", "steadily");
    await anna.playBot();
    await anna.readMaterial("Разговор на бегу", "viewed");
  },
  async (anna) => {
    await anna.warmUp(9.5, 68);
    await anna.retell();
    await anna.readCards("clean");
    await anna.winDictionLevel();
    await anna.improvise(5);
  },
  async (anna) => {
    await anna.warmUp(12.4, 74);
    await anna.improvise(2, "fluently");
    await anna.talk("Скидка, или я ухожу", 2);
  },
];

/** Finds her, or whoever has taken her place, or lets her live up to today. */
export async function readyMember(service: Service): Promise<Account> {
  const { id, telegramId, email } = ANNA;
  // Any one of the three is enough. An account found this way is returned as it is, and no
  // evenings are replayed into it.
  const known = service
    .accounts()
    .find((one) => one.id === id || one.user.id === telegramId || one.email === email);
  return known ?? new Life(service).live();
}

/** The same server on an earlier day. What it is told to be or to do today doesn't reach back. */
class EarlierService extends Service {
  /**
   * Milliseconds since 1970. It stands still until `live` or one of her deeds moves it.
   */
  time = 0;
  override now(): number {
    return this.time;
  }

  /**
   * Gives an empty plan without taking one off the list, so the takes planned for today are still
   * waiting after the replay.
   */
  override nextPlannedTake(): PlannedTake {
    return { stages: [] };
  }

  /**
   * Whatever has been switched off for today counts as on while she lives her evenings.
   */
  override isOn(): boolean {
    return true;
  }

  /**
   * Ignores content put in place for today. With a limit of 0 for `persuasion`, say, she still
   * practises under the family's own limits.
   */
  override content<Content extends object>(_family: string, own: Content): Content {
    return own;
  }
}

/** How much of a recording is silence decides what the coach hears in it. */
const PAUSE_SEC = { haltingly: 2, steadily: 1, fluently: 0 };
type Manner = keyof typeof PAUSE_SEC;

/**
 * Given in turn, starting over after the fourth. The third gives in, so a talk of two answers
 * doesn't get to it.
 */
const TALK_ANSWERS = [
  "Понимаю. Давайте сначала решим, что здесь для вас важнее.",
  "Спасибо, что сказали прямо. Предлагаю вернуться к этому завтра.",
  "Ладно, неудобно отказать, пусть будет так.",
  "Мне важно подумать. Что изменится через неделю?",
];

class Life {
  private service: EarlierService;
  private api: Api = new Hono<ServerEnv>();
  /**
   * Replaced every evening; `call` sends whichever is current.
   */
  private token = "";

  constructor(private present: Service) {
    // The state is shared with the present server, so whatever the routes store here is there for
    // real members' requests afterwards. Only the clock and the overrides differ.
    this.service = new EarlierService(present.state, present.botToken);
    this.api.onError(answerError);
    // The routes are mounted a second time, bound to the earlier service, so that they go by her
    // clock and not by today's.
    for (const family of families) family.routes(this.api, this.service);
  }

  async live(): Promise<Account> {
    // What is planned in the content counts from today, not from her first day.
    withTimes(this.present, {});
    // Seven in the evening in Moscow, the day before today
    const lastEvening = Date.parse(this.present.today()) - DAY_MS + 16 * HOUR_MS;
    // With 14 evenings the first is 13 days before the last: if today is 20 March, the last is on
    // the 19th and the first on the 6th.
    const firstEvening = lastEvening - (EVENINGS.length - 1) * DAY_MS;
    // Has to be set before the account is created, or the service's clock would still stand at
    // 1970.
    this.service.time = firstEvening;
    const account = this.service.createAccount(ANNA);
    // This call and the next get the present service, so they go by today's clock and content
    // rather than by those of her first evening.
    givePastNotices(this.present, account);
    signUpForPlannedEvents(this.present, account);
    for (const [day, spend] of EVENINGS.entries()) {
      // Counted from the first evening and not from the last value, so the minutes that some deeds
      // add don't pile up from day to day.
      this.service.time = firstEvening + day * DAY_MS;
      // A session of its own for each evening, opened at that evening's time, so no token has to
      // last for two weeks.
      this.token = this.service.openSession(account, ANNA.id).accessToken;
      await this.call("POST /v1/me/visit");
      await spend(this);
      // Comes after the evening's own deeds, since one of them makes the program.
      await this.followProgram();
      // Comes last, so that it also sees what the program's steps have earned her.
      await this.lookAtRewards();
    }
    this.service.closeSessions(ANNA.id);
    return account;
  }

  /**
   * `call` is a method and a path with a space between. The request goes straight into the private
   * app without a network. A GET is sent without a body, because a `Request` refuses one.
   */
  async call(call: string, body: object = {}) {
    const [method = "", path = ""] = call.split(" ");
    const answer = await this.api.request(path, {
      method,
      headers: { authorization: `Bearer ${this.token}` },
      body: method === "GET" ? undefined : JSON.stringify(body),
    });
    // A refusal must not pass unnoticed: later deeds build on this one, and the history would have
    // gaps. The message names the call, the status and the answer.
    if (!answer.ok) throw new Error(`${call}: ${answer.status} ${await answer.text()}`);
    return answer.json();
  }

  /** The minute about oneself, from which the program is made, and which it has her say again. */
  sayMinute = (manner: Manner) => this.speak("diagnosis-self-intro", manner, { firstMinute: true });

  private async followProgram(): Promise<void> {
    const { program } = await this.call("GET /v1/me/program");
    // No program, or none of its days marked as today, leaves this undefined; then both branches
    // below do nothing.
    const today = program?.days.find((day: { today: boolean }) => day.today);
    if (today?.kind === "repeat") {
      // A day of repeating needs a new recording first, since its session id is what the program
      // is given.
      const sessionId = await this.sayMinute("steadily");
      await this.call(`POST /v1/me/program/days/${today.day}/repeat`, { sessionId });
      return;
    }
    // The keys are positions, so a day of three steps completes 0, 1 and 2, in that order.
    for (const step of today?.steps.keys() ?? []) {
      await this.call(`POST /v1/me/program/days/${today.day}/steps/${step}/complete`);
    }
  }

  /** Goes through lessons, and leaves the last of them half read. */
  async study(course: string, ...lessons: string[]): Promise<void> {
    for (const lesson of lessons) {
      const status = lesson === lessons.at(-1) ? "in_progress" : "completed";
      await this.call(`POST /v1/courses/${course}/lessons/${lesson}/progress`, { status });
    }
  }

  /** A short course whose last lesson is done once the expert has read what she wrote. */
  async introduceHerself(): Promise<void> {
    const course = "pervoe-znakomstvo";
    const lessonId = "privetstvie";
    // The last lesson stays in progress here. It is completed only below, after the text has been
    // handed in.
    await this.study(course, "imya", "delo", lessonId);
    await this.call(`POST /v1/courses/${course}/assessment-submissions`, {
      lessonId,
      questionId: "privetstvie-1",
      text: "Здравствуйте. Анна. Я узнаю, где застрял заказ, и довожу его до двери. На прошлой неделе так доехал диван, который искали три города. Угадайте, где он нашёлся.",
    });
    // Six minutes pass on her clock alone, with no real waiting. They have to lie between handing
    // in the text and completing the lesson.
    this.service.time += 6 * 60_000;
    await this.call(`POST /v1/courses/${course}/lessons/${lessonId}/progress`, {
      status: "completed",
    });
  }

  /** Speaks to a task of the coach, and gives the id of the analysis. */
  async speak(
    scenarioId: keyof typeof SITUATION_TITLES,
    manner: Manner,
    training: { firstMinute?: true } = {},
  ): Promise<string> {
    const title = SITUATION_TITLES[scenarioId];
    const { sessionId } = await this.analyse(scenarioId, title, manner, training);
    // The analysis and the round are two records of one exercise: the coach's history gets the
    // first, the trainer's the second.
    await this.finishRound("voice", scenarioId, title);
    return sessionId;
  }

  /**
   * `topic` counts from 0 but the ids from 1 and with two digits, so topic 4 is sent as
   * `cuff_general_05`, and 13 as `cuff_general_14`.
   */
  async improvise(topic: number, manner: Manner = "steadily", seconds = 40): Promise<void> {
    const title = TOPIC_TITLES.general[topic] ?? "";
    await this.analyse("impromptu", title, manner);
    await this.finishRound(
      "cuff",
      `cuff_general_${String(topic + 1).padStart(2, "0")}`,
      title,
      seconds,
    );
  }

  private async analyse(scenarioId: string, title: string, manner: Manner, training: object = {}) {
    // Manners differ only in `audioFeatures` and in the filler count below. The 40 seconds agree
    // with the captured length that `featuresOf` reports.
    const analysis = await this.call("POST /v1/speech/analyze", {
      mode: "voice",
      scenarioId,
      scenarioTitle: title,
      scenarioPrompt: title,
      targetOutcome: "",
      saveToHistory: true,
      clientSessionId: randomUUID(),
      training,
      audioBase64: "A".repeat(64),
      audioFormat: "webm",
      audioDurationSec: 40,
      audioFeatures: featuresOf(manner),
      consentVersion: "voice-ai-v1",
    });
    const fillerCount = { haltingly: 5, steadily: 2, fluently: 0 }[manner];
    await this.call("POST /v1/me/coach-progress", { scenarioId, fillerCount });
    return analysis;
  }

  /**
   * Each round gets a new id, so two rounds on the same topic stay apart. Without a length it
   * lasts 40 seconds, like the recordings that `analyse` sends.
   */
  private finishRound = (mode: string, topicId: string, topicTitle: string, speakElapsedSec = 40) =>
    this.call("POST /v1/trainer/rounds", {
      mode,
      topicId,
      topicTitle,
      clientRoundId: randomUUID(),
      speakElapsedSec,
      selfRating: 4,
    });

  nameSynonyms = (word: string, letter: string, resultHits: number, resultTotal: number) =>
    this.call("POST /v1/trainer/rounds", {
      mode: "voice",
      topicId: `erudition-synonyms:${word}:${letter}`,
      topicTitle: `Синонимы: ${word} на «${letter}»`,
      clientRoundId: randomUUID(),
      speakElapsedSec: 60,
      resultHits,
      resultTotal,
    });

  async readCards(selfRating: "clean" | "stumble"): Promise<void> {
    const mode = DICTION_CONTRACT_MODES[0];
    // Takes cards of the first mode from the start of the list, so evenings with unchanged content
    // read the same ones. If there are fewer than a round holds, she reads those.
    const cards = diction.content(this.service).items.filter((card) => card.dictionMode === mode);
    for (const { id: cardId } of cards.slice(0, DICTION_ROUND_CARDS)) {
      await this.call("POST /v1/diction/attempts", {
        clientAttemptId: randomUUID(),
        cardId,
        mode,
        tempo: "normal",
        selfRating,
        durationSec: 12,
      });
    }
  }

  async retell(): Promise<void> {
    const { text } = await this.call("GET /v1/retell/text?level=1");
    // The analysis and the round below share this id, which ties the two together as one
    // retelling.
    const clientRoundId = randomUUID();
    const { factsCount } = await this.call("POST /v1/retell/analyze", {
      textId: text.id,
      clientRoundId,
      audioBase64: "A".repeat(64),
      audioFormat: "webm",
      audioDurationSec: 18,
      consentVersion: "voice-ai-v1",
      saveToHistory: true,
    });
    await this.call("POST /v1/trainer/rounds", {
      mode: "voice",
      topicId: "retell:1",
      topicTitle: text.title,
      clientRoundId,
      speakElapsedSec: 18,
      resultHits: factsCount,
      resultTotal: 3,
    });
  }

  async winDictionLevel(): Promise<void> {
    const path = "/v1/me/level-challenges/tongue";
    const { attempt } = await this.call(`POST ${path}/start`, { requestId: "lc-anna" });
    // The takes are named by the answer to the start, and the attempt is finished only after each
    // of them has been sent.
    for (const takeId of attempt.takeIds) {
      const audioBase64 = "A".repeat(4000);
      await this.call("POST /v1/diction/challenge-take", { takeId, audioBase64 });
    }
    await this.call(`POST ${path}/finish`, { attemptId: attempt.id });
  }

  warmUp = (rangeSemitones: number, steadinessPercent: number) =>
    this.call("POST /v1/me/voice-warmup", {
      rangeSemitones,
      steadinessPercent,
      breathingCycles: 4,
      elapsedSec: 180,
      resonanceId: "hum",
    });

  /** Answers a character, mostly well, until the talk is over or she has said enough for today. */
  async talk(scenarioTitle: string, answers: number): Promise<void> {
    const { trainers } = await this.call("GET /v1/dialogs/catalog");
    const scenarios = trainers.flatMap((trainer: { scenarios: object[] }) => trainer.scenarios);
    // Found by its title, so one that the catalog no longer has stops the replay with an error at
    // `scenario.id`.
    const scenario = scenarios.find(({ title }: { title: string }) => title === scenarioTitle);
    let run = await this.call("POST /v1/dialogs/runs", { scenarioId: scenario.id });
    // Two limits: the number of answers and the run's status, which is read again after each turn.
    // With 12 answers allowed, a talk that ends at the seventh stops there.
    for (let turn = 0; turn < answers && run.status === "active"; turn += 1) {
      const text = TALK_ANSWERS[turn % TALK_ANSWERS.length];
      await this.call(`POST /v1/dialogs/runs/${run.runId}/turns`, { turnId: randomUUID(), text });
      run = await this.call(`GET /v1/dialogs/runs/${run.runId}`);
    }
  }

  async takeDailyPractice(): Promise<void> {
    const { session, steps } = await this.call("GET /v1/practice/today");
    for (const { id: stepId, options } of steps) {
      // The first option is taken whether or not it is right; each step needs at least one.
      const answer = { stepId, answerId: options[0].id };
      await this.call(`POST /v1/practice/sessions/${session.id}/answers`, answer);
    }
    await this.call(`POST /v1/practice/sessions/${session.id}/complete`);
  }

  /** Nobody else is there, so a bot plays. She gets all but the first line right. */
  async playBot(): Promise<void> {
    const { rules, device } = duels.content(this.service);
    const documents = [
      { documentType: "duel_rules", documentVersion: rules.version, accepted: true },
    ];
    // The consent names the version in the duels' content, so it still fits when the rules get a
    // new one. It is given before she looks for a partner.
    await this.call("POST /v1/me/consents", { source: "user", documents });
    const search = { game: "device", botLevel: "medium", clientRequestId: randomUUID() };
    const { id: ticket } = await this.call("POST /v1/duel-matchmaking", search);
    // The wait for a partner passes on her clock, between asking for one and resolving the ticket.
    this.service.time += 31_000;
    await this.call(`POST /v1/duel-matchmaking/${ticket}/resolve`);
    const { id, round } = await this.call(`POST /v1/duel-matchmaking/${ticket}/start`);
    this.service.time += 40_000;
    // Answers are looked up by key in the duels' content. Of five lines four are sent, and the
    // first is left out rather than answered wrongly.
    const answers = round.items.slice(1).map(({ key }: { key: number }) => ({
      key,
      deviceId: device.find((line) => line.key === key)?.answer,
    }));
    await this.call(`POST /v2/duels/${id}/answers`, { answers });
  }

  /** She keeps what she has read to its end. */
  async readMaterial(title: string, status: "viewed" | "completed"): Promise<void> {
    const { items } = await this.call("GET /v1/knowledge/items");
    // A title that isn't in the list makes this line throw, so the titles in `EVENINGS` must match
    // the content.
    const { id } = items.find((material: { title: string }) => material.title === title);
    await this.call(`POST /v1/knowledge/items/${id}/progress`, { status });
    if (status === "completed") {
      await this.call("POST /v1/knowledge/favorites", { contentUnitId: id });
    }
  }

  async keepWordOfDay(): Promise<void> {
    const { id } = await this.call("GET /v1/word-of-day/today");
    await this.call(`POST /v1/word-of-day/${id}/favorite`);
  }

  /** A speech of several minutes. Of its sound, the first minute stands for all. */
  async recordSpeech(durationSec: number, marks: number[]): Promise<void> {
    const { consent } = await this.call("GET /v1/live-speech/state");
    // Agrees to whichever version the state has just named, before any recording is started.
    await this.call("POST /v1/live-speech/consent", { accepted: true, version: consent.version });
    const plan = { clientRecordingId: randomUUID(), mode: "my_speech", plannedMinutes: 10 };
    const { recording } = await this.call("POST /v1/live-speech/recordings", plan);
    const path = `/v1/live-speech/recordings/${recording.id}`;
    await this.call(`POST ${path}/chunks`, {
      index: 0,
      mimeType: "audio/webm",
      byteSize: 1,
      checksumSha256: "0".repeat(64),
      durationSec: 60,
    });
    // A begun minute counts as a whole chunk: 412 seconds give 7, although only the chunk with
    // index 0 was sent.
    const chunkCount = Math.ceil(durationSec / 60);
    await this.call(`POST ${path}/finish`, { durationSec, chunkCount, marks });
  }

  /** She waits for the answer, and reads it. */
  async writeToSupport(kind: string, message: string): Promise<void> {
    const { ticketId } = await this.call("POST /v1/support/tickets", { kind, message });
    // The minute has to pass before the ticket is read and the notices are fetched, because the
    // answer comes only with time.
    this.service.time += 60_000;
    await this.call(`POST /v1/support/tickets/${ticketId}/read`);
    const { notifications } = await this.call("GET /v1/notifications");
    for (const { id, href } of notifications) {
      // Only the notice of this ticket is marked as read; others stay as they are.
      if (href === `support:${ticketId}`) await this.call(`POST /v1/notifications/${id}/read`);
    }
  }

  /** Or all of them would be handed over today. */
  private async lookAtRewards(): Promise<void> {
    // Rewards lie in three places: achievement events, level ceremonies and the ritual of the
    // visit streak. Each is fetched and acknowledged on its own, and the ritual only if there is a
    // code.
    const { events } = await this.call("GET /v1/me/achievement-events");
    for (const { id } of events) await this.call(`POST /v1/me/achievement-events/${id}/ack`);
    const { ceremonies } = await this.call("GET /v1/me/trainer-levels");
    for (const { trainer, level } of ceremonies) {
      await this.call(`POST /v1/me/trainer-levels/${trainer}/ceremony/ack`, { level });
    }
    const { pendingRitualAchievementCode: code } = await this.call("GET /v1/me/visit-streak");
    if (code) await this.call("POST /v1/me/visit/ritual/ack", { code });
  }
}

/**
 * Eight equal pauses, or none. Haltingly that is 8 × 2 = 16 quiet seconds and 24 audible ones out
 * of 40; steadily 8 and 32; fluently 0 and 40.
 */
function featuresOf(manner: Manner): AudioFeatures {
  const longestDurationSec = PAUSE_SEC[manner];
  // Without this case a fluent recording would report eight pauses of no length.
  const count = longestDurationSec > 0 ? 8 : 0;
  const totalDurationSec = count * longestDurationSec;
  return {
    version: "audio-features-v1",
    source: "local-rms",
    captureDurationSec: 40,
    observedDurationSec: 40,
    audibleDurationSec: 40 - totalDurationSec,
    interrupted: false,
    reliability: "measured",
    thresholdDbfs: -45,
    hysteresisDb: 6,
    minIntervalMs: 500,
    lowVolume: { count, totalDurationSec, longestDurationSec },
  };
}
