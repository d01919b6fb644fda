/** Holds "1" once the hint about the phone's home screen was offered to the account. */
export const homeHintKey = (accountId: string) => `sanvel.first-run-v9.home-hint.v1:${accountId}`;

/** By the device's own calendar, not the day of practice. */
function localDateKey(time: number): string {
  const date = new Date(time);
  return `${date.getFullYear()}-${date.getMonth() + 1}-${date.getDate()}`;
}

/** The hint waits for a later day than that of the first run. */
export function isHomeHintDue(question: {
  finishedAt: number | null;
  now: number;
  alreadyOffered: boolean;
  status: string | null;
}): boolean {
  const { finishedAt, now, alreadyOffered, status } = question;
  if (alreadyOffered || finishedAt === null || status !== "missed") return false;
  return now > finishedAt && localDateKey(now) !== localDateKey(finishedAt);
}
