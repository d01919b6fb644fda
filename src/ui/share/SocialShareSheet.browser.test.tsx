import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { signIn } from "../../core/util/testing";
import { SocialShareSheet } from "./SocialShareSheet";
import type { ShareItem } from "./share-item";

const take: ShareItem = {
  kind: "result",
  id: "trainer",
  topic: "cinema",
  title: "Кино или книга",
  duration: 58,
};

const PNG = Uint8Array.from(
  atob(
    "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAQAAAC1HAwCAAAAC0lEQVR42mNkYAAAAAYAAjCB0C8AAAAASUVORK5CYII=",
  ),
  (character) => character.charCodeAt(0),
);
const pictures: string[] = [];
/**
 * Read at each request, so a test can let the pictures come back halfway.
 */
let hasPictures = true;
const clipboard = vi.fn(async (_text: string) => {});

beforeEach(() => {
  signIn("anna");
  pictures.length = 0;
  hasPictures = true;
  clipboard.mockClear();
  // The request for a short link is answered with a fixed address; any other one counts as a
  // picture and is noted.
  vi.stubGlobal("fetch", async (address: string) => {
    if (address.includes("share-links"))
      return Response.json({ url: "https://sanvel.example/s/1" });
    pictures.push(address);
    return hasPictures
      ? new Response(PNG, { headers: { "content-type": "image/png" } })
      : new Response(null, { status: 503 });
  });
  // Own properties hide the browser's versions. They have to be configurable, or they couldn't be
  // deleted afterwards.
  Object.defineProperties(navigator, {
    share: { configurable: true, value: undefined },
    clipboard: { configurable: true, value: { writeText: clipboard } },
  });
});
afterEach(() => {
  // With the own property gone, the one from the prototype shows again.
  Reflect.deleteProperty(navigator, "share");
  Reflect.deleteProperty(navigator, "clipboard");
});

test("a friend gets the card, or at least its link", async () => {
  const onShared = vi.fn();
  const screen = await render(
    <SocialShareSheet item={take} onClose={vi.fn()} onShared={onShared} />,
  );
  await expect.element(screen.getByAltText("Карточка Sanvel: Кино или книга")).toBeVisible();
  // The field starts with the long link, so this waits until the short one has replaced it.
  await expect
    .element(screen.getByLabelText("Ссылка для друзей"))
    .toHaveValue("https://sanvel.example/s/1");
  await expect
    .element(screen.getByText("Друзья увидят тему и время. Запись и разбор останутся у вас."))
    .toBeVisible();

  // Without a system share function the press ends in advice, and that must not count as shared.
  await screen.getByRole("button", { name: "Отправить карточку" }).click();
  const status = screen.getByRole("status");
  await expect
    .element(status)
    .toHaveTextContent("Системная отправка недоступна. Скопируйте ссылку.");
  expect(onShared).not.toHaveBeenCalled();

  // A copied link does count, and it is the first success in this test.
  await screen.getByRole("button", { name: "Скопировать ссылку" }).click();
  await expect.element(status).toHaveTextContent("Ссылка скопирована");
  expect(clipboard).toHaveBeenCalledWith("https://sanvel.example/s/1");
  expect(onShared).toHaveBeenCalledOnce();
});

test("each format has a picture of its own, and the former one is let go", async () => {
  const release = vi.spyOn(URL, "revokeObjectURL");
  const screen = await render(<SocialShareSheet item={take} onClose={vi.fn()} />);
  const card = screen.getByAltText("Карточка Sanvel: Кино или книга");
  await expect.element(card).toBeVisible();
  // Kept to prove that the other format gets a new address and that this one is revoked, which
  // frees its memory.
  const first = card.element().getAttribute("src");

  await screen.getByRole("button", { name: "Для сторис" }).click();
  await expect.element(card).toBeVisible();
  expect(pictures.at(-1)).toContain("format=story");
  expect(card.element().getAttribute("src")).not.toBe(first);
  expect(release).toHaveBeenCalledWith(first);
});

test("without its picture a card can still be sent as a link, and be asked for again", async () => {
  hasPictures = false;
  const screen = await render(<SocialShareSheet item={take} onClose={vi.fn()} />);
  await expect.element(screen.getByText("Карточка пока недоступна")).toBeVisible();
  await expect.element(screen.getByText("58 с практики")).toBeVisible();
  // The card can't be sent without its file, but the link doesn't depend on it.
  await expect.element(screen.getByRole("button", { name: "Отправить карточку" })).toBeDisabled();
  await expect.element(screen.getByRole("button", { name: "Отправить ссылку" })).toBeEnabled();

  hasPictures = true;
  await screen.getByRole("button", { name: "Повторить загрузку карточки" }).click();
  await expect.element(screen.getByAltText("Карточка Sanvel: Кино или книга")).toBeVisible();
});
