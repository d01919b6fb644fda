/*
 * Fetches media from a test server as a signed-up user would. The tests compare the addresses
 * named in content with the planned media, look at the first bytes of one file of each kind, and
 * check who may have a document and what a request for a part brings back.
 */
import { expect, test } from "vitest";
import courses from "../content/courses.json" with { type: "json" };
import cards from "../content/diction-cards.json" with { type: "json" };
import materials from "../content/materials.json" with { type: "json" };
import { openTestServer } from "../testing";

/**
 * Each call asks for a test server and signs up. `load` spreads the caller's headers after the
 * token, so a test can replace the authorization.
 */
async function openMedia() {
  const { url, send, signUp } = await openTestServer();
  const token = await signUp();
  const list = async (call: string) => (await send(`GET ${call}`, undefined, token)).body.items;
  const load = async (address: string, headers: Record<string, string> = {}) => {
    const answer = await fetch(new URL(address, url), {
      headers: { authorization: `Bearer ${token}`, ...headers },
    });
    return { answer, bytes: Buffer.from(await answer.arrayBuffer()) };
  };
  return { list, load };
}

test("there is a film, a sound or a picture wherever content names one", async () => {
  const { load } = await openMedia();
  const contents = [courses, materials, cards];
  const planned = contents.flatMap(({ media }) => media.map(({ url }) => url));
  const items = JSON.stringify(contents.map(({ items }) => items));
  const named = items.match(/\/media\/[\w/.-]+/g) ?? [];
  // Planned media may hold more than content names, but not less.
  expect(planned).toEqual(expect.arrayContaining(named));

  // The dots skip the four bytes of a length, and the `s` flag lets them match a line break too.
  const kinds = { mp4: /^....ftyp/s, wav: /^RIFF....WAVE/s, webp: /^RIFF....WEBP/s, svg: /^<svg/ };
  for (const [kind, beginning] of Object.entries(kinds)) {
    const { bytes } = await load(planned.find((url) => url?.endsWith(kind)) ?? kind);
    expect(bytes.toString("latin1", 0, 12)).toMatch(beginning);
  }
});

test("documents are for those who are signed in, and for open lessons", async () => {
  const { list, load } = await openMedia();
  const [book] = (await list("/v1/knowledge/items")).filter(
    ({ hasPdf }: { hasPdf?: true }) => hasPdf,
  );
  const { answer, bytes } = await load(`/v1/knowledge/items/${book.id}/pdf?disposition=attachment`);
  expect(bytes.toString("latin1", 0, 5)).toBe("%PDF-");
  expect(answer.headers.get("content-disposition")).toContain(encodeURIComponent(book.title));
  const nobody = { authorization: "" };
  expect((await load(`/v1/knowledge/items/${book.id}/pdf`, nobody)).answer.status).toBe(401);
});

test("a player gets the part that it asks for", async () => {
  const { load } = await openMedia();
  const path = "/media/diction/sasha-i-sushka.wav";
  const whole = await load(path);
  const part = await load(path, { range: "bytes=44-99" });
  expect(part.answer.status).toBe(206);
  expect(part.answer.headers.get("content-range")).toBe(`bytes 44-99/${whole.bytes.length}`);
  // A range includes its last byte, while `subarray` stops before its end: 44-99 is 56 bytes,
  // hence the 100.
  expect(part.bytes).toEqual(whole.bytes.subarray(44, 100));
});
