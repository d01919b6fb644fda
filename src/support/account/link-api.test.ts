/*
 * Takes two accounts of one test server through linking: the second account makes a code, and the
 * signed-in one claims it with claimLink. The tests follow an empty claimer that is retired, a
 * clash settled by naming the account to keep, and codes that are refused. The order of calls
 * matters, since a successful claim uses the code up and refused tries lead to a limit.
 */
import { expect, test } from "vitest";
import { analyseMinute, signInToTestServer } from "../../api/testing";
import { claimLink, createLinkCode, LinkChoiceRequiredError } from "./link-api";

async function twoAccounts() {
  const server = await signInToTestServer();
  const other = (await server.send("POST /local/accounts", {})).body;
  const asOther = (call: string, body?: unknown) => server.send(call, body, other.accessToken);
  const { code } = (await asOther("POST /v1/me/link-code")).body;
  return { server, other, asOther, code: String(code) };
}

test("an empty account gives way to the other, and the code works once", async () => {
  const { server, other, code } = await twoAccounts();
  // Typed in lower case, the code has to be accepted all the same.
  expect(await claimLink(server.token, code.toLowerCase())).toEqual({
    primaryUserId: other.accountId,
    claimerRetired: true,
  });
  // The token of the retired account stops working at once.
  expect((await server.send("GET /v1/me/stats", undefined, server.token)).status).toBe(401);

  const third = (await server.send("POST /local/accounts", {})).body;
  // A fresh account claims here, so the refusal comes from the used code and not from a retired
  // token.
  const again = await server.send("POST /v1/me/link-claim", { code }, third.accessToken);
  expect(again.status).toBe(400);
});

test("with work in both accounts the person chooses, and only between the two", async () => {
  const { server, other, asOther, code } = await twoAccounts();
  await analyseMinute(server);
  // Only `sent` is swapped, so this analysis lands in the other account.
  await analyseMinute({ ...server, sent: async (call, body) => (await asOther(call, body)).body });

  const conflict = await claimLink(server.token, code).catch((error) => error);
  expect(conflict).toBeInstanceOf(LinkChoiceRequiredError);
  expect(conflict.mine.reasons).toContain("1 разбор");
  expect(conflict.theirs.userId).toBe(other.accountId);

  // A refused choice leaves the code usable: the next claim succeeds with it.
  await expect(claimLink(server.token, code, "a stranger")).rejects.toMatchObject({ status: 400 });
  expect(await claimLink(server.token, code, server.accountId)).toEqual({
    primaryUserId: server.accountId,
    claimerRetired: false,
  });
});

test("one's own code, an expired one and guessing are refused", async () => {
  const { server, code } = await twoAccounts();
  const refusal = (typed: string) => claimLink(server.token, typed).catch((error) => error.code);
  expect(await refusal((await createLinkCode(server.token)).code)).toBe("SAME_ACCOUNT");

  // 10 * 60 * 1000 is 600,000 ms, by which time the code has run out.
  await server.send("POST /local/clock", { advanceMs: 10 * 60 * 1000 });
  for (let tries = 0; tries < 5; tries += 1) expect(await refusal(code)).toBe("CODE_INVALID");
  expect(await refusal(code)).toBe("RATE_LIMITED");
});
