import { auth } from "./families/auth";
import { bootstrap } from "./families/bootstrap";
import { dailyPractice } from "./families/daily-practice";
import { health } from "./families/health";
import { onboarding } from "./families/onboarding";
import { progress } from "./families/progress";
import { quotas } from "./families/quotas";
import { rewards } from "./families/rewards";
import { telemetry } from "./families/telemetry";
import { visits } from "./families/visits";
import type { Family } from "./family";

/** Everything that the server answers. A new family is one file and one line here. */
export const families: Family[] = [
  auth,
  bootstrap,
  dailyPractice,
  health,
  onboarding,
  progress,
  quotas,
  rewards,
  telemetry,
  visits,
];
