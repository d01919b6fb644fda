import { TOPIC_TITLES } from "../../src/api/trainers/topic-titles";
import { defineFamily } from "../family";
import type { Service } from "../service";

/**
 * The client has topics of its own. Ten or more of these would take their place; so few only give the
 * phone's record button its topic of the day.
 */
const FEW_TOPICS = TOPIC_TITLES.general.slice(0, 9).map((title, index) => ({
  id: `cuff_general_0${index + 1}`,
  title,
  categoryId: "general",
  mode: "cuff",
}));

export const topics = defineFamily({
  name: "topics",
  content: { items: FEW_TOPICS as object[], categories: [] as object[] },
  routes(app, service) {
    app.get("/v1/trainer/topics", (c) => {
      service.account(c);
      return c.json(topics.content(service));
    });
  },
});

/** Finds a topic that was sent, or one of the client's own, whose id says where it stands: "cuff_work_07". */
export function topicById(
  service: Service,
  topicId: string,
): { categoryId?: string; title?: string } {
  const sent = topics.content(service).items as {
    id?: string;
    categoryId?: string;
    title?: string;
  }[];
  const [, name = "", place] = topicId.match(/^(?:cuff|res)_(.+)_(\d+)$/) ?? [];
  const categoryId = name === "paradox" ? "paradoxes" : name || undefined;
  const titles = Object.entries(TOPIC_TITLES).find(([id]) => id === categoryId)?.[1];
  return {
    categoryId,
    title: titles?.[Number(place) - 1],
    ...sent.find(({ id }) => id === topicId),
  };
}
