/*
 * Checks which picture address an award gets, and how the layer manifest is read, validated and
 * remembered. The module keeps the manifest in variables of its own, so it is imported afresh
 * before each test and reached through `art`. Answers come from stub functions handed to
 * loadMascotManifest, so no test needs a server.
 */
import { beforeEach, expect, test, vi } from "vitest";

// The manifest is read once a page, so each test begins with a page of its own.
let art: typeof import("./achievement-art");
beforeEach(async () => {
  vi.resetModules();
  art = await import("./achievement-art");
});

test.each([
  ["streak_7", null, "/achievements/mascot-v1/streak_7.webp"],
  ["streak_7", undefined, "/achievements/mascot-v1/streak_7.webp"],
  ["streak_7", "/achievements/streak_7.svg", "/achievements/mascot-v1/streak_7.webp"],
  ["streak_7", "/achievements/streak_7.png", "/achievements/mascot-v1/streak_7.webp"],
  ["streak_7", "/uploads/week.webp", "/uploads/week.webp"],
  ["unlisted", null, "/achievements/unlisted.svg"],
  ["unlisted", "/achievements/unlisted.png", "/achievements/unlisted.png"],
])("award %s with the stored image %s shows %s", (code, image, path) => {
  expect(art.achievementArtPath(code, image)).toBe(path);
});

/**
 * Mixes both notations: 480 and 96 are pixels of a picture 960 high and read as 0.5 and 0.1, while
 * 0.4 and 0.5 are shares already and stay as they are.
 */
const entry = { feet_y: 480, feet_y_air: 0.4, fx_anchor: [0.5, 96], fx_motion: "wave" };
const manifest = (awards: unknown) => vi.fn(async () => Response.json({ version: 1, awards }));

test("only awards that are described in full have layers", async () => {
  const fetchFile = manifest({
    streak_7: entry,
    too_low: { ...entry, feet_y: 1000 },
    negative: { ...entry, feet_y_air: -0.1 },
    half_anchor: { ...entry, fx_anchor: [0.5] },
    unknown_motion: { ...entry, fx_motion: "explode" },
    empty: null,
  });
  expect(art.mascotLayerSources("streak_7")).toBeNull();
  // The second call comes while the first is still under way and gets the same promise, hence one
  // request for both.
  await Promise.all([art.loadMascotManifest(fetchFile), art.loadMascotManifest(fetchFile)]);
  expect(fetchFile).toHaveBeenCalledOnce();

  expect(art.mascotLayerSources("streak_7")).toEqual({
    stage: "/achievements/mascot-v2/streak_7-stage.webp",
    hero: "/achievements/mascot-v2/streak_7-hero.webp",
    heroAir: "/achievements/mascot-v2/streak_7-hero-air.webp",
    fx: "/achievements/mascot-v2/streak_7-fx.webp",
    silhouette: "/achievements/mascot-v2/streak_7-silhouette.webp",
    feetY: 0.5,
    feetYAir: 0.4,
    fxAnchor: [0.5, 0.1],
    fxMotion: "wave",
  });
  for (const code of ["too_low", "negative", "half_anchor", "unknown_motion", "empty"]) {
    expect(art.mascotLayerSources(code)).toBeNull();
  }
});

test("a manifest that didn't load isn't asked for again", async () => {
  // A 503 is read as an empty manifest. An empty Map is still truthy, so the later call returns
  // before it fetches.
  await art.loadMascotManifest(vi.fn(async () => new Response(null, { status: 503 })));
  const later = manifest({ streak_7: entry });
  await art.loadMascotManifest(later);
  expect(later).not.toHaveBeenCalled();
  expect(art.mascotLayerSources("streak_7")).toBeNull();
});
