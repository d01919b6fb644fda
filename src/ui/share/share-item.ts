import {
  aiMentorStartParam,
  courseStartParam,
  itemStartParam,
  situationStartParam,
  speechStartParam,
  trainerStartParam,
} from "../../core/start-param";

interface ItemBase {
  id: string;
  /** As the share sheet calls it. */
  title: string;
}

/** What people show their friends. */
export type ShareItem =
  /** A text to read, or a course under "course_" and its id. */
  | (ItemBase & { kind: "material" })
  | (ItemBase & { kind: "achievement" })
  /** A topic, "speech", "ai-mentor", "text" or "situation_" and its id. */
  | (ItemBase & { kind: "practice" })
  | (ItemBase & {
      kind: "result";
      /** For the id "trainer": a take on a drawn topic. */
      topic?: string;
      /** For the id "course": one that is completed. */
      course?: string;
      /** In seconds. */
      duration?: number;
      score?: number;
    });

/** Whole seconds up to an hour; any other figure is a mistake and nobody's business. */
export function durationOf(item: ShareItem): number | undefined {
  const duration = item.kind === "result" ? item.duration : undefined;
  const isValid = Number.isInteger(duration) && Number(duration) >= 1 && Number(duration) <= 3600;
  return isValid ? duration : undefined;
}

/** What the server needs to know beside kind and id. */
export function cardFields(item: ShareItem, from?: "app") {
  const duration = durationOf(item);
  return {
    ...(item.kind === "result" && item.id === "trainer" && { topic: item.topic }),
    ...(item.kind === "result" && item.id === "course" && { course: item.course }),
    ...(duration && { duration }),
    ...(from && { from }),
  };
}

const COURSE = "course_";
const SITUATION = "situation_";

/** Where a friend comes out who follows the link. */
export function startParamOf(item: ShareItem): string {
  const { kind, id } = item;
  if (kind === "material") {
    return id.startsWith(COURSE) ? courseStartParam(id.slice(COURSE.length)) : itemStartParam(id);
  }
  if (kind === "achievement") return "profile";
  if (id === "speech") return speechStartParam();
  if (id === "ai-mentor" || id === "mentor") return aiMentorStartParam();
  if (id === "text" || id === "situation") return situationStartParam();
  if (id.startsWith(SITUATION)) return situationStartParam(id.slice(SITUATION.length));
  if (kind === "practice") return trainerStartParam(id);
  if (id === "course") return courseStartParam(item.course ?? "");
  return trainerStartParam(id === "trainer" ? item.topic : undefined);
}
