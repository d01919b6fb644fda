/*
 * Renders the word card, the course promo and the home footer in a browser and checks what people
 * see and which callbacks fire. Each test mounts its component once and then changes it by presses
 * or a rerender, so later steps also show that content goes away again.
 */
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { invalidateCache } from "../../core/api/cache";
import { fakeNetwork } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { CoursePromoCard } from "./CoursePromoCard";
import { HomeFooter } from "./HomeFooter";
import { WordOfDayCard } from "./WordOfDayCard";

test("the word of the day tells what is known of it, when asked", async () => {
  // Only the meaning has text, so one paragraph of the three possible ones is left to count.
  const word = { id: "1", word: "Лад", meaning: "Согласие.", usageHint: "", example: null };
  const known = { ...word, favorited: false, remembered: false };
  const screen = await render(<WordOfDayCard word={known} label="Слово дня" loading={false} />);
  const head = screen.getByRole("button", { name: "Слово дня Лад" });
  await head.click();
  await expect.element(screen.getByText("Значение. Согласие.")).toBeVisible();
  expect(screen.container.querySelectorAll("p")).toHaveLength(1);
  await head.click();
  // Closing takes the body out of the document; hiding it would not be enough here.
  await expect.element(screen.getByText("Значение. Согласие.")).not.toBeInTheDocument();
});

test("a course is announced once it is on the list", async () => {
  // The card may draw on courses that were loaded before, so the cache is cleared to make the list
  // come from the fake network.
  invalidateCache();
  // There is no productSlug, so the card has to find this course by its slug.
  const card = { id: "7", slug: "rech", title: "Речь", courseType: "evergreen", hasAccess: false };
  fakeNetwork(() => Response.json({ items: [card] }));
  // The function reads token and onOpenCourse only when called, so they can be declared further
  // down; a call before those lines would throw. The blank cta counts as none, hence the default
  // wording in the button's name.
  const announce = (productSlug?: string) => (
    <CoursePromoCard
      widget={{ key: "course_promo", title: "", position: 1, config: { productSlug, cta: " " } }}
      accessToken={token}
      onOpenCourse={onOpenCourse}
    />
  );
  const token = signIn("anna");
  const onOpenCourse = vi.fn();
  const screen = await render(announce("rech"));
  await screen.getByRole("button", { name: "Старт курса Речь Смотреть программу →" }).click();
  expect(onOpenCourse).toHaveBeenCalledWith("7");

  // One case has no slug and the other a slug that no course has. The courses are loaded by now,
  // so the card is empty for want of a match, not of data.
  for (const slug of [undefined, "golos"]) {
    await screen.rerender(announce(slug));
    expect(screen.container).toBeEmptyDOMElement();
  }
});

test("the footer leads to support and to the expert's channels", async () => {
  const told = { onSupport: vi.fn(), onOpenLink: vi.fn(), onSocialOpenChange: vi.fn() };
  const links = [{ label: "Сайт", url: "https://example.org" }];
  // The callbacks are mocks and socialOpen is an argument, so a press on the social button reports
  // true but opens nothing; only a rerender with true does.
  const footer = (showSupport: boolean, socialLinks = links, socialOpen = false) => (
    <HomeFooter {...told} {...{ showSupport, socialLinks, socialOpen }} socialTitle="" />
  );
  const screen = await render(footer(false, []));
  expect(screen.container).toBeEmptyDOMElement();

  await screen.rerender(footer(true));
  await screen.getByRole("button", { name: "Поддержка" }).click();
  await screen.getByRole("button", { name: "Тальса в соцсетях" }).click();
  expect(told.onSupport).toHaveBeenCalledOnce();
  expect(told.onSocialOpenChange).toHaveBeenCalledWith(true);

  // Links alone keep the footer, and the sheet can now show its row.
  await screen.rerender(footer(false, links, true));
  await screen.getByRole("button", { name: "Сайт" }).click();
  expect(told.onOpenLink).toHaveBeenCalledWith("https://example.org");
});
