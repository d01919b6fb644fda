/*
 * Checks calendar events, trainer topics, favourite words and legal documents against a test
 * server. Good content is compared with the server's raw answer. Broken entries are planted, as a
 * fault on a path or as replaced content, to see that they are dropped and their neighbours stay.
 */
import { expect, test } from "vitest";
import {
  getTrainerTopics,
  listCalendarEvents,
  listLegalDocuments,
  listWordOfDayFavorites,
  registerCalendarEvent,
} from "../late";
import { signInToTestServer } from "../testing";
import { getWordOfDayToday } from "./home";

test("events arrive as the server has them, and can be signed up for", async () => {
  const { token, sent, send } = await signInToTestServer();
  const events = await listCalendarEvents(token);
  const { items } = await sent("GET /v1/calendar");
  // `objectContaining` allows for more fields than the server sent, since the reader fills absent
  // ones with null or a default.
  expect(events).toEqual(items.map((item: object) => expect.objectContaining(item)));

  const isAhead = ({ startsAt }: { startsAt: string }) => Date.parse(startsAt) > Date.now();
  const open = events.find((event) => !event.registered && isAhead(event));
  await registerCalendarEvent(token, open?.id ?? "");
  // The empty `from` is there to be left out: the query recorded below must hold `to` alone.
  const later = await listCalendarEvents(token, { from: "", to: open?.startsAt });
  expect(later.find(({ id }) => id === open?.id)?.registered).toBe(true);
  const [latest] = (await send("GET /local/calls?path=/v1/calendar")).body.slice(-1);
  expect(latest.query).toEqual({ to: open?.startsAt });
});

test("only lessons that open say which ones", async () => {
  const { token, send } = await signInToTestServer();
  const event = { id: "1", title: "Эфир", startsAt: "2026-03-09T17:00:00Z", moduleId: "m1" };
  // One event in three forms: without a source, as a release of lessons, and with an empty start,
  // which costs it its place in the list.
  const items = [event, { ...event, source: "module_release" }, { ...event, startsAt: "" }];
  await send("POST /local/faults", { path: "/v1/calendar", body: { items } });
  const [live, release, ...others] = await listCalendarEvents(token);
  // `moduleId` was sent here too, but it is kept only beside the source "module_release". No type
  // was sent, so "webinar" is the fallback.
  expect([live?.source, live?.moduleId, live?.type]).toEqual([undefined, undefined, "webinar"]);
  expect([release?.source, release?.moduleId]).toEqual(["module_release", "m1"]);
  expect(others).toEqual([]);
});

test("topics and their categories keep their order and lose what is broken", async () => {
  const { token, send, sent } = await signInToTestServer();
  const topic = { id: "1", title: "Зонты", categoryId: "c", mode: "cuff" };
  const category = { id: "c", label: "Вещи", mode: "cuff" };
  // The second topic has a mode that isn't known, and the first category has an empty label. Both
  // must go.
  await send("PUT /local/content/topics", {
    items: [topic, { ...topic, mode: "quiz" }, { ...topic, id: "2", mode: "research" }],
    categories: [{ ...category, label: "" }, category],
  });
  const { items } = await sent("GET /v1/trainer/topics");
  const topics = await getTrainerTopics(token);
  expect(topics).toEqual({ items: [items[0], items[2]], categories: [category] });
  // `toBe` wants the very same object, so the second answer has to come from the cache and not
  // from a new request.
  expect(await getTrainerTopics(token)).toBe(topics);
});

test("a word with a heart can be found again", async () => {
  const { token, sent } = await signInToTestServer();
  const word = await getWordOfDayToday(token);
  expect(await listWordOfDayFavorites(token)).toEqual([]);
  // Favourites aren't cached, so the empty list from a moment ago can't come back after this.
  await sent(`POST /v1/word-of-day/${word?.id}/favorite`);
  expect(await listWordOfDayFavorites(token)).toEqual([{ ...word, favorited: true }]);
});

test("legal documents are open to all, and one without a text is none", async () => {
  const { send, sent } = await signInToTestServer();
  const documents = await listLegalDocuments({ locale: "ru" });
  expect(documents).toEqual((await sent("GET /v1/legal?locale=ru")).items);
  expect(documents.map(({ documentType }) => documentType)).toEqual([
    "terms",
    "privacy",
    "marketing",
    "minors",
  ]);
  expect(await listLegalDocuments({ documentType: "privacy" })).toHaveLength(1);

  const [terms] = documents;
  // Both entries have the same id, so the expected result shows that the one with the empty body
  // went and the whole one stayed.
  await send("PUT /local/content/legal", { items: [{ ...terms, body: "" }, terms] });
  expect(await listLegalDocuments()).toEqual([terms]);
});
