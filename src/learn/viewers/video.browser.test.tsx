/*
 * Runs VideoTrack and VideoPlayback against a video element whose state the test sets by hand,
 * with a fake network that records the calls. `openTrack` covers finding and saving a place,
 * `openPlayback` the status and the refresh, and one test joins both, as a player does. Timers are
 * faked only after a track has opened, because `openTrack` waits in real time.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { fakeNetwork, type SentCall } from "../../core/api/testing";
import { signIn } from "../../core/util/testing";
import { VideoPlayback, type VideoPlayerStatus } from "./video-playback";
import { formatVideoClock } from "./video-position";
import { VideoTrack } from "./video-track";

/** A film that plays as the test says. */
function fakeFilm(fields: Partial<HTMLVideoElement> = {}) {
  // A real element, so that events and attributes work, with its playback fields shadowed by own
  // properties. `state` and the film share the same values: a seek by the code shows in `state`.
  const film = document.createElement("video");
  const state = { readyState: 4, currentTime: 0, duration: 600, paused: true, ...fields };
  for (const name of Object.keys(state) as (keyof typeof state)[]) {
    Object.defineProperty(film, name, {
      get: () => state[name],
      set: (value) => Object.assign(state, { [name]: value }),
    });
  }
  film.load = vi.fn();
  const tell = (event: string, change: Partial<typeof state> = {}) => {
    // The change comes before the event, as listeners read the element while they handle it.
    Object.assign(state, change);
    film.dispatchEvent(new Event(event));
  };
  return { film, state, tell };
}

let people = 0;
beforeEach(() => {
  // A new account for each test: `leftAt` lives as long as the module and would otherwise answer
  // with the place of an earlier test.
  people += 1;
});
afterEach(() => vi.useRealTimers());

const bodies = (calls: SentCall[]) =>
  calls.flatMap(({ method, body }) => (method === "POST" ? [body] : []));

async function openTrack(film: HTMLVideoElement, answer: object) {
  const token = signIn(`viewer ${people}`);
  const calls = fakeNetwork(({ method }) => Response.json(method === "GET" ? answer : {}));
  const onResumed = vi.fn();
  const open = () =>
    new VideoTrack({
      ...{ target: { kind: "material", id: "film" }, token: () => token },
      ...{ video: () => film, onResumed },
    });
  const track = open();
  await vi.waitFor(() => expect(calls).toHaveLength(1));
  // The request has been sent by now, but its answer still has to be parsed and applied. The pause
  // also gives a wrong jump time to happen in the cases that expect none.
  await new Promise((resolve) => setTimeout(resolve, 50));
  return { track, calls, onResumed, open };
}

// A place must be above 5 and below 590 here, so 4 and 591 are dropped. The last two answers fail
// the strict schema, by a key too many and a key too few, and count as no answer.
test.each([
  ["a place in the middle", { positionSec: 125, durationSec: 600 }, 125],
  ["the first seconds", { positionSec: 4, durationSec: 600 }, 0],
  ["the last seconds", { positionSec: 591, durationSec: 600 }, 0],
  ["an answer with more in it", { positionSec: 125, durationSec: 600, at: 1 }, 0],
  ["half an answer", { positionSec: 125 }, 0],
])("%s is gone on from, or not", async (_, answer, second) => {
  const { film } = fakeFilm();
  const { onResumed } = await openTrack(film, answer);
  expect(film.currentTime).toBe(second);
  expect(onResumed.mock.calls).toEqual(second ? [[second]] : []);
});

