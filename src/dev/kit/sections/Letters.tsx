/*
 * Prints the text styles one under another to compare them.
 */
import type { KitSection } from "../kit-section";

/**
 * The paragraph without a class shows the default text, between "sv-lead" and "sv-small".
 */
export default {
  group: "Основа",
  title: "Буквы",
  content: (
    <>
      <p className="sv-hero">Говорите</p>
      <p className="sv-title">Почти у цели</p>
      <p className="sv-heading">Главное сейчас</p>
      <p className="sv-number">0:37 · 128</p>
      <p className="sv-quote">«Мысль, пример, вывод»</p>
      <p className="sv-lead">Под это подберём первое задание.</p>
      <p>Вторая попытка: запишите ответ ещё раз.</p>
      <p className="sv-small">1 мин · та же тема</p>
      <p className="sv-eyebrow">Сегодня · день 3</p>
    </>
  ),
} satisfies KitSection;
