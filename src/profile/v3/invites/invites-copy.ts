/*
 * Holds the texts of the invite feature and the functions that choose among them by progress. The
 * row subtitle and the hint both depend on the summary, while the rules depend only on where the
 * app runs. Several texts spell out the goal in words, so a change of FRIENDS_FOR_BADGE alone
 * would leave them out of step.
 */
import { FRIENDS_FOR_BADGE, type InvitesSummary } from "../../../api/schemas/invites";

/* Three friends, two days and three cards are written out here. */

export const INVITES_COPY = {
  rowTitle: "Пригласить друзей",
  sectionTitle: "Друзья",
  cardTitle: "3 друга — знак «Трое друзей»",
  button: "Пригласить друга",
  rules: "Как засчитываем",
  rulesOk: "Понятно",
  shareText: "Занимаюсь речью в Sanvel — по паре минут в день. Попробуй «Дикцию» со мной.",
  loadFailed: "Не удалось загрузить. Попробуйте ещё раз.",
  retry: "Повторить",
  slot: { empty: "Ждём", came: "Пришёл", day1: "День 1 из 2", counted: "Засчитан" },
  rewardTitle: "Знак «Трое друзей» ваш",
  rewardBody: "Трое друзей позанимались «Дикцией».",
  rewardHint: "Знак уже ваш.",
};

export const invitesRules = (inShell: boolean) => [
  inShell
    ? "Друг открывает вашу ссылку в Telegram и входит в Sanvel впервые."
    : "Друг открывает Sanvel по вашей ссылке впервые.",
  inShell
    ? "Занимается «Дикцией» в два разных дня — хотя бы по три карточки, можно одну и ту же."
    : "Занимается «Дикцией» в два разных дня — хотя бы по три карточки.",
  "Когда засчитаны трое, знак «Трое друзей» ваш.",
];

export function invitesRowSubtitle(summary: InvitesSummary | null): string {
  if (summary?.reward) return INVITES_COPY.rewardTitle;
  // A missing summary and a count of 0 both give the general line. With a goal of 3, a count of 2
  // gives "2 из 3 · знак".
  return summary?.counted
    ? `${summary.counted} из ${FRIENDS_FOR_BADGE} · знак`
    : "Знак за трёх друзей";
}

/**
 * The order of the checks matters: no friends, then friends still on their way, then a full set,
 * then places left to fill.
 */
export function invitesHint(friends: InvitesSummary["friends"]): string {
  if (friends.length === 0) return "Друг засчитан, когда позанимается «Дикцией» два дня.";
  const pending = friends.filter(({ state }) => state !== "counted");
  if (pending.length > 0) {
    const who = pending.length === 1 ? "друг позанимается" : "друзья позанимаются";
    // One friend at "came" is enough for "два дня", as that friend has both days ahead. So came
    // with day1 gives "друзья позанимаются" and "два дня", while counted with day1 gives "друг
    // позанимается" and "второй день".
    const when = pending.some(({ state }) => state === "came") ? "два дня" : "второй день";
    return `Засчитаем, когда ${who} «Дикцией» ${when}.`;
  }
  if (friends.length >= FRIENDS_FOR_BADGE) return "Все трое засчитаны. Знак скоро появится.";
  // Reached only when every friend is counted and the goal is not met, which with a goal of 3
  // leaves one or two friends.
  return friends.length === 1 ? "Пригласите ещё двоих." : "Пригласите ещё одного.";
}