test("the place is kept every 15 seconds, once for each second, and forgotten at the end", async () => {
  const { film, state } = fakeFilm();
  const { track, calls, open } = await openTrack(film, { positionSec: null, durationSec: null });
  vi.useFakeTimers();
  track.played();
  state.paused = false;
  // `played` starts the clock at 0, so the ticks at 15 and 30 seconds save. The pause then saves
  // 33.7, and the second pause falls into the same whole second and sends nothing.
  for (let second = 1; second <= 33; second += 1) {
    await vi.advanceTimersByTimeAsync(1000);
    state.currentTime = second + 0.7;
    track.tick(film);
  }
  track.save("pause");
  track.save("pause");
  await vi.advanceTimersByTimeAsync(100);
  expect(bodies(calls)).toMatchObject([
    ...[{ positionSec: 15.7 }, { positionSec: 30.7 }, { positionSec: 33.7, durationSec: 600 }],
  ]);

  // 570 is exactly 95% of 600 and already counts as the end, so the "ended" save that follows is a
  // duplicate: three calls before, four now.
  state.currentTime = 570;
  track.save("tick");
  track.save("ended");
  await vi.advanceTimersByTimeAsync(100);
  expect(bodies(calls)).toHaveLength(4);
  state.currentTime = 0;
  const asked = calls.length;
  // The end was remembered as an undefined place, so the new track finds its key in memory and
  // doesn't ask the server.
  open();
  await vi.advanceTimersByTimeAsync(100);
  expect([film.currentTime, calls.length]).toEqual([0, asked]);
});

function openPlayback(refresh?: () => unknown, onTime?: () => void) {
  const seen: VideoPlayerStatus[] = [];
  const playback = new VideoPlayback({
    onStatus: (status) => seen.push(status),
    onSourceExpired: () => refresh,
    onEvent: ({ type }) => type === "timeupdate" && onTime?.(),
  });
  return { playback, seen };
}

test("a film that hangs gets one fresh address by itself, and goes on from its place", async () => {
  vi.useFakeTimers();
  const refresh = vi.fn();
  const { playback, seen } = openPlayback(refresh);
  const { film, state, tell } = fakeFilm();
  film.setAttribute("src", "/film.mp4");
  playback.attach(film, "/film.mp4");
  playback.setRate(1.5);
  tell("play", { paused: false });
  tell("timeupdate", { currentTime: 40 });
  tell("waiting", { readyState: 2 });

  // The watchdog reports the error, and the refresh it sets off goes back to loading at once.
  await vi.advanceTimersByTimeAsync(30_000);
  expect(refresh).toHaveBeenCalledOnce();
  expect(film.load).toHaveBeenCalledOnce();
  expect(seen).toEqual(["loading", "error", "loading"]);
  // What a browser does to an element on loading: back to the beginning and to the normal rate.
  state.currentTime = 0;
  film.playbackRate = 1;
  tell("loadedmetadata", { readyState: 1 });
  expect([film.currentTime, film.playbackRate]).toEqual([40, 1.5]);

  // It worked, but less than a minute ago.
  tell("error");
  expect(refresh).toHaveBeenCalledOnce();
  expect(seen.at(-1)).toBe("error");
});

test("a film keeps its place when its connection is lost, and while it is loaded anew", async () => {
  const { film, state, tell } = fakeFilm();
  film.setAttribute("src", "/film.mp4");
  const { track, calls } = await openTrack(film, { positionSec: null, durationSec: null });
  const onTime = vi.fn(() => track.tick(film));
  const { playback } = openPlayback(() => {}, onTime);
  playback.attach(film, "/film.mp4");
  track.played();
  tell("play", { paused: false });
  tell("timeupdate", { currentTime: 40 });

  // Twice, because a place lost in the first reload would only show in the second. Both events are
  // dropped, one for `readyState` 0, the other because the paused film still has to be restored.
  for (let attempt = 0; attempt < 2; attempt += 1) {
    await playback.refresh();
    tell("timeupdate", { readyState: 0, currentTime: 0, paused: true });
    tell("timeupdate", { readyState: 1 });
  }
  expect(onTime).toHaveBeenCalledOnce();
  // An unloaded film gives the track no new sample, so `leave` saves the 40 it saw last.
  Object.assign(state, { readyState: 0 });
  track.tick(film);
  track.leave();
  await vi.waitFor(() => expect(bodies(calls)).toMatchObject([{ positionSec: 40 }]));

  tell("loadedmetadata", { readyState: 1 });
  expect(film.currentTime).toBe(40);
});

test("a film's clock has two digits for each part, and hours only when there are some", () => {
  // 3725 seconds are one hour, 2 minutes and 5 seconds; a duration that isn't known yet reads as
  // zero.
  expect([12, 125, 3725, Number.NaN].map(formatVideoClock)).toEqual([
    ...["00:12", "02:05", "1:02:05", "00:00"],
  ]);
});
