/*
 * Checks how links are classed, how invitations in a text are found, and what is cut from a help
 * item. None of the tested functions asks which shell it runs in, so nothing has to be mocked.
 */
import { expect, test } from "vitest";
import { classifyOutsideLink, filterHelpItemLinks, hasContactLink } from "./outside-links";

// Domains match by whole labels, so notsanvel.example is no subdomain, and termsheet isn't the
// terms page.
test.each([
  ["https://sanvel.example/privacy/", "link"],
  ["https://www.sanvel.example/Privacy", "link"],
  ["https://sanvel.example/terms", "drop"],
  ["https://sanvel.example/terms/2026", "drop"],
  ["https://sanvel.example/termsheet", "text"],
  ["https://learn.sanvel.example/privacy", "drop"],
  ["https://notsanvel.example/", "text"],
  ["https://anna.t.me/", "drop"],
  ["https://expert-courses.example/speech", "drop"],
  [" TG://resolve?domain=anna", "drop"],
  ["/privacy", "text"],
])("a store's app treats %s as %s", (link, expected) => {
  expect(classifyOutsideLink(link, true)).toBe(expected);
  expect(classifyOutsideLink(link, false)).toBe("link");
});

// A handle alone is no invitation: it takes a messenger's name or a request to write as well. In a
// mail address a letter stands before the @, so it isn't a handle.
test.each([
  ["Ответы лежат на t.me/anna", true],
  ["Смотрите (https://telegram.me/anna).", true],
  ["Это chat.me, а не мессенджер", false],
  ["Курс на learn.sanvel.example", true],
  ["Наш сайт www.sanvel.example", false],
  ["Условия: www.sanvel.example/terms", true],
  ["Пишите @anna_speech", true],
  ["Вопросы в  личные сообщения: @anna_speech", true],
  ["Мой тг @anna_speech", true],
  ["Пишите каждый день по абзацу", false],
  ["Спасибо @anna_speech за идею", false],
  ["Напишите на anna@mail.example", false],
])("%s: leads out of the app is %s", (text, expected) => {
  expect(hasContactLink(text)).toBe(expected);
});

test("a help text loses its invitations and the line that announced them, and nothing else", () => {
  const item = {
    title: "Помощь",
    body: [
      "Занятие длится 10 минут. Вопросы шлите в t.me/anna. Ответим за день!",
      "",
      "**Наши контакты:**",
      "1. Пишите @anna_speech",
      "",
      "  - Почта: help@sanvel.example",
    ].join("\n"),
    href: "https://t.me/anna",
    ctaLabel: "Написать",
  };
  expect(filterHelpItemLinks(item)).toEqual({
    title: "Помощь",
    body: "Занятие длится 10 минут. Ответим за день!\n\n  - Почта: help@sanvel.example",
    href: null,
    ctaLabel: null,
  });

  const harmless = { body: "Дышите ровно.", href: "https://sanvel.example/privacy" };
  expect(filterHelpItemLinks(harmless)).toBe(harmless);
});
