/*
 * Runs the courses tab in a real browser against a fake server that remembers which lessons were
 * completed. A test sets the server's failures and delays through `serveCourse`, mounts the tab
 * with `openCourses`, and then works it by button and heading names as a learner would. The
 * network has to be faked before the tab is mounted, since loading begins on mounting. The fake
 * reads its switches anew at each request, so flipping a local `isDown` cuts or restores the line
 * in the middle of a test.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { reportUnsentPractice } from "../../api/trainers/rounds";
import { fakeNetwork, type SentCall } from "../../core/api/testing";
import { setPendingCourseId } from "../../core/pending-intent";
import { listOnlyCopies } from "../../core/session/data-owner";
import { currentSession } from "../../core/session/scope";
import { signIn, slowAnswer } from "../../core/util/testing";
import { CoursesScreen } from "./CoursesScreen";
import { awaitedEnd } from "./page/kept-answers";

/**
 * Each word is a lesson's id, title and heading at once, and the order here is the order of the
 * course. Tests that speak of the last lesson compare with "Выдох".
 */
const LESSONS = ["Вдох", "Пауза", "Выдох"];

/** A server with one course, which remembers what was done of it. */
function serveCourse({
  isDown = () => false,
  isMissed = () => false,
  saving = Promise.resolve(),
  telling = async () => {},
  lesson = {},
  endsLater = false,
  isRefused = false,
}: {
  isDown?: (path: string) => boolean;
  /** Its progress never arrives. */
  isMissed?: (lessonId: string) => boolean;
  /** Until then a lesson isn't done yet. */
  saving?: Promise<void>;
  /** Until then nobody hears that a lesson counts. */
  telling?: (lessonId: string) => Promise<void>;
  /** What the lessons hold. */
  lesson?: object;
  /** The last lesson stands in a module of its own, which opens after the others. */
  endsLater?: boolean;
  /** No lesson counts. */
  isRefused?: boolean;
} = {}): SentCall[] {
  // The server's whole memory. It lives as long as the test's fake network, so a screen that is
  // unmounted and mounted again meets the same progress, whichever learner signs in.
  const done = new Set<string>();
  const card = () => {
    // The first lesson in course order that isn't done, even if later ones are. With only "Вдох"
    // done this gives "Пауза", 1 of 3 and 33 percent; with all three done it is null.
    const resume = LESSONS.find((id) => !done.has(id)) ?? null;
    const progress = {
      ...{ completedCount: done.size, totalCount: LESSONS.length, resumeLessonId: resume },
      ...{ completedLessonIds: [...done], percent: Math.round((100 * done.size) / LESSONS.length) },
    };
    return {
      id: "course",
      slug: "yasnaya-rech",
      title: "Ясная речь",
      resumeLessonTitle: resume,
      progress,
    };
  };
  // Built anew for each answer so that the status follows `done`. The `lesson` option is spread
  // last and may therefore replace the body, or add a film and questions.
  const lessons = () =>
    LESSONS.map((id, index) => ({
      ...{ id, title: id, ordinal: index + 1, body: "Начните с главного.", ...lesson },
      status: done.has(id) ? "completed" : "not_started",
    }));
  return fakeNetwork(async ({ url, method, body }) => {
    // The lesson ids are Cyrillic and arrive percent-encoded, so without decoding `isMissed` could
    // never match "Вдох". The page's own address serves as the base for relative urls.
    const path = decodeURIComponent(new URL(url, location.href).pathname);
    // An outage is decided before anything else, so a request that falls into it leaves `done` as
    // it was.
    if (isDown(path)) return 500;
    // Empty for every path that isn't a lesson's progress. `isMissed` is asked about those as well
    // and has to answer false for them.
    const lessonId = /lessons\/(.+)\/progress$/.exec(path)?.[1] ?? "";
    if (isMissed(lessonId)) return 500;
    if (path.endsWith("/v1/courses")) return Response.json({ items: [card()] });
    if (path.endsWith("/v1/courses/course")) {
      const all = lessons();
      const modules = [{ id: "m", title: "Начало", ordinal: 1, lessons: all }];
      if (endsLater) {
        // The second module opens once any two lessons are done. Until then its lesson is listed
        // with an empty body, so a page that loaded the course earlier knows the title but has no
        // text to show.
        const locked = done.size < 2;
        // `splice` also shortens `all`, the very array that the first module holds. That module
        // keeps two lessons and the third moves to the new one.
        const last = all.splice(2).map((each) => (locked ? { ...each, body: "" } : each));
        modules.push({ id: "n", title: "Конец", ordinal: 2, lessons: last, locked } as never);
      }
      return Response.json({ ...card(), modules });
    }
    // Whatever else the screen asks for gets an empty list, so unrelated loading neither fails nor
    // needs a route of its own.
    if (method !== "POST" || !lessonId) return Response.json({ items: [] });
    const { status } = body as { status: string };
    if (status === "completed") {
      // The order makes two different delays. While `saving` is pending the lesson isn't done for
      // anyone who asks; while `telling` is pending it already counts, and only the sender hasn't
      // heard. A refusal comes before `done` is touched.
      await saving;
      if (isRefused) return Response.json({ error: "LESSON_NOT_OPEN_YET" }, { status: 403 });
      done.add(lessonId);
      await telling(lessonId);
    }
    // A lesson that is done stays done: if it is opened again and reported with a lesser status,
    // the answer still says "completed".
    const own = done.has(lessonId) ? "completed" : status;
    return Response.json({ lessonId, status: own, progress: card().progress });
  });
}

