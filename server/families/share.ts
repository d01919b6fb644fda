/*
 * Makes share links and serves what they lead to: a small HTML page and the PNG it embeds. Making
 * a link needs an account, while the page and the picture do not. The card's parameters travel in
 * the address, the page hands its own query on to the picture, and `cardOf` turns them into a
 * title, a hue and a duration.
 */
import { countWithPluralRu } from "../../src/core/plural-ru";
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import { drawShareCard, type ShareCard } from "../media/share-card";
import type { Service } from "../service";
import { courses } from "./courses";
import { materials } from "./materials";
import { rewards } from "./rewards";
import { topicById } from "./topics";

/** Links are made for others, who have no way to this server: they lead to where the site would be. */
const SITE = "https://sanvel.example";

/**
 * The keys are also the list of accepted kinds, both for making a link and for opening one. A
 * `Map` has no inherited keys, so `constructor` counts as unknown.
 */
const HEADLINES = new Map([
  ["material", "Материал"],
  ["achievement", "Достижение"],
  ["practice", "Практика речи"],
  ["result", "Результат практики"],
]);

/** Public cards that people share: a link, a page and a picture. */
export const share = defineFamily({
  name: "share",
  routes(app, service) {
    app.post("/v1/share-links", async (c) => {
      // The result is unused; the call is here to refuse whoever has no account.
      service.account(c);
      const { kind, id, topic, course, duration, from } = await readBody(c);
      if (!HEADLINES.has(String(kind)) || typeof id !== "string" || !id)
        refuse(400, "CARD_INVALID");
      const query = Object.entries({ topic, course, duration, from })
        .filter(([, value]) => value !== undefined)
        .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`);
      const page = `${SITE}/share/${kind}/${encodeURIComponent(id)}`;
      // With no parameters the query is an empty string, which the filter drops, so the link gets
      // no trailing question mark.
      return c.json({ url: [page, query.join("&")].filter(Boolean).join("?") });
    });

    app.get("/share/:kind/:id", (c) => {
      const { pathname, search } = new URL(c.req.url);
      return c.html(`<!doctype html>
<html lang="ru">
  <title>${headlineOf(c.req.param("kind"))}</title>
  <img src="${pathname}/image.png${search.replaceAll("&", "&amp;")}" alt="" style="max-width: 100%">
  <p><a href="/">Открыть Sanvel</a></p>
</html>`);
    });

    app.get("/share/:kind/:id/image.png", async (c) => {
      const { format, ...query } = c.req.query();
      // The path's parameters are spread last, so a `kind` or `id` in the query cannot replace
      // them.
      const card = cardOf(service, { ...query, ...c.req.param() });
      const picture = await drawShareCard(card, format === "story" ? "story" : "post");
      // The app may run on another address than this server.
      return c.body(new Uint8Array(picture), 200, {
        "content-type": "image/png",
        "access-control-allow-origin": "*",
      });
    });
  },
});

const headlineOf = (kind: string) => HEADLINES.get(kind) ?? refuse(404, "CARD_UNKNOWN");

interface Shared {
  kind: string;
  id: string;
  topic?: string;
  course?: string;
  duration?: string;
}

/** Anybody may ask for a card, so its words are looked up and never taken from the address. */
function cardOf(service: Service, shared: Shared): ShareCard {
  const headline = headlineOf(shared.kind);
  const { hue, title } = subjectOf(service, shared);
  // A missing or unreadable duration becomes NaN, which fails both comparisons and leaves the
  // detail out. `58.9` counts as 58, and 0 or 3601 is ignored.
  const seconds = Math.trunc(Number(shared.duration));
  const isTimed = seconds >= 1 && seconds <= 3600;
  // Without a title the headline takes its place and the kicker stays empty, so the same words are
  // not shown twice.
  return {
    hue,
    kicker: title && headline,
    title: title ?? headline,
    detail: isTimed
      ? `${countWithPluralRu(seconds, "секунда", "секунды", "секунд")} практики`
      : undefined,
  };
}

function subjectOf(
  service: Service,
  { kind, id, topic, course }: Shared,
): Pick<ShareCard, "hue"> & { title?: string } {
  if (kind === "achievement") {
    const award = rewards.content(service).find(({ code }) => code === id);
    return { hue: "speech-analysis", title: award?.title };
  }
  if (kind === "material" || id === "course") {
    // An explicit `course` wins over the id; otherwise `course_abc` is looked up as `abc`. If
    // nothing matches, the title is undefined and `cardOf` falls back to the headline.
    const wanted = course ?? id.replace(/^course_/, "");
    const items = [...materials.content(service).items, ...courses.content(service).items];
    return { hue: "retell", title: items.find((item) => item.id === wanted)?.title };
  }
  if (id === "speech") return { hue: "speech-structure" };
  if (id === "text" || id.startsWith("situation")) return { hue: "persuasion" };
  return { hue: "impromptu", title: topicById(service, topic ?? id).title };
}
