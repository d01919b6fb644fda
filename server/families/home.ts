/*
 * Serves the home screen: its layout from content, and a list of what the person has begun.
 */
import layout from "../content/home-layout.json" with { type: "json" };
import { defineFamily } from "../family";
import { begunCourses } from "./courses";
import { begunMaterials } from "./materials";

export const home = defineFamily({
  name: "home",
  content: layout,
  routes(app, service) {
    app.get("/v1/home/layout", (c) => {
      service.account(c);
      return c.json(home.content(service));
    });

    app.get("/v1/me/continue", (c) => {
      const account = service.account(c);
      // Courses come before materials, whatever was touched last; the two lists are simply joined.
      return c.json({
        items: [...begunCourses(service, account), ...begunMaterials(service, account)],
      });
    });
  },
});