/**
 * Signs the named learner in and mounts the tab without a link. Using the same name again after an
 * unmount plays a reload by the same person; another name plays a change of account.
 */
const openCourses = (name: string) =>
  render(
    <CoursesScreen
      accessToken={signIn(name)}
      openCourseSlug={null}
      showHelp={false}
      onOverlayActiveChange={vi.fn()}
      onPlayerActiveChange={vi.fn()}
    />,
  );

/** A finger's press, at the given moment. */
function tap(button: Element, timeStamp: number) {
  // An event's `timeStamp` is read-only and set by the browser, so an own property has to cover
  // it. That lets a test fix the distance between two presses, however long the page takes in
  // between.
  const press = new PointerEvent("click", { bubbles: true, detail: 1, pointerType: "touch" });
  Object.defineProperty(press, "timeStamp", { value: timeStamp });
  button.dispatchEvent(press);
}

// The course is named by its slug and noted before mounting, while the `openCourseSlug` prop stays
// null. The noted course must survive the failed first load, because only the retry can find it.
test("a link followed before the first run leads to its course, also when the list fails at first", async () => {
  let isDown = true;
  serveCourse({ isDown: () => isDown });
  const accessToken = signIn("newcomer");
  setPendingCourseId("yasnaya-rech");
  const screen = await render(
    <CoursesScreen
      accessToken={accessToken}
      openCourseSlug={null}
      showHelp={false}
      onOverlayActiveChange={vi.fn()}
      onPlayerActiveChange={vi.fn()}
    />,
  );
  const retry = screen.getByRole("button", { name: /Повторить|Попробовать/ });
  await expect.element(retry).toBeVisible();
  isDown = false;
  await retry.click();
  await expect.element(screen.getByRole("heading", { name: "Вдох" })).toBeVisible();
});

test("a second press leaves the next lesson alone, and the catalogue goes on from there", async () => {
  const calls = serveCourse();
  const screen = await openCourses("learner");
  await screen.getByRole("button", { name: /^Продолжить: Вдох/ }).click();
  const goOn = screen.getByRole("button", { name: "Дальше" });
  await expect.element(goOn).toBeVisible();
  // The stamped times begin a minute ahead of the clock, later than any real event so far. The
  // second press then follows 200 ms after the first, like an accidental double tap.
  const time = performance.now() + 60_000;
  tap(goOn.element(), time);
  await expect.element(screen.getByRole("heading", { name: "Пауза" })).toBeVisible();
  // The button has to be enabled again before the second press. Otherwise a disabled button would
  // swallow it, and the test would pass without showing that the press was ignored for coming too
  // soon.
  await expect.element(goOn).toBeEnabled();
  tap(goOn.element(), time + 200);

  await screen.getByRole("button", { name: "Закрыть курс" }).click();
  await expect
    .element(screen.getByRole("button", { name: "Продолжить: Пауза. Ясная речь, 1 из 3 уроков" }))
    .toBeVisible();
  // Requests without a body are recorded too, hence the optional access. A single "completed"
  // means that the second press sent nothing for "Пауза".
  const completed = calls.filter(
    ({ body }) => (body as { status?: string } | undefined)?.status === "completed",
  );
  expect(completed).toHaveLength(1);
});

