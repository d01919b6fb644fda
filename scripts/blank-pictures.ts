import type { Plugin } from "vite";
import { PICTURE_FILES } from "../art/files.ts";

/**
 * Component tests get every picture at once: of its size, and empty. Drawing the real ones would only
 * keep the processor from the tests. What isn't a picture of ours is
 * missing; the test runner would answer with a page, and take its time.
 */
export function blankPictures(): Plugin {
  return {
    name: "sanvel-blank-pictures",
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        const [path = ""] = (request.url ?? "").split("?");
        if (!/\.(webp|png|jpg|svg)$/.test(path)) return next();
        const picture = PICTURE_FILES.get(path);
        if (!picture) {
          response.statusCode = 404;
          return response.end();
        }
        response.setHeader("content-type", "image/svg+xml");
        response.end(
          `<svg xmlns="http://www.w3.org/2000/svg" width="${picture.width}" height="${picture.height}"/>`,
        );
      });
    },
  };
}
