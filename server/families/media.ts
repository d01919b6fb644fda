/*
 * Answers requests for media files and PDF documents from the plans that the courses, materials
 * and diction families carry in their content. Media are found by their path alone. Documents are
 * reached through a material or a lesson, either directly or by a link that works for a limited
 * time without an account. Those links lie in state shared by all accounts, under the hash of
 * their ticket.
 */
import { type Call, refuse } from "../answers";
import { defineFamily } from "../family";
import { answerMedia, type MediaPlan } from "../media/make";
import { hashOf, newSecret } from "../secrets";
import { courses, openLesson } from "./courses";
import { diction } from "./diction";
import { materials } from "./materials";

/**
 * Used both when a link is made and when it is opened, and the two must agree for the document to
 * be found.
 */
const idOf = ({ contentUnitId, assetId = "" }: MediaPlan) => contentUnitId ?? assetId;

/**
 * Ten minutes, in milliseconds.
 */
const LINK_LIFE_MS = 10 * 60 * 1000;

export const media = defineFamily({
  name: "media",
  /** Links to documents, by the hash of their end. */
  shared: () => ({ links: {} as Record<string, { documentId: string; madeAt: number }> }),
  routes(app, service) {
    // Gathered anew on each call from the current content; a family without media adds nothing.
    const plans = () =>
      [courses, materials, diction].flatMap(
        (family): MediaPlan[] => family.content(service).media ?? [],
      );

    // Players and picture frames can't sign their calls.
    app.get("/media/*", (c) => {
      const plan = plans().find(({ url }) => url === c.req.path);
      return plan ? answerMedia(c, plan) : refuse(404, "MEDIA_NOT_FOUND");
    });

    const findDocument = (isMeant: (plan: MediaPlan) => boolean) =>
      plans().find(isMeant) ?? refuse(404, "PDF_NOT_FOUND");

    async function answerDocument(c: Call, plan: MediaPlan) {
      const answer = await answerMedia(c, plan);
      // Any value but "attachment" falls back to "inline", so the query's text never gets into the
      // header.
      const disposition = c.req.query("disposition") === "attachment" ? "attachment" : "inline";
      // Percent-encoded because titles may hold characters that a header can't carry as they are:
      // "é" becomes %C3%A9.
      const name = encodeURIComponent(`${plan.title}.pdf`);
      answer.headers.set("content-disposition", `${disposition}; filename*=UTF-8''${name}`);
      return answer;
    }

    /** For hosts that download by themselves, and can't sign their call: the link is the key. */
    function answerLink(c: Call, plan: MediaPlan) {
      const { links } = media.shared(service);
      const now = service.now();
      // Links that have run out are cleared whenever a new one is made.
      for (const [hash, { madeAt }] of Object.entries(links)) {
        if (now >= madeAt + LINK_LIFE_MS) delete links[hash];
      }
      const ticket = newSecret();
      // Only the hash is kept; the ticket itself goes out in the address.
      links[hashOf(ticket)] = { documentId: idOf(plan), madeAt: now };
      // The client takes no other address. The hosts on a desk fetch it without the "s".
      const { host } = new URL(c.req.url);
      const url = `https://${host}/v1/documents/${ticket}?disposition=attachment`;
      return c.json({ url, fileName: `${plan.title}.pdf` });
    }

    app.get("/v1/documents/:ticket", (c) => {
      const link = media.shared(service).links[hashOf(c.req.param("ticket"))];
      // The age is checked here too, since an old link stays in the table until the next one is
      // made. Opening a link doesn't use it up.
      if (!link || service.now() >= link.madeAt + LINK_LIFE_MS) refuse(410, "PDF_LINK_EXPIRED");
      return answerDocument(
        c,
        findDocument((plan) => idOf(plan) === link.documentId),
      );
    });

    function findOfMaterial(c: Call) {
      service.account(c);
      return findDocument(({ contentUnitId }) => contentUnitId === c.req.param("id"));
    }
    app.get("/v1/knowledge/items/:id/pdf", (c) => answerDocument(c, findOfMaterial(c)));
    app.get("/v1/knowledge/items/:id/pdf-download-url", (c) => answerLink(c, findOfMaterial(c)));

    function findOfLesson(c: Call) {
      // The lesson has to open for this caller before its attachments are looked at.
      const { attachments = [] } = openLesson(service, c).lesson;
      const attachment = attachments.find(({ id }) => id === c.req.param("attachment"));
      if (!attachment) refuse(404, "ATTACHMENT_NOT_FOUND");
      return findDocument(({ assetId }) => assetId === attachment.assetId);
    }
    const ofLesson = "/v1/courses/:course/lessons/:lesson/attachments/:attachment";
    app.get(`${ofLesson}/pdf`, (c) => answerDocument(c, findOfLesson(c)));
    app.get(`${ofLesson}/pdf-download-url`, (c) => answerLink(c, findOfLesson(c)));
  },
});
