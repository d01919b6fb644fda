import { useNews } from "../../../core/news";
import { useAnswer } from "../../../core/session/use-answer";

/**
 * Makes a hook that asks whenever its block appears and with all news, and meanwhile gives the last answer for the same
 * token. That one also stays when asking fails.
 */
export function rememberedAnswer<Data>(load: (token: string) => Promise<Data>) {
  let last: { token: string; data: Data } | undefined;

  // biome-ignore lint/correctness/noComponentHookFactories: made once, at module level
  return function useRememberedAnswer(token: string) {
    const [answer, retry] = useAnswer(
      token,
      "",
      async (sameSession) => {
        const data = sameSession(await load(token));
        last = { token, data };
        return data;
      },
      useNews(),
    );
    const known = last?.token === token ? last.data : null;
    const data = answer.stage === "ready" ? answer.data : known;
    return { data, failed: data === null && answer.stage === "failed", retry };
  };
}
