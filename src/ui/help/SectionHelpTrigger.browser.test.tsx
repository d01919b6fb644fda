/*
 * Renders the help button with a network that answers from a list in this module and a small
 * dialog plugged in as the viewer. The tests follow help from the loaded stories to the unread
 * dot, the opening by itself, and the closing. What a person has seen lives in storage and answers
 * live in a cache, so both are reset before each test; the tests that open help twice rely on
 * exactly what stays between the two.
 */
import type { ComponentProps } from "react";
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { invalidateCache } from "../../core/api/cache";
import { fakeNetwork } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { HrefOpenerContext } from "../state/href-opener";
import { isIntroSeen, markIntroSeen } from "../state/seen-marks";
import { SectionHelpTrigger } from "./SectionHelpTrigger";
import { markSectionHelpSeen, type SectionHelpKey } from "./section-help";
import { type LazyStoryViewer, plugInStoryViewer } from "./story-viewer";

/**
 * With its defaults this gives the signature `courses-1:1`, which the test of the dot writes out
 * by hand.
 */
const storyOf = (sectionKey: string, updatedAt = "1") => ({
  id: `${sectionKey}-1`,
  title: `О разделе ${sectionKey}`,
  sectionKey,
  updatedAt,
});
let stories = [storyOf("courses")];

/**
 * It doesn't call onMarkSeen or note stories as seen, so a section stays unread after its dialog
 * was closed.
 */
const StoryViewer = ({ slides, onClose, onNavigate }: ComponentProps<typeof LazyStoryViewer>) => (
  <dialog open aria-label={slides[0]?.title}>
    <button type="button" onClick={onClose}>
      Закрыть
    </button>
    <button type="button" onClick={() => onNavigate("practice_hub")}>
      К практикам
    </button>
  </dialog>
);
plugInStoryViewer(async () => ({ StoryViewer }));

beforeEach(() => {
  localStorage.clear();
  invalidateCache();
  // The page remembers the last person's mark.
  signIn("boris");
  signIn("anna");
  stories = [storyOf("courses")];
  // The list is read at each request, so a test may replace it after this setup. A section without
  // a match gets an empty list.
  fakeNetwork(({ url }) => {
    const section = new URL(url, location.href).searchParams.get("section");
    return Response.json({ stories: stories.filter(({ sectionKey }) => sectionKey === section) });
  });
});

const open = (sectionKey: SectionHelpKey = "courses", props = {}) =>
  render(<SectionHelpTrigger accessToken={signIn("anna")} sectionKey={sectionKey} {...props} />);

test("a newcomer's first section explains itself, and no other one after it", async () => {
  stories = [storyOf("courses"), storyOf("knowledge")];
  const courses = await open();
  await courses.getByRole("button", { name: "Закрыть" }).click();
  await expect.element(courses.getByRole("dialog")).not.toBeInTheDocument();
  // The mark is set as help opens by itself and again as it closes. It holds for all sections,
  // which is why the next one keeps still.
  expect(isIntroSeen()).toBe(true);
  await courses.unmount();

  const knowledge = await open("knowledge");
  const help = knowledge.getByRole("button", { name: "Как работает этот раздел" });
  // Unread and opening by itself are separate: the dot shows although the introduction is over.
  await expect.element(help).toHaveClass("is-unread");
  expect(knowledge.getByRole("dialog").elements()).toHaveLength(0);
  await help.click();
  await expect.element(knowledge.getByRole("dialog")).toBeVisible();
});

test("a dot stands for stories that are new or were rewritten", async () => {
  // Keeps the help from opening by itself, so that the dot alone is tested.
  markIntroSeen();
  markSectionHelpSeen("courses", "courses-1:1");
  const seen = await open();
  // While stories load there is no signature and so no dot. Without this wait the next check would
  // pass too early.
  await expect.element(seen.getByRole("button")).toHaveAttribute("aria-busy", "false");
  await expect.element(seen.getByRole("button")).not.toHaveClass("is-unread");
  await seen.unmount();

  // Otherwise the earlier answer could come back in place of the rewritten story.
  invalidateCache();
  stories = [storyOf("courses", "2")];
  await expect.element((await open()).getByRole("button")).toHaveClass("is-unread");
});

test("a section without stories has no help button", async () => {
  const { container } = await open("retell");
  // The button stands there while loading and goes once the answer turns out empty.
  await vi.waitFor(() => expect(container).toBeEmptyDOMElement());
});

test("help doesn't open over another screen when its tab was left meanwhile", async () => {
  const screen = await render(
    <div hidden>
      <SectionHelpTrigger accessToken={signIn("anna")} sectionKey="courses" introOnce />
    </div>,
  );
  // A query by role skips hidden elements, so the button is looked up by its class. The dot shows
  // that the stories have arrived.
  await vi.waitFor(() => expect(screen.container.querySelector(".is-unread")).not.toBeNull());
  // Something that doesn't happen can't be waited for, so the opening gets 30 ms in which it could
  // go wrong.
  await new Promise((resolve) => setTimeout(resolve, 30));
  expect(screen.container.querySelector("dialog")).toBeNull();
  // The introduction isn't used up by a tab that nobody saw.
  expect(isIntroSeen()).toBe(false);
});

test("a link in a story closes it and is followed", async () => {
  const openHref = vi.fn();
  const screen = await render(
    <HrefOpenerContext value={openHref}>
      <SectionHelpTrigger accessToken={signIn("anna")} sectionKey="courses" />
    </HrefOpenerContext>,
  );
  // Nobody pressed the help button: the dialog opened by itself for a newcomer. Without an
  // onNavigate of its own, the trigger passes the link to the opener from the context.
  await screen.getByRole("button", { name: "К практикам" }).click();
  expect(openHref).toHaveBeenCalledExactlyOnceWith("practice_hub");
  await expect.element(screen.getByRole("dialog")).not.toBeInTheDocument();
});

test("open help closes when its tab is left, and the button keeps its place", async () => {
  const help = (isHidden: boolean) => (
    <SectionHelpTrigger accessToken={signIn("anna")} sectionKey="courses" isHidden={isHidden} />
  );
  const screen = await render(help(false));
  await expect.element(screen.getByRole("dialog")).toBeVisible();
  await screen.rerender(help(true));
  expect(screen.getByRole("dialog").elements()).toHaveLength(0);
  await screen.rerender(help(false));
  // Coming back doesn't open it again: hiding has set the open state to false, and the
  // introduction was marked as seen.
  expect(screen.getByRole("dialog").elements()).toHaveLength(0);
  await expect.element(screen.getByRole("button")).toBeVisible();
});
