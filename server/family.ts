import type { Api } from "./answers";
import type { Service } from "./service";
import type { Account } from "./state";

interface FamilyPlan<Own extends object, Shared extends object, Content extends object> {
  /** Also its name in `PUT /local/content/{name}`. */
  name: string;
  /** What the family keeps about each account, as it is at first. Plain JSON values only. */
  account?: () => Own;
  /** What it keeps for everybody together. */
  shared?: () => Shared;
  /** What it serves and never changes by itself. */
  content?: Content;
  routes(app: Api, service: Service): void;
}

export interface Family<
  Own extends object = object,
  Shared extends object = object,
  Content extends object = object,
> {
  name: string;
  hasContent: boolean;
  routes(app: Api, service: Service): void;
  /** The family's record of an account, to read and to change in place. */
  of(account: Account): Own;
  shared(service: Service): Shared;
  content(service: Service): Content;
}

/** Records that this run has completed already. */
const complete = new WeakSet<object>();

/** Finds a record. One kept by an older version of the family gets the fields it lacks. */
function recordIn<T extends object>(
  records: Record<string, object>,
  name: string,
  initial: () => T,
): T {
  const kept = records[name];
  if (kept && complete.has(kept)) return kept as T;
  const record = { ...initial(), ...kept };
  complete.add(record);
  records[name] = record;
  return record;
}

/** One subject of the server: its calls, what it keeps and what it serves. See README.md. */
export function defineFamily<
  Own extends object = object,
  Shared extends object = object,
  Content extends object = object,
>(plan: FamilyPlan<Own, Shared, Content>): Family<Own, Shared, Content> {
  const { name, routes } = plan;
  const empty = () => ({});
  return {
    name,
    routes,
    hasContent: plan.content !== undefined,
    of: (account) => recordIn(account.families, name, plan.account ?? (empty as () => Own)),
    shared: (service) =>
      recordIn(service.state.shared, name, plan.shared ?? (empty as () => Shared)),
    content: (service) => service.content(name, plan.content ?? ({} as Content)),
  };
}
