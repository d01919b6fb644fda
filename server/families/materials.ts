/*
 * Serves the library of materials together with what an account has done with them: progress,
 * favourites and cards to repeat. Content comes from two places, this family's own items and the
 * diction cards, and lookups by id search both. The account's state holds only ids and dates,
 * which are joined with the content when a request is answered. Completing a material calls for a
 * reward, and the two exported functions at the end read the same progress for other families.
 */
import { randomUUID } from "node:crypto";
import { type Call, readBody, refuse, withOrigin } from "../answers";
import content from "../content/materials.json" with { type: "json" };
import { defineFamily } from "../family";
import type { Service } from "../service";
import type { Account } from "../state";
import { diction } from "./diction";
import { reward } from "./rewards";

/**
 * Covers library items and diction cards alike. Fields that may be absent get their defaults in
 * the routes that need them.
 */
interface Material {
  id: string;
  title: string;
  type?: string;
  kind?: string;
  summary?: string;
  mediaUrl?: string;
  mediaMimeType?: string;
  gallery?: object[];
}

/**
 * Moves forward only: "viewed" may become "completed", but not the other way round.
 */
type Status = "viewed" | "completed";

export const materials = defineFamily({
  name: "materials",
  account: () => ({
    progress: {} as Record<string, Status>,
    favorites: [] as { id: string; contentUnitId: string; createdAt: string }[],
    /** Diction cards to practise again. */
    repeat: [] as { contentUnitId: string; createdAt: string }[],
  }),
  content,
  routes(app, service) {
    // Adds the account's own marks to a copy, so the shared content isn't touched. progressStatus
    // is null for a material never opened.
    const describe = (account: Account, material: Material) => {
      const { progress, favorites } = materials.of(account);
      return {
        ...material,
        progressStatus: progress[material.id] ?? null,
        favorited: favorites.some(({ contentUnitId }) => contentUnitId === material.id),
      };
    };
    // Searches the cards too, so the routes for one item, its media and its progress work for them
    // as well.
    const find = (c: Call) => {
      const id = c.req.param("id");
      const all = everything(service);
      return all.find((one) => one.id === id) ?? refuse(404, "MATERIAL_NOT_FOUND");
    };

    app.get("/v1/knowledge/items", (c) => {
      const account = service.account(c);
      const { type } = c.req.query();
      const cards: Material[] = diction.content(service).items;
      // Tongue twisters are the diction cards. Another type filters the library, and no type gives
      // the whole library without the cards.
      const items =
        type === "tongue_twister"
          ? cards
          : library(service).filter((material) => !type || material.type === type);
      return c.json(withOrigin(c, { items: items.map((one) => describe(account, one)) }));
    });

    app.get("/v1/knowledge/items/:id", (c) =>
      c.json(withOrigin(c, { item: describe(service.account(c), find(c)) })),
    );

    app.get("/v1/knowledge/items/:id/media", (c) => {
      service.account(c);
      const { mediaUrl, mediaMimeType, gallery } = find(c);
      return c.json(withOrigin(c, { mediaUrl, mediaMimeType, gallery }));
    });

    // A link from outside promises a material; here it names it by its own id.
    app.get("/v1/me/lead-magnets/:id", (c) => {
      service.account(c);
      const { id: contentUnitId, title, summary: description = "", kind } = find(c);
      return c.json({ title, description, contentUnitId, kind });
    });

    app.post("/v1/knowledge/items/:id/progress", async (c) => {
      const account = service.account(c);
      const { id } = find(c);
      const { status } = await readBody(c);
      if (status !== "viewed" && status !== "completed") refuse(400, "STATUS_UNKNOWN");
      const { progress } = materials.of(account);
      const before = progress[id];
      // What was read to the end stays so when it is opened again.
      if (before === "completed" || before === status) {
        return c.json({ contentUnitId: id, status: before });
      }
      // Reached on a first view or a first completion. As a completed material returns above, its
      // reward can't be earned twice.
      progress[id] = status;
      if (status === "viewed") return c.json({ contentUnitId: id, status });
      // Counted after the new status is written, so with four finished before, the fifth is
      // already in the figure. Only library items count: a finished diction card brings the 5 xp
      // but leaves this number as it was.
      const { knowledgeCompleted } = countMaterials(service, account);
      const ritual = reward(service, account, {
        xp: 5,
        reached: { knowledge_5: knowledgeCompleted },
      });
      return c.json({ contentUnitId: id, status, ritual });
    });

    app.get("/v1/knowledge/favorites", (c) => {
      const all = everything(service);
      const { favorites } = materials.of(service.account(c));
      const items = favorites.flatMap((favorite) => {
        // A heart may outlive its material.
        const material = all.find(({ id }) => id === favorite.contentUnitId);
        if (!material) return [];
        // The spread keeps the favourite's own id, while the material's id stands in
        // contentUnitId.
        const { type = "card", title, summary = "", kind = null } = material;
        return [{ ...favorite, type, title, summary, kind }];
      });
      return c.json({ items });
    });

    app.post("/v1/knowledge/favorites", async (c) => {
      const { favorites } = materials.of(service.account(c));
      const { contentUnitId } = await readBody(c);
      if (typeof contentUnitId !== "string") refuse(400, "MATERIAL_REQUIRED");
      // A second heart for the same material keeps the first one's date and place; a new one goes
      // to the front.
      if (!favorites.some((favorite) => favorite.contentUnitId === contentUnitId)) {
        favorites.unshift({ id: randomUUID(), contentUnitId, createdAt: service.isoNow() });
      }
      return c.json({ ok: true });
    });

    app.delete("/v1/knowledge/favorites/:id", (c) => {
      const own = materials.of(service.account(c));
      // The id in the path is the material's, not the favourite's own. If nothing matches, the
      // answer is still ok.
      own.favorites = own.favorites.filter((one) => one.contentUnitId !== c.req.param("id"));
      return c.json({ ok: true });
    });

    app.get("/v1/knowledge/repeat", (c) =>
      c.json({ items: materials.of(service.account(c)).repeat }),
    );

    app.on(["PUT", "DELETE"], "/v1/knowledge/:id/repeat", (c) => {
      const own = materials.of(service.account(c));
      const contentUnitId = c.req.param("id");
      // Both methods first take the card out. PUT then adds it at the end with a new date, so a
      // card never stands twice; for DELETE the work is done.
      own.repeat = own.repeat.filter((one) => one.contentUnitId !== contentUnitId);
      if (c.req.method === "PUT") own.repeat.push({ contentUnitId, createdAt: service.isoNow() });
      return c.json({ ok: true });
    });
  },
});

const library = (service: Service): Material[] => materials.content(service).items;
/**
 * Library items come first, so they win in a lookup if an id should occur in both.
 */
const everything = (service: Service): Material[] => [
  ...library(service),
  ...diction.content(service).items,
];

/** For the counts in the profile, and for awards. */
export function countMaterials(service: Service, account: Account) {
  // Both figures go over the library as it is now. Progress kept under a card's id, or under a
  // material no longer there, isn't counted, and the completed can't exceed the total.
  const all = library(service);
  const { progress } = materials.of(account);
  return {
    knowledgeTotal: all.length,
    knowledgeCompleted: all.filter(({ id }) => progress[id] === "completed").length,
  };
}

/** What can be gone on with from the home screen. */
export function begunMaterials(service: Service, account: Account) {
  const { progress } = materials.of(account);
  // Completed materials drop out, and the order is that of the library, not of opening.
  const begun = library(service).filter(({ id }) => progress[id] === "viewed");
  return begun.map(({ id, title }) => ({
    kind: "material",
    id,
    title,
    href: "knowledge:materials",
  }));
}