test("a course that is closed while its lesson is being saved goes on with the next one", async () => {
  const { answer, give } = slowAnswer<void>();
  serveCourse({ saving: answer });
  const screen = await openCourses("hasty learner");
  await screen.getByRole("button", { name: /^Продолжить: Вдох/ }).click();
  await screen.getByRole("button", { name: "Дальше" }).click();
  await screen.getByRole("button", { name: "Закрыть курс" }).click();
  // The list fetched on closing still names "Вдох", because the server holds the save back. Once
  // it is released, the catalogue has to move on to "Пауза" by itself, with nobody pressing
  // anything.
  await expect.element(screen.getByRole("button", { name: /^Продолжить: Вдох/ })).toBeVisible();
  give();
  await expect
    .element(screen.getByRole("button", { name: "Продолжить: Пауза. Ясная речь, 1 из 3 уроков" }))
    .toBeVisible();
});

const QUESTION = {
  id: "q1",
  atSec: 9,
  question: "С чего начать?",
  options: ["С главного", "С погоды"].map((label) => ({ id: label, label })),
  correctId: "С главного",
};

test("a film whose questions come at its very end stays there, and the lesson goes on", async () => {
  // The second question inherits second 9 from the first, so both fall due together, just before
  // the film's end at 9.4.
  const checkpoints = [QUESTION, { ...QUESTION, id: "q2", question: "Чем закончить?" }];
  serveCourse({ lesson: { videoUrl: "/film.mp4", checkpoints } });
  // Stubbed so that no real playback is tried, and watched because "Продолжить видео" must not
  // start a film that has already ended.
  const play = vi.spyOn(HTMLMediaElement.prototype, "play").mockResolvedValue();
  const screen = await openCourses("viewer");
  await screen.getByRole("button", { name: /^Продолжить: Вдох/ }).click();
  const film = screen.getByLabelText("Видео урока");
  await expect.element(film).toBeInTheDocument();
  // No real film is loaded, so the element is given the state of one that has ended. The
  // properties are defined on the element itself, as most are read-only there, and are writable so
  // that the page may still set `currentTime`.
  const state = { readyState: 4, currentTime: 9.4, duration: 9.4, ended: true, paused: true };
  for (const [name, value] of Object.entries(state)) {
    Object.defineProperty(film.element(), name, { value, writable: true });
  }
  film.element().dispatchEvent(new Event("timeupdate"));
  film.element().dispatchEvent(new Event("ended"));

  for (const { question } of checkpoints) {
    await expect.element(screen.getByText(question)).toBeVisible();
    await screen.getByRole("button", { name: "С главного" }).click();
    await screen.getByRole("button", { name: "Продолжить видео" }).click();
  }
  await expect.element(screen.getByRole("button", { name: "Дальше" })).toBeVisible();
  expect(play).not.toHaveBeenCalled();
});

test("answers outlast a reload and another account, until the lesson is done", async () => {
  const checkpoints = [QUESTION, { ...QUESTION, id: "q2", question: "Чем закончить?" }];
  serveCourse({ lesson: { checkpoints } });
  let screen = await openCourses("student");
  const openLesson = () => screen.getByRole("button", { name: /^Продолжить: / }).click();
  // Unmounting throws away all component state, so whatever the reopened lesson shows of earlier
  // answers was kept outside it.
  const reopenAs = async (name: string) => {
    await screen.unmount();
    screen = await openCourses(name);
    await openLesson();
  };
  const right = () => screen.getByRole("button", { name: "С главного" });
  await openLesson();
  await right().click();
  await screen.getByRole("button", { name: "Следующий вопрос" }).click();

  await reopenAs("student");
  await expect.element(screen.getByText("Чем закончить?")).toBeVisible();
  await right().click();
  // The second account meets the same lesson on the same server, yet starts at the first question:
  // answers belong to the learner, not to the browser.
  await reopenAs("somebody else");
  await expect.element(screen.getByText("С чего начать?")).toBeVisible();

  await reopenAs("student");
  await expect.element(screen.getByText("Верно.")).toBeVisible();
  await expect.element(right()).toHaveClass("is-right");
  await screen.getByRole("button", { name: "Дальше" }).click();
  await expect.element(screen.getByRole("heading", { name: "Пауза" })).toBeVisible();
  // Every lesson here carries the same question ids. "Пауза" starting at its first question shows
  // that answers are kept for each lesson apart, and that those of "Вдох" don't leak into it.
  await expect.element(screen.getByText("С чего начать?")).toBeVisible();
});

