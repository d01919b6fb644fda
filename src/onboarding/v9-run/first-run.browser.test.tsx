/*
 * Browser tests of the first run and the pieces it shares: the save sheet, the welcome, the award
 * dialog, a run offered again, and the time an analysis took. They need a real browser, since
 * several check computed styles and scroll positions. Before each test fetch is replaced by a stub
 * that records the URLs in `sent` and answers with an empty object.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { signIn } from "../../core/util/testing";
import { AwardStage, CeremonyDialog } from "../shared/CeremonyDialog";
import { createV9FirstRunState, saveV9FirstRunState } from "../shared/v9-state";
import { WelcomeStage } from "../shared/WelcomeStage";
import { WowSaveSheet } from "../wow/WowSaveSheet";
import { FirstRunV9Flow } from "./FirstRunV9Flow";
import { sittingMs } from "./flow/use-phrase";

const sent: string[] = [];
beforeEach(() => {
  // The list is shared by the tests of the file, so it is emptied in place before each one.
  sent.length = 0;
  vi.spyOn(window, "fetch").mockImplementation(async (input) => {
    // Building a Request turns any form of input, a relative path included, into an absolute URL.
    sent.push(new Request(input).url);
    return Response.json({});
  });
});

const setup = { platform: "telegram", replay: false, guest: false, v11: false } as const;

test("the name that a guest gives after signing in reaches home at once", async () => {
  const anna = signIn("anna");
  // Takes the place of the stub from beforeEach, so this test records nothing in `sent`.
  vi.spyOn(window, "fetch").mockImplementation(async () => Response.json({ displayName: "Анна" }));
  const [onNamed, onDone] = [vi.fn(), vi.fn()];
  const screen = await render(
    <WowSaveSheet
      open
      nameMissing={() => anna !== ""}
      onSignIn={async () => "saved"}
      {...{ onNamed, onDone }}
      onLater={vi.fn()}
    />,
  );
  await screen.getByRole("button", { name: /Apple/ }).click();
  await screen.getByRole("textbox").fill("Анна");
  await screen.getByRole("button", { name: "Готово" }).click();
  await vi.waitFor(() => expect(onDone).toHaveBeenCalledOnce());
  // Checked without a further wait: by the time onDone has been called, the name must already have
  // been handed over, exactly once.
  expect(onNamed).toHaveBeenCalledExactlyOnceWith("Анна");
});

test.each(["awaiting", "flying"] as const)(
  "while the mark is %s, nothing of the welcome shows that rises after it",
  async (state) => {
    const { container } = await render(
      <WelcomeStage
        platform="ios"
        landing={{ state, isSettled: false }}
        title="Говорите ясно."
        gold="Сейчас."
        actions="Начать"
      >
        Пример
      </WelcomeStage>,
    );
    const parts = container.querySelectorAll("h1, img, .sv-welcome__body, .sv-welcome__actions");
    // Keeps the parts that are not fully transparent; for the test to pass there must be none.
    const shown = [...parts].filter((part) => getComputedStyle(part).opacity !== "0");
    // The count guards the check: if a selector stopped matching, an empty list of visible parts
    // alone would still pass.
    expect([parts.length, shown]).toEqual([4, []]);
  },
);

test("an award's rays can't be pushed sideways", async () => {
  await render(
    <CeremonyDialog
      className=""
      label="Награда"
      isFinal
      escape="finishes"
      action="Дальше"
      onSkip={vi.fn()}
      onFinish={vi.fn()}
    >
      <div className="sv-ceremony-words">
        <AwardStage>.</AwardStage>
      </div>
    </CeremonyDialog>,
  );
  const room = document.querySelector(".sv-ceremony");
  // Code can scroll a box even where overflow is hidden from the user, so this shows whether there
  // is any room sideways. Were the box not found, scrollLeft would be undefined and the check
  // would fail.
  room?.scrollTo(100, 0);
  expect(room?.scrollLeft).toBe(0);
  // The page as a whole must not grow wider than the window either.
  expect(document.documentElement.scrollWidth).toBe(window.innerWidth);
});

test("a run that is offered once more begins anew, and leaves the former answers alone", async () => {
  const accessToken = signIn("anna");
  // A finished run, saved for the same account before rendering. If the flow took it up instead of
  // starting afresh, it would stand at "done" rather than at the greeting.
  const former = { ...createV9FirstRunState(1), stage: "done", role: "student" } as const;
  saveV9FirstRunState("anna", { ...former, finishedAt: 2 });
  const onFinish = vi.fn();
  const screen = await render(
    <FirstRunV9Flow
      {...setup}
      {...{ accessToken, onFinish }}
      accountId="anna"
      reoffer
      pushAsk={false}
      onExit={vi.fn()}
    />,
  );
  await expect.element(screen.getByRole("button", { name: "Закрыть" })).toBeVisible();
  expect(onFinish).not.toHaveBeenCalled();
  // Only URLs with "onboarding" count, so other requests made while rendering don't fail the test.
  expect(sent.filter((url) => url.includes("onboarding"))).toEqual([]);
});

// The three rows are no result yet, a result after 48 seconds, which is returned as it is, and one
// after 26 hours, which is too long for one sitting and gives null.
test.each([
  [null, null],
  [48_000, 48_000],
  [26 * 3_600_000, null],
])("an analysis %s ms after the start took %s ms", (resultAt, ms) => {
  // The run starts at 0, so resultAt is itself the time passed.
  expect(sittingMs({ ...createV9FirstRunState(0), resultAt })).toBe(ms);
});
