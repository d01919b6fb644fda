import { auth } from "./families/auth";
import { bootstrap } from "./families/bootstrap";
import { health } from "./families/health";
import { quotas } from "./families/quotas";
import { telemetry } from "./families/telemetry";
import type { Family } from "./family";

/** Everything that the server answers. A new family is one file and one line here. */
export const families: Family[] = [auth, bootstrap, health, quotas, telemetry];
