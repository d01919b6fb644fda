/*
 * Drives the whole library screen in a real browser against a fake network whose answers the tests
 * change as they go. An "online" event on the window makes the open page ask again, which is how
 * reloads are provoked. The cases cover search on a small screen, recovery from failed loads, an
 * open material during a reload, and progress marks that are unanswered, refused or overtaken by
 * an older list.
 */
import { expect, test, vi } from "vitest";
import { page } from "vitest/browser";
import { render } from "vitest-browser-react";
import { fakeNetwork, type Outcome } from "../../core/api/testing";
import { signIn, slowAnswer } from "../../core/util/testing";
import { ToastHost } from "../../ui/toast/ToastHost";
import { KnowledgeScreen } from "./KnowledgeScreen";
import "../../ui/tokens.css";
import "../../ui/base.css";

/**
 * Renders the toasts beside the screen, as messages such as a refused mark appear there. Opening
 * twice under one name stands for the same learner coming back.
 */
const openLibrary = (name: string) =>
  render(
    <>
      <KnowledgeScreen
        accessToken={signIn(name)}
        materialsReader
        videoResume={false}
        showHelp={false}
        onTabChange={vi.fn()}
        onOpenCourses={vi.fn()}
        onOpenTongueDeck={vi.fn()}
        onRegisterBackHandler={vi.fn()}
        onOverlayActiveChange={vi.fn()}
        onProgressRitual={vi.fn()}
      />
      <ToastHost />
    </>,
  );

test("whoever searches sees the first result above the keyboard of a small phone", async () => {
  // The last material is already viewed, which brings up the "Продолжить" card. The search has to
  // remove that card for the result to move up.
  const items = ["Пауза", "Голос", "Взгляд", "Жест"].map((title, index) => ({
    ...{ id: title, title, type: "card" },
    progressStatus: index === 3 ? "viewed" : null,
  }));
  fakeNetwork(({ url }) => Response.json({ items: url.includes("/knowledge/items") ? items : [] }));
  await page.viewport(320, 568);
  const screen = await openLibrary("reader");
  await expect.element(screen.getByText("Продолжить")).toBeVisible();
  await screen.getByRole("searchbox").fill("жест");
  const found = screen.getByRole("listitem");
  await expect.element(found).toHaveTextContent("Жест");
  // With 260 px kept for the keyboard, the row has to end above 308 of the 568 px.
  expect(found.element().getBoundingClientRect().bottom).toBeLessThan(568 - 260);

  await screen.getByRole("button", { name: "Очистить поиск" }).click();
  await expect.element(screen.getByText("Продолжить")).toBeVisible();
});

test("a page that stays open gets the materials with the line, and keeps its hearts without one", async () => {
  const items = [{ id: "1", title: "Пауза", type: "card", progressStatus: null as string | null }];
  const hearts = [{ id: "f", contentUnitId: "1", title: "Пауза" }];
  // Requests whose address matches this pattern are refused. /./ matches them all, /nothing/ none
  // of those made here, and /favorites/ just the hearts.
  let down = /./;
  fakeNetwork(({ url }) => {
    if (down.test(url)) return 403;
    if (url.includes("/favorites")) return Response.json({ items: hearts });
    return Response.json({ items: url.includes("/knowledge/items") ? items : [] });
  });
  const screen = await openLibrary("commuter");
  await expect.element(screen.getByText("Не удалось загрузить материалы")).toBeVisible();
  down = /nothing/;
  window.dispatchEvent(new Event("online"));
  const heart = screen.getByRole("button", { name: "Убрать из избранного" });
  await expect.element(heart).toBeVisible();

  down = /favorites/;
  // The handler reads this same array, so the next list contains the second material.
  items.push({ ...items[0], id: "2", title: "Голос" } as never);
  window.dispatchEvent(new Event("online"));
  // Waiting for the new title proves that the reload has landed; the check of the heart after it
  // would otherwise pass on the old state.
  await expect.element(screen.getByText("Голос")).toBeVisible();
  await expect.element(heart).toBeVisible();
});

