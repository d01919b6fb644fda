/*
 * Serves one word a day, the same for everybody, and keeps the ids of the words that each account
 * marked. `marked` lays the account's two lists over a copy of the word, so the content itself
 * stays unchanged.
 */
import { DAY_MS } from "../../src/core/app-day";
import { refuse } from "../answers";
import content from "../content/words-of-the-day.json" with { type: "json" };
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";

type Word = (typeof content.items)[number];

export const words = defineFamily({
  name: "words",
  account: () => ({ favorite: [] as string[], remember: [] as string[] }),
  content,
  routes(app, service) {
    const marked = (account: Account, word: Word) => {
      const { favorite, remember } = words.of(account);
      return {
        ...word,
        favorited: favorite.includes(word.id),
        remembered: remember.includes(word.id),
      };
    };

    app.get("/v1/word-of-day/today", (c) => {
      const account = service.account(c);
      const word = wordOfToday(service);
      return c.json(word ? marked(account, word) : null);
    });

    app.get("/v1/word-of-day/favorites", (c) => {
      const account = service.account(c);
      const all = words.content(service).items.map((word) => marked(account, word));
      return c.json({ items: all.filter(({ favorited }) => favorited) });
    });

    app.post("/v1/word-of-day/:id/:mark{favorite|remember}", (c) => {
      const account = service.account(c);
      const { id, mark } = c.req.param();
      const word = words.content(service).items.find((one) => one.id === id);
      if (!word) refuse(404, "WORD_UNKNOWN");
      // The route's pattern lets only these two names through, which is what makes the cast hold.
      const list = words.of(account)[mark as "favorite" | "remember"];
      if (!list.includes(id)) list.push(id);
      return c.json(marked(account, word));
    });
  },
});

function wordOfToday(service: Service): Word | undefined {
  const { items } = words.content(service);
  // Whole days since 1970 pick the word, starting over at the end of the list: day 10 of 7 words
  // gives index 3. With no words the index is NaN, the result undefined, and the route answers
  // null.
  return items[(Date.parse(service.today()) / DAY_MS) % items.length];
}
