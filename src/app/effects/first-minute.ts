import { useEffect } from "react";
import { getFirstMinuteEligibility } from "../../api/practice/practice";
import { useField } from "../root/fields";
import { useRoot } from "../root/root";
import { useMemberToken } from "./use-member-token";

/** Asks ahead whether somebody new may have their first minute, so that they go there without a wait. */
export function useFirstMinuteAhead(): void {
  const root = useRoot();
  const token = useMemberToken();
  const { first_minute_ai: isOn } = useField(root.data, "flags");
  const isOnboarded = useField(root.person, "isOnboarded");

  useEffect(() => {
    if (!isOn || !token || isOnboarded || root.upkeep.firstMinute?.token === token) return;
    const eligibility = getFirstMinuteEligibility(token);
    eligibility.catch(() => {});
    root.upkeep.firstMinute = { token, eligibility };
  }, [root, isOn, token, isOnboarded]);
}
