import { getHomeLayout, peekHomeLayout, peekPersistedHomeLayout } from "../../../api/home/home";
import { startNowWidgetConfig } from "../../../api/trainers/start-now";
import { useNews } from "../../../core/news";
import { useAnswer } from "../../../core/session/use-answer";

/** How the server names the trainers: at once if the home screen knows it, and anew with each visit. */
export function useStartNowConfig(accessToken: string | null) {
  const [answer] = useAnswer(
    accessToken ?? "",
    "start-now",
    async () => (accessToken ? startNowWidgetConfig(await getHomeLayout(accessToken)) : undefined),
    useNews(),
  );
  if (!accessToken) return { config: undefined, loading: false };
  if (answer.stage !== "loading") {
    return { config: answer.stage === "ready" ? answer.data : undefined, loading: false };
  }
  const known =
    startNowWidgetConfig(peekHomeLayout(accessToken)) ??
    startNowWidgetConfig(peekPersistedHomeLayout(accessToken));
  return { config: known, loading: !known };
}
