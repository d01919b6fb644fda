import { html } from "hono/html";

/** A plain page for whoever tries the app: letters, the bot. */
export const deskPage = (title: string, content: unknown) => html`<!doctype html>
  <html lang="ru">
    <meta charset="utf-8" />
    <meta name="viewport" content="width=device-width, initial-scale=1" />
    <title>${title}</title>
    <style>
      body { max-width: 40rem; margin: 2rem auto; padding: 0 1rem; font: 1rem/1.5 system-ui; }
      article { border-top: 1px solid #ccc; padding: 1rem 0; }
      b { font-size: 1.5rem; letter-spacing: 0.1em; }
      select, button { min-height: 2.75rem; margin: 0 0.5rem 0.5rem 0; padding: 0 1rem; font: inherit; }
    </style>
    <h1>${title}</h1>
    ${content}
  </html>`;
