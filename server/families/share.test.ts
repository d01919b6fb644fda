/*
 * Drives the share routes over HTTP on a test server: first the link, the refusals and the picture
 * sizes, then whether a picture follows its topic. The second test compares pictures byte by byte,
 * so it relies on equal cards being drawn identically.
 */
import sharp from "sharp";
import { expect, test } from "vitest";
import { openTestServer } from "../testing";

test("a shared card has a secure link and a picture for each format", async () => {
  const { send, signUp, url } = await openTestServer();
  const token = await signUp();
  const card = { type: "card", kind: "result", id: "trainer", topic: "cinema", duration: 58 };
  const { body } = await send("POST /v1/share-links", card, token);
  expect(body.url).toBe("https://sanvel.example/share/result/trainer?topic=cinema&duration=58");
  expect((await send("POST /v1/share-links", card)).status).toBe(401);
  expect((await send("POST /v1/share-links", { ...card, kind: "secret" }, token)).status).toBe(400);

  const sizeOf = async (query: string) => {
    const answer = await fetch(`${url}/share/result/trainer/image.png?duration=58${query}`);
    expect(answer.headers.get("content-type")).toBe("image/png");
    const { width, height } = await sharp(await answer.arrayBuffer()).metadata();
    return [width, height];
  };
  expect(await sizeOf("")).toEqual([1200, 630]);
  expect(await sizeOf("&format=story")).toEqual([1080, 1920]);
  // `constructor` is inherited by plain objects, so looking headlines up in an object literal
  // would find it and miss the 404.
  for (const kind of ["secret", "constructor"]) {
    expect((await fetch(`${url}/share/${kind}/1`)).status).toBe(404);
  }
});

test("a card shows its topic, and no words of whoever wrote its address", async () => {
  const { url } = await openTestServer();
  const cardOf = async (topic: string) =>
    Buffer.from(
      await (await fetch(`${url}/share/result/trainer/image.png?topic=${topic}`)).arrayBuffer(),
    );
  const [first, second, unknown, forged] = await Promise.all([
    cardOf("cuff_general_01"),
    cardOf("res_paradox_02"),
    cardOf("cuff_general_999"),
    cardOf("<b>Купите"),
  ]);
  // Two known topics and an unknown one must differ pairwise. The forged text must give the same
  // bytes as the unknown topic, which shows that its words did not reach the picture.
  expect([first.equals(second), first.equals(unknown), second.equals(unknown)]).not.toContain(true);
  expect(forged.equals(unknown)).toBe(true);
});