test("whoever does lessons without a line is told that they are kept, and goes on", async () => {
  let isDown = false;
  serveCourse({ isDown: () => isDown, lesson: { checkpoints: [QUESTION] } });
  const screen = await openCourses("traveller");
  await screen.getByRole("button", { name: /^Продолжить: Вдох/ }).click();
  const next = screen.getByRole("button", { name: "К следующему" });
  const kept = screen.getByText("Урок сохранён — отметим его, когда ответит сервер.");
  // Answers the question and completes the lesson that is open. It runs twice while the server is
  // down, so two lessons are waiting to be sent at the same time.
  const finish = async () => {
    await screen.getByRole("button", { name: "С главного" }).click();
    await screen.getByRole("button", { name: "Дальше" }).click();
    await expect.element(kept).toBeVisible();
  };
  isDown = true;
  await finish();
  await next.click();
  await expect.element(screen.getByRole("heading", { name: "Пауза" })).toBeVisible();
  await expect.element(kept).not.toBeInTheDocument();
  await finish();

  isDown = false;
  // Sends what was kept, as the same learner. The page should drop its notice but stay on "Пауза":
  // news from the server mustn't pull the learner to another lesson.
  await reportUnsentPractice(signIn("traveller"));
  await expect.element(kept).not.toBeInTheDocument();
  await expect.element(next).toBeVisible();
  await expect.element(screen.getByRole("heading", { name: "Пауза" })).toBeVisible();
  // Nothing of them is left that somebody could be asked about when they sign out.
  const session = currentSession();
  expect(session && listOnlyCopies(session)).toBe("");
});

test("a lesson that the server missed counts with the next one, and isn't asked for again", async () => {
  let isDown = false;
  serveCourse({ isDown: () => isDown });
  const screen = await openCourses("quick learner");
  await screen.getByRole("button", { name: /^Продолжить: Вдох/ }).click();
  const goOn = screen.getByRole("button", { name: "Дальше" });
  await expect.element(goOn).toBeVisible();
  isDown = true;
  await goOn.click();
  await expect.element(screen.getByText(/^Урок сохранён/)).toBeVisible();
  isDown = false;
  await screen.getByRole("button", { name: "К следующему" }).click();
  await goOn.click();
  await expect.element(screen.getByRole("heading", { name: "Выдох" })).toBeVisible();
  // By now the server must have heard of all three lessons. Had "Вдох" been lost, the course would
  // lead back to it here and not to its end.
  await goOn.click();
  await expect.element(screen.getByRole("dialog", { name: "Курс пройден" })).toBeVisible();
});

test("a lesson that the server goes on missing isn't gone back to after the next one", async () => {
  // Only the progress of "Вдох" fails; the list, the course and the other lessons are answered.
  // The server thus goes on naming "Вдох" as the lesson to resume, and the page has to know
  // better.
  serveCourse({ isMissed: (lessonId) => lessonId === "Вдох" });
  const screen = await openCourses("patient learner");
  await screen.getByRole("button", { name: /^Продолжить: Вдох/ }).click();
  const goOn = screen.getByRole("button", { name: "Дальше" });
  await goOn.click();
  await expect.element(screen.getByText(/^Урок сохранён/)).toBeVisible();
  await screen.getByRole("button", { name: "К следующему" }).click();
  await expect.element(screen.getByRole("heading", { name: "Пауза" })).toBeVisible();
  await goOn.click();
  await expect.element(screen.getByRole("heading", { name: "Выдох" })).toBeVisible();
});

test("with a lesson on its way, the last one leads on to one that was skipped", async () => {
  serveCourse({ isMissed: (lessonId) => lessonId === "Вдох" });
  const screen = await openCourses("hasty learner");
  await screen.getByRole("button", { name: /^Продолжить: Вдох/ }).click();
  const goOn = screen.getByRole("button", { name: "Дальше" });
  await goOn.click();
  await expect.element(screen.getByText(/^Урок сохранён/)).toBeVisible();
  await screen.getByRole("button", { name: /^Содержание/ }).click();
  // Jumps over "Пауза" by way of the contents. When "Выдох" is done, the server's first open
  // lesson is still "Вдох", which is merely waiting to be sent, so the one really left to do is
  // "Пауза".
  await screen.getByRole("button", { name: /Выдох/ }).click();
  await expect.element(screen.getByRole("heading", { name: "Выдох" })).toBeVisible();
  await goOn.click();
  await expect.element(screen.getByRole("heading", { name: "Пауза" })).toBeVisible();
});