test("an open material stays as it is when the list is asked for again", async () => {
  const named = { id: "1", title: "Пауза", type: "video", mediaMimeType: "video/mp4" };
  let lists = 0;
  fakeNetwork(({ url }) => {
    // Each answer has another address of the film, and only the material itself has its text.
    if (url.endsWith("/items/1")) return Response.json({ item: { ...named, body: "Вдохните." } });
    if (url.endsWith("/items/1/media")) return Response.json({ mediaUrl: "/film.mp4?opened" });
    if (!url.includes("/knowledge/items")) return Response.json({ items: [] });
    // Gives each list its own film address, /film.mp4?1 and then /film.mp4?2, so a player that
    // took its address from a list would be noticed.
    lists += 1;
    return Response.json({ items: [{ ...named, mediaUrl: `/film.mp4?${lists}` }] });
  });
  const screen = await openLibrary("viewer");
  await screen.getByRole("listitem").getByRole("button").first().click();
  await expect.element(screen.getByText("Вдохните.")).toBeVisible();
  const film = () => document.querySelector("video")?.getAttribute("src");
  await vi.waitFor(() => expect(film()).toBe("/film.mp4?opened"));

  window.dispatchEvent(new Event("online"));
  await vi.waitFor(() => expect(lists).toBe(2));
  // The counter rises when the list is asked for, not when it is drawn. The pause gives the answer
  // time to reach the screen before the film is checked.
  await new Promise((resolve) => setTimeout(resolve, 300));
  await expect.element(screen.getByText("Вдохните.")).toBeVisible();
  expect(film()).toBe("/film.mp4?opened");
});

/** One material, whose marks and list are answered as the test says. */
function serveMaterial() {
  const items = [{ id: "1", title: "Пауза", type: "card", body: "Вдохните." }];
  // Read at each request, so a test can change the answers between two clicks. Without a list of
  // its own, the handler serves the items.
  const served: { mark: Outcome | Promise<Outcome>; list?: Promise<Outcome> } = { mark: "silent" };
  const calls = fakeNetwork(({ url, body }) => {
    // Opening a card also sends progress, as "viewed". Matching on "completed" leaves that request
    // with an ordinary answer and lets the test decide about the learnt mark alone.
    if (JSON.stringify(body)?.includes("completed")) return served.mark;
    const isList = url.endsWith("/knowledge/items");
    return (isList && served.list) || Response.json({ items: isList ? items : [] });
  });
  // Counts every progress request, the "viewed" ones included.
  const countMarks = () => calls.filter(({ url }) => url.endsWith("/progress")).length;
  return { items, served, countMarks };
}

const learnt = "Пройдено и сохранено в ваших «Материалах».";

test("what was learnt shows at once, and after a reload, while the server is silent", async () => {
  const { countMarks } = serveMaterial();
  let screen = await openLibrary("learner");
  // Reads the variable when called, so after the second opening it acts on the new screen.
  const openMaterial = () => screen.getByRole("listitem").getByRole("button").first().click();
  await openMaterial();
  await screen.getByRole("button", { name: "Изучено", exact: true }).click();
  await expect.element(screen.getByText(learnt)).toBeVisible();

  await screen.unmount();
  screen = await openLibrary("learner");
  await expect.element(screen.getByRole("listitem")).toHaveTextContent("Изучено");
  // Counted after the reload and before the material opens, so that a "viewed" sent for a
  // completed material would show as one more.
  const marks = countMarks();
  await openMaterial();
  await expect.element(screen.getByText(learnt)).toBeVisible();
  expect(countMarks()).toBe(marks);
});

test("a mark that the server refuses is taken back, one that it took outlasts an older list", async () => {
  const { items, served } = serveMaterial();
  const screen = await openLibrary("strict learner");
  const mark = screen.getByRole("button", { name: "Изучено", exact: true });
  await screen.getByRole("listitem").getByRole("button").first().click();
  served.mark = Response.json({ error: "MATERIAL_NOT_FOUND" }, { status: 404 });
  await mark.click();
  await expect.element(screen.getByRole("alert")).toHaveTextContent(/^Не удалось отметить/);
  await expect.element(mark).toBeVisible();

  // The list is asked for before the mark and answered after it. Its item has no progress status,
  // so taking it as it is would wipe out the accepted mark.
  const older = slowAnswer<Outcome>();
  served.list = older.answer;
  window.dispatchEvent(new Event("online"));
  served.mark = Response.json({ contentUnitId: "1", status: "completed" });
  await mark.click();
  // Lets the accepted mark arrive before the older list is given.
  await new Promise((resolve) => setTimeout(resolve, 200));
  older.give(Response.json({ items }));
  // Lets the older list land; without this pause the text would be found before the list could do
  // harm.
  await new Promise((resolve) => setTimeout(resolve, 200));
  await expect.element(screen.getByText(learnt)).toBeVisible();
});
