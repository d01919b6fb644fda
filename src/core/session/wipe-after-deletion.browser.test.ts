/*
 * Signs one account in, fills both storages with keys of hers, of another account and of neither,
 * then wipes. What must remain is the other account's takes and speech library and a key that
 * merely looks similar.
 */
import { expect, test } from "vitest";
import { createWebHost } from "../host/web-host";
import { signIn } from "../util/testing";
import { currentSession } from "./scope";
import { accountSignInBlocked, accountSignInResumed } from "./sign-in";
import { wipeLocalDataAfterDeletion } from "./wipe-after-deletion";

test("a deleted account leaves nothing on the device, and others find what they alone have", () => {
  signIn("anna");
  const ofBoris = [
    "sanvel.offlineTakes.index.v1:boris",
    "sanvel.speech.library.v1:account:telegram:boris",
  ];
  for (const key of ofBoris) localStorage.setItem(key, "[]");
  localStorage.setItem("sanvel.offlineTakes.index.v1:anna", "[]");
  localStorage.setItem("sanvel.speech.library.v1:account:telegram:anna", "[]");
  // Bound to be wiped although it is Boris's, so his name in a key isn't enough to keep it.
  localStorage.setItem("sanvel.home.pinnedTrainers.v1:boris", "a mark");
  localStorage.setItem("sanvel.accessToken", "token");
  localStorage.setItem("sanvel_welcome_intro", "1");
  // Shares the first six letters but has no "." or "_" after them.
  localStorage.setItem("sanvelous", "of somebody else");
  sessionStorage.setItem("sanvel.support.draft", "Здравствуйте");

  wipeLocalDataAfterDeletion(createWebHost().storage);

  expect(currentSession()).toBeNull();
  expect(accountSignInBlocked()).toBe(true);
  const left = Object.keys(localStorage).filter((key) => key.startsWith("sanvel"));
  expect(left.sort()).toEqual([...ofBoris, "sanvelous"]);
  expect(sessionStorage.getItem("sanvel.support.draft")).toBeNull();
  localStorage.clear();
  // The block is module state and would outlast this test.
  accountSignInResumed();
});
