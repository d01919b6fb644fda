import * as v from "valibot";
import { expect, test, vi } from "vitest";
import { render } from "vitest-browser-react";
import { fakeNetwork } from "../../core/api/testing";
import { pause } from "../../core/util/pause";
import { signIn } from "../../core/util/testing";
import { createHeldTake } from "../framework/round/held-take";
import { RetellScreen } from "./RetellScreen";

const TEXT = {
  id: "8a1b7a5e-00aa-4000-8000-000000000001",
  level: 1,
  title: "Репей",
  body: "Инженер пришёл с прогулки в репьях и рассмотрел их под микроскопом.",
  facts: ["Пришёл в репьях", "Рассмотрел их", "Придумал застёжку"],
};

test("a kept retelling that is thrown away with the change of experience is never sent", async () => {
  const accessToken = signIn("anna");
  const take = { audioBase64: "AAAA", format: "webm", seconds: 20 } as const;
  const id = "8a1b7a5e-00aa-4000-8000-000000000002";
  createHeldTake("retell", v.unknown()).keep({ id, ...take, task: { text: TEXT } });
  const calls = fakeNetwork(({ url }) => (url.includes("/analyze") ? 500 : 404));
  const sent = () => calls.filter(({ url }) => url.includes("/analyze")).length;

  const screen = await render(<RetellScreen accessToken={accessToken} onBack={vi.fn()} />);
  const button = (name: string | RegExp) => screen.getByRole("button", { name });
  await button(/^Игра/).click();
  await expect.element(button("Повторить отправку")).toBeVisible();
  const before = sent();
  await button(/сменить режим/).click();
  await button("Удалить").click();
  await button(/^Практика/).click();
  await pause(300);
  expect(sent()).toBe(before);
});
