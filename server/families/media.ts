import { type Call, refuse } from "../answers";
import { defineFamily } from "../family";
import { answerMedia, type MediaPlan } from "../media/make";
import { courses, openLesson } from "./courses";
import { diction } from "./diction";
import { materials } from "./materials";

export const media = defineFamily({
  name: "media",
  routes(app, service) {
    const plans = () =>
      [courses, materials, diction].flatMap(
        (family): MediaPlan[] => family.content(service).media ?? [],
      );

    // Players and picture frames can't sign their calls.
    app.get("/media/*", (c) => {
      const plan = plans().find(({ url }) => url === c.req.path);
      return plan ? answerMedia(c, plan) : refuse(404, "MEDIA_NOT_FOUND");
    });

    async function answerDocument(c: Call, isMeant: (plan: MediaPlan) => boolean) {
      const plan = plans().find(isMeant) ?? refuse(404, "PDF_NOT_FOUND");
      const answer = await answerMedia(c, plan);
      const disposition = c.req.query("disposition") === "attachment" ? "attachment" : "inline";
      const name = encodeURIComponent(`${plan.title}.pdf`);
      answer.headers.set("content-disposition", `${disposition}; filename*=UTF-8''${name}`);
      return answer;
    }

    app.get("/v1/knowledge/items/:id/pdf", (c) => {
      service.account(c);
      return answerDocument(c, ({ contentUnitId }) => contentUnitId === c.req.param("id"));
    });

    app.get("/v1/courses/:course/lessons/:lesson/attachments/:attachment/pdf", (c) => {
      const { attachments = [] } = openLesson(service, c).lesson;
      const attachment = attachments.find(({ id }) => id === c.req.param("attachment"));
      if (!attachment) refuse(404, "ATTACHMENT_NOT_FOUND");
      return answerDocument(c, ({ assetId }) => assetId === attachment.assetId);
    });
  },
});