test("ten seconds are enough to save a lesson, and what is said of it stays with it", async () => {
  // Only `Date` is faked. Timers and promises run on in real time, so the page keeps working while
  // the test moves the clock ten seconds ahead in one step.
  vi.useFakeTimers({ toFake: ["Date"] });
  const { answer, give } = slowAnswer<void>();
  const calls = serveCourse({ saving: answer });
  const screen = await openCourses("passenger");
  await screen.getByRole("button", { name: /^Продолжить: Вдох/ }).click();
  await screen.getByRole("button", { name: "Дальше" }).click();
  await expect.element(screen.getByRole("button", { name: "Сохраняем…" })).toBeVisible();
  const open = async (lesson: string) => {
    await screen.getByRole("button", { name: "Содержание" }).click();
    await screen.getByRole("button", { name: new RegExp(`^${lesson}`) }).click();
    await expect.element(screen.getByRole("heading", { name: lesson })).toBeVisible();
  };
  const kept = screen.getByText(/^Урок сохранён/);
  await open("Пауза");
  const goOn = screen.getByRole("button", { name: "Дальше" });
  await expect.element(goOn).toBeEnabled();
  vi.setSystemTime(Date.now() + 10_000);
  // Real time for the page to notice the jump. The check below is for something absent and would
  // pass at once if the page hadn't reacted yet.
  await new Promise((resolve) => setTimeout(resolve, 300));
  await expect.element(kept).not.toBeInTheDocument();
  await open("Вдох");
  await expect.element(kept).toBeVisible();
  await screen.getByRole("button", { name: "К следующему" }).click();

  // Counted before the release, so that a further request proves the page has taken in the late
  // answer. Only then does it mean anything that the notice is gone.
  const count = calls.length;
  give();
  await vi.waitFor(() => expect(calls.length).toBeGreaterThan(count));
  await open("Вдох");
  await expect.element(kept).not.toBeInTheDocument();
  await expect.element(screen.getByRole("button", { name: "К следующему" })).toBeVisible();
});

test("a lesson that the server refuses after all can be saved again", async () => {
  vi.useFakeTimers({ toFake: ["Date"] });
  const { answer, give } = slowAnswer<void>();
  // The refusal waits behind `saving` too. It arrives after the page has given up waiting and
  // called the lesson kept, so that promise has to be taken back and the button offered again.
  serveCourse({ saving: answer, isRefused: true });
  const screen = await openCourses("early bird");
  await screen.getByRole("button", { name: /^Продолжить: Вдох/ }).click();
  const goOn = screen.getByRole("button", { name: "Дальше" });
  await goOn.click();
  await expect.element(screen.getByRole("button", { name: "Сохраняем…" })).toBeVisible();
  vi.setSystemTime(Date.now() + 10_000);
  await expect.element(screen.getByText(/^Урок сохранён/)).toBeVisible();
  give();
  await expect.element(screen.getByText(/^Не удалось сохранить прогресс/)).toBeVisible();
  await expect.element(goOn).toBeEnabled();
});

test.each([
  { name: "on its page", isAway: false },
  { name: "when they open the course again", isAway: true },
])(
  "whoever did the last lesson without a line is led to the course's end, $name",
  async ({ isAway }) => {
    let isDown = false;
    serveCourse({ isDown: () => isDown, lesson: { checkpoints: [QUESTION] } });
    // Each case gets a learner of its own, "finisher false" and "finisher true", so that nothing
    // kept by the first case reaches the second.
    const learner = `finisher ${isAway}`;
    let screen = await openCourses(learner);
    // More than one button may carry the course's title, an entry to go on with and the card, so
    // the first is taken.
    const openCourse = () =>
      screen
        .getByRole("button", { name: /Ясная речь/ })
        .first()
        .click();
    await openCourse();
    for (const lesson of LESSONS) {
      await expect.element(screen.getByRole("heading", { name: lesson })).toBeVisible();
      await screen.getByRole("button", { name: "С главного" }).click();
      // The line is cut only for the press that completes "Выдох". The two lessons before it are
      // saved as usual, which leaves just the last one unsent.
      isDown = lesson === "Выдох";
      await screen.getByRole("button", { name: "Дальше" }).click();
    }
    const kept = () => screen.getByText(/^Урок сохранён/);
    await expect.element(kept()).toBeVisible();
    isDown = false;

    // Opened again, it asks nothing that was answered.
    await screen.unmount();
    screen = await openCourses(learner);
    if (!isAway) {
      await openCourse();
      await expect.element(kept()).toBeVisible();
      await expect.element(screen.getByRole("button", { name: "Дальше" })).toBeVisible();
    }
    // In one case the course's page is open when the kept lesson is sent, in the other only the
    // catalogue is. The end has to show either way, at once or on the next opening.
    await reportUnsentPractice(signIn(learner));
    if (isAway) await openCourse();
    await expect.element(screen.getByRole("dialog", { name: "Курс пройден" })).toBeVisible();
    await expect.element(kept()).not.toBeInTheDocument();
  },
);

