/*
 * Lets an account that has completed an eligible course apply for its paper diploma, and shows how
 * the application stands. The state holds one application per course, which carries the address
 * data and the id of a support ticket. Its status is not stored here but read from that ticket on
 * each request, so a change made in support shows at once.
 */
import { readBody, refuse } from "../answers";
import { defineFamily } from "../family";
import type { Account } from "../state";
import { findCourse, isCourseCompleted } from "./courses";
import { openTicket, support } from "./support";

const FIELDS = ["fullName", "phone", "email", "cdekAddress"] as const;

interface Application extends Record<(typeof FIELDS)[number], string> {
  ticketId: string;
  createdAt: string;
  updatedAt: string;
}

/** Paper diplomas are sent by post. The team works on them as on any other ticket. */
export const diplomas = defineFamily({
  name: "diplomas",
  /** By course. */
  account: () => ({ applications: {} as Record<string, Application> }),
  routes(app, service) {
    // Joins the stored application with the status of its ticket. Without an application the
    // result is null; if the ticket cannot be found, the status falls back to "open".
    const describe = (account: Account, courseId: string) => {
      const application = diplomas.of(account).applications[courseId];
      const isMeant = ({ id }: { id: string }) => id === application?.ticketId;
      const ticket = support.of(account).tickets.find(isMeant);
      return application ? { ...application, status: ticket?.status ?? "open" } : null;
    };

    app.get("/v1/courses/:course/diploma-application", (c) => {
      const account = service.account(c);
      const course = findCourse(service, c.req.param("course"));
      const { first_name, last_name } = account.user;
      return c.json({
        eligible: course.diplomaEligible === true,
        completed: isCourseCompleted(account, course),
        application: describe(account, course.id),
        prefill: {
          fullName: [first_name, last_name].filter(Boolean).join(" "),
          phone: null,
          email: account.email ?? null,
        },
      });
    });

    app.post("/v1/courses/:course/diploma-applications", async (c) => {
      const account = service.account(c);
      const course = findCourse(service, c.req.param("course"));
      if (!course.diplomaEligible) refuse(403, "DIPLOMA_NOT_AVAILABLE");
      if (!isCourseCompleted(account, course)) refuse(403, "COURSE_NOT_COMPLETED");
      const body = await readBody(c);
      // Numbers become text, and a missing or null field becomes blank. One blank field is enough
      // to refuse the whole form, before any ticket is opened.
      const values = FIELDS.map((name) => [name, String(body[name] ?? "").trim()] as const);
      if (values.some(([, value]) => !value)) refuse(400, "INVALID_DIPLOMA_APPLICATION");

      const { applications } = diplomas.of(account);
      // Must be read before the entry is overwritten below, as it decides between updating and
      // starting anew.
      const before = describe(account, course.id);
      const isOpen = before?.status === "open" || before?.status === "in_progress";
      const message = `Диплом курса «${course.title}»`;
      const now = service.isoNow();
      // While the ticket is open or in progress, a second post replaces the fields but keeps
      // ticketId and createdAt. With any other status it opens a new ticket, and the new
      // application takes the old one's place.
      applications[course.id] = {
        ...(Object.fromEntries(values) as Record<(typeof FIELDS)[number], string>),
        ticketId: isOpen
          ? before.ticketId
          : openTicket(service, account, { kind: "diploma", message }).id,
        createdAt: isOpen ? before.createdAt : now,
        updatedAt: now,
      };
      const application = describe(account, course.id);
      return c.json({
        ok: true,
        ticketId: application?.ticketId,
        status: isOpen ? "updated" : "created",
        alreadySubmitted: isOpen,
        application,
      });
    });
  },
});
