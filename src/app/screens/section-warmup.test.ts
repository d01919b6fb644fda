/*
 * Checks against the test server which requests the warm-up makes, and through a fake `Image`
 * which pictures it asks for.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { signInToTestServer } from "../../api/testing";
import { prefetchTab, scheduleSectionWarmup } from "./section-warmup";

const images: string[] = [];

beforeEach(() => {
  images.length = 0;
  vi.stubGlobal(
    "Image",
    class {
      /**
       * Setting `src` is what starts a download in a browser, so noting the address here records
       * the request without making it.
       */
      set src(address: string) {
        images.push(address);
      }
      decode = async () => {};
    },
  );
});

async function openServer() {
  const server = await signInToTestServer();
  // Counts the calls the server has had for a path; a star at the end takes in longer ones.
  const asked = async (path: string) =>
    (await server.send(`GET /local/calls?path=${encodeURIComponent(path)}`)).body.length;
  return { ...server, asked };
}

test("the sections are fetched once for each sign-in", async () => {
  const { token, asked } = await openServer();
  // An empty token does nothing, and the repeated one adds nothing: the four story calls are
  // knowledge, courses, practice and profile.
  scheduleSectionWarmup("");
  scheduleSectionWarmup(token);
  scheduleSectionWarmup(token);
  await vi.waitFor(async () => expect(await asked("/v1/stories*")).toBe(4));
  expect(await asked("/v1/courses")).toBe(1);
});

test("a finger on a tab brings its first pictures", async () => {
  const { token, send, asked } = await openServer();
  // Empty covers are dropped before the cut to four, so a to d remain and e is left out. `a.PNG`
  // turns into `a.webp`, while the SVG keeps its address.
  const courses = ["", "a.PNG", "", "b.svg", "c.webp", "d.webp", "e.webp"].map((cover, index) => ({
    id: `${index}`,
    title: `Курс ${index}`,
    coverUrl: cover && `/covers/${cover}`,
  }));
  await send("POST /local/faults", { path: "/v1/courses", body: { courses, items: courses } });
  // Neither a missing token nor the home tab may cause a request.
  prefetchTab(undefined, "courses");
  prefetchTab(token, "home");
  expect(await asked("/v1/*")).toBe(0);

  prefetchTab(token, "courses");
  await vi.waitFor(() =>
    expect(images.filter((address) => address.startsWith("/covers"))).toEqual([
      "/covers/a.webp",
      "/covers/b.svg",
      "/covers/c.webp",
      "/covers/d.webp",
    ]),
  );
});