test("whoever closes the app while the last lesson is saved is led to the course's end, too", async () => {
  const { answer, give } = slowAnswer<void>();
  // Only the answer about "Выдох" is held back. The server has already counted it, so the course
  // is complete although the page that sent it never hears so.
  serveCourse({ telling: async (lesson) => (lesson === "Выдох" ? answer : undefined) });
  const before = await openCourses("leaver");
  await before.getByRole("button", { name: /^Продолжить: Вдох/ }).click();
  for (const lesson of LESSONS) {
    await expect.element(before.getByRole("heading", { name: lesson })).toBeVisible();
    await before.getByRole("button", { name: "Дальше" }).click();
  }
  await expect.element(before.getByRole("button", { name: "Сохраняем…" })).toBeVisible();
  await before.unmount();

  const screen = await openCourses("leaver");
  await screen
    .getByRole("button", { name: /Ясная речь/ })
    .first()
    .click();
  await expect.element(screen.getByRole("dialog", { name: "Курс пройден" })).toBeVisible();
  // Released last: the course's end had to appear without this answer.
  give();
});

test("whoever begins another course meanwhile is still led to the end of the former one", async () => {
  serveCourse();
  const screen = await openCourses("finisher of two");
  // Notes that the end of a course called "former" is still to be shown. Beginning the served
  // course and completing a lesson of it mustn't overwrite that note.
  awaitedEnd.save("former");
  await screen.getByRole("button", { name: /^Продолжить: Вдох/ }).click();
  await screen.getByRole("button", { name: "Дальше" }).click();
  await expect.element(screen.getByRole("heading", { name: "Пауза" })).toBeVisible();
  expect(awaitedEnd.load()).toBe("former");
});

test("a module that opened while the line was gone is there with it", async () => {
  let isDown = false;
  // Matches the course itself but neither the list nor a lesson's progress. "Пауза" is therefore
  // saved and opens the second module on the server, while the page can't fetch the text of
  // "Выдох".
  const isCourse = (path: string) => path.endsWith("/courses/course");
  serveCourse({ endsLater: true, isDown: (path) => isDown && isCourse(path) });
  const screen = await openCourses("climber");
  await screen.getByRole("button", { name: /^Продолжить: Вдох/ }).click();
  const goOn = screen.getByRole("button", { name: "Дальше" });
  await goOn.click();
  await expect.element(screen.getByRole("heading", { name: "Пауза" })).toBeVisible();
  isDown = true;
  await goOn.click();
  await expect.element(screen.getByRole("heading", { name: "Выдох" })).toBeVisible();
  isDown = false;
  // Fired by hand, since the browser never really went offline. The missing text should come from
  // this event alone, without a press.
  window.dispatchEvent(new Event("online"));
  await expect.element(screen.getByText("Начните с главного.")).toBeVisible();
});

test("a list and a course that didn't come are there as soon as the line is back", async () => {
  let isDown = true;
  serveCourse({ isDown: () => isDown });
  const screen = await openCourses("commuter");
  // The server has to answer again before the event is fired, because the reload that it sets off
  // would otherwise fail like the first.
  const lineIsBack = () => {
    isDown = false;
    window.dispatchEvent(new Event("online"));
  };
  await expect.element(screen.getByText("Не удалось загрузить курсы")).toBeVisible();
  lineIsBack();
  const entry = screen.getByRole("button", { name: /^Продолжить: Вдох/ });
  await expect.element(entry).toBeVisible();

  // Cut a second time, now with the list on screen, so that only the opening of the course fails
  // and has to recover by itself.
  isDown = true;
  await entry.click();
  await expect.element(screen.getByText("Не получилось открыть курс")).toBeVisible();
  lineIsBack();
  await expect.element(screen.getByRole("heading", { name: "Вдох" })).toBeVisible();
});
