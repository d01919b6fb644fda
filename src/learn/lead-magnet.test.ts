/*
 * Runs the retrying search against a mocked API call and a mocked wait, so its pauses take no time
 * and can be counted.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { resolveLeadMagnet } from "../api/late";
import { ApiRequestError } from "../core/api/errors";
import { waitUntil } from "../core/api/wall-clock";
import { resolveLeadMagnetWithRetry } from "./lead-magnet";

vi.mock("../api/late", () => ({ resolveLeadMagnet: vi.fn() }));
vi.mock("../core/api/wall-clock", () => ({ waitUntil: vi.fn() }));

const asked = vi.mocked(resolveLeadMagnet);
const material = { title: "Голос", description: "", contentUnitId: "7", kind: "book" };
const missing = { ...material, contentUnitId: "" };
const gone = new ApiRequestError(404, "gone");
const broken = new ApiRequestError(500, "broken");

beforeEach(() => {
  asked.mockReset();
  vi.mocked(waitUntil).mockReset();
});

test("a material that comes late is found", async () => {
  // One answer for each of the three default tries: the first 404 is forgiven, an answer with an
  // empty contentUnitId counts as not found, and the third is returned. Three tries have two
  // pauses between them.
  asked.mockRejectedValueOnce(gone).mockResolvedValueOnce(missing).mockResolvedValueOnce(material);
  expect(await resolveLeadMagnetWithRetry("anna", "1")).toBe(material);
  expect(waitUntil).toHaveBeenCalledTimes(2);
});

test("one that stays away is given up", async () => {
  asked.mockResolvedValue(missing);
  expect(await resolveLeadMagnetWithRetry("anna", "1")).toBeNull();
  expect(asked).toHaveBeenCalledTimes(3);

  // A 404 is tolerated on the first try and ends the loop on the second, hence two calls and not
  // three.
  asked.mockReset().mockRejectedValue(gone);
  await expect(resolveLeadMagnetWithRetry("anna", "1")).rejects.toBe(gone);
  expect(asked).toHaveBeenCalledTimes(2);

  // The first failure is remembered, so two empty answers after it end in that error and not in
  // null.
  asked.mockReset().mockRejectedValueOnce(broken).mockResolvedValue(missing);
  await expect(resolveLeadMagnetWithRetry("anna", "1")).rejects.toBe(broken);
});
