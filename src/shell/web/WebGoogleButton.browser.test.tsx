/*
 * Runs the button in a real browser against a fake Google identity and a fake challenge service.
 * Each draw leaves one record in `drawn`, made of the options from initialize and the width from
 * renderButton, and tests call the callback in such a record to act as Google. Challenges are
 * numbered, so a credential can be traced back to the draw it came from.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { WebAuthError } from "./auth";
import type { GoogleIdentity } from "./google";
import { WebGoogleButton } from "./WebGoogleButton";

type Options = Parameters<GoogleIdentity["initialize"]>[0];

beforeEach(() => {
  // Only the timeouts are faked, so the renewal and retry delays pass when a test advances them.
  // The returned function is run by Vitest after each test.
  vi.useFakeTimers({ toFake: ["setTimeout", "clearTimeout"] });
  return () => vi.useRealTimers();
});

async function openButton(width = 320) {
  const drawn: (Options & { width?: unknown })[] = [];
  const identity: GoogleIdentity = {
    initialize: (options) => void drawn.push(options),
    renderButton(host, { width: drawnWidth }) {
      // initialize comes before renderButton, so the last record belongs to the button being
      // drawn.
      Object.assign(drawn.at(-1) ?? {}, { width: drawnWidth });
      host.textContent = "Google";
    },
    cancel: vi.fn(),
  };
  let count = 0;
  const google = {
    load: async () => identity,
    challenge: vi.fn(async () => {
      // A challenge rejected by mockRejectedValueOnce never gets here and uses up no number.
      count += 1;
      return { challengeId: `id-${count}`, nonce: `nonce-${count}` };
    }),
    exchange: vi.fn(),
  };
  const onCredential = vi.fn();
  const button = (changes: { busy?: boolean; tries?: number } = {}) => (
    <div style={{ width }}>
      <WebGoogleButton
        clientId="site"
        busy={false}
        tries={0}
        google={google}
        onCredential={onCredential}
        {...changes}
      />
    </div>
  );
  return { drawn, google, onCredential, button };
}

test("Google's button takes the place of its likeness, and a new challenge every four minutes", async () => {
  const { drawn, button, onCredential } = await openButton();
  const screen = await render(button());
  await expect.element(screen.getByText("Google", { exact: true })).toBeVisible();
  await expect.element(screen.getByRole("button")).not.toBeInTheDocument();
  expect(drawn).toMatchObject([{ client_id: "site", nonce: "nonce-1", width: 320 }]);

  await vi.advanceTimersByTimeAsync(240_000);
  await vi.waitFor(() => expect(drawn.at(-1)?.nonce).toBe("nonce-2"));
  // The second draw answers with its own challenge, "id-2", even though the service is shared by
  // all draws.
  drawn[1]?.callback({ credential: "signed" });
  expect(onCredential).toHaveBeenCalledExactlyOnceWith("signed", "id-2");

  // Busy ends the current draw without asking for a challenge, so the next one is still number 3.
  await screen.rerender(button({ busy: true }));
  await expect.element(screen.getByRole("button", { name: "Входим…" })).toBeVisible();
  await screen.rerender(button({ tries: 1 }));
  await vi.waitFor(() => expect(drawn.at(-1)?.nonce).toBe("nonce-3"));
  await screen.unmount();
  // Unmounting has marked this draw as over, so its credential is dropped and the count stays at
  // one.
  drawn[2]?.callback({ credential: "late" });
  expect(onCredential).toHaveBeenCalledOnce();
});

// 150 is raised to the lower bound of 200, and 500 is cut to the upper bound of 400.
test.each([
  [150, 200],
  [500, 400],
])("in %i pixels it is %i wide", async (room, width) => {
  const { drawn, button } = await openButton(room);
  await render(button());
  await vi.waitFor(() => expect(drawn[0]?.width).toBe(width));
});

test("a server in trouble is asked again, and one without Google isn't", async () => {
  const { drawn, google, button } = await openButton();
  google.challenge.mockRejectedValueOnce(new WebAuthError(500));
  const screen = await render(button());
  const likeness = screen.getByRole("button", { name: "Войти через Google" });
  await expect.element(likeness).toHaveAttribute("aria-disabled", "true");
  await vi.waitFor(() => expect(google.challenge).toHaveBeenCalledOnce());
  await vi.advanceTimersByTimeAsync(15_000);
  await vi.waitFor(() => expect(drawn).toHaveLength(1));

  // With a 404 no retry is planned: the component renders nothing, not even the likeness.
  google.challenge.mockRejectedValueOnce(new WebAuthError(404));
  await screen.rerender(button({ tries: 1 }));
  await expect.element(likeness).not.toBeInTheDocument();
});
