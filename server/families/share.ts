import sharp from "sharp";
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";

/** Links are made for others, who have no way to this server: they lead to where the site would be. */
const SITE = "https://sanvel.example";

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
      service.account(c);
      const { kind, id, topic, course, duration, from } = await readBody(c);
      if (!HEADLINES.has(String(kind)) || typeof id !== "string" || !id)
        refuse(400, "CARD_INVALID");
      const query = Object.entries({ topic, course, duration, from })
        .filter(([, value]) => value !== undefined)
        .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`);
      const page = `${SITE}/share/${kind}/${encodeURIComponent(id)}`;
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
      const { format, duration } = c.req.query();
      const [width, height] = format === "story" ? [1080, 1920] : [1200, 630];
      const card = {
        width,
        height,
        headline: headlineOf(c.req.param("kind")),
        seconds: Number(duration) || 0,
        id: c.req.param("id"),
      };
      const picture = await sharp(Buffer.from(drawCard(card)))
        .png()
        .toBuffer();
      // The app may run on another address than this server.
      return c.body(new Uint8Array(picture), 200, {
        "content-type": "image/png",
        "access-control-allow-origin": "*",
      });
    });
  },
});

const headlineOf = (kind: string) => HEADLINES.get(kind) ?? refuse(404, "CARD_UNKNOWN");

interface Card {
  width: number;
  height: number;
  headline: string;
  seconds: number;
  id: string;
}

/** A voice on paper. Each card has its own, so that one can tell them apart. */
function drawCard({ width, height, headline, seconds, id }: Card): string {
  const middle = height * 0.42;
  const bars = Array.from({ length: 24 }, (_, index) => {
    const loudness = (id.charCodeAt(index % id.length) * (index + 3)) % 17;
    const bar = (40 + loudness * 11) * Math.sin(((index + 1) / 25) * Math.PI);
    const x = width / 2 + (index - 11.5) * 30 - 8;
    return `<rect x="${x}" y="${middle - bar / 2}" width="16" height="${bar}" rx="8" />`;
  });
  const line = seconds > 0 ? `${seconds} с практики` : "Тренирую речь каждый день";
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}">
  <rect width="100%" height="100%" fill="#f6ecd9" />
  <g fill="#6b1f2a">${bars.join("")}</g>
  <g text-anchor="middle" font-family="Source Serif 4, Georgia, serif" fill="#27131a">
    <text x="50%" y="${middle + 190}" font-size="64">${headline}</text>
    <text x="50%" y="${middle + 250}" font-size="38" fill="#5c484e">${line}</text>
    <text x="50%" y="${height - 48}" font-size="32" fill="#7d5312">Sanvel</text>
  </g>
</svg>`;
}
