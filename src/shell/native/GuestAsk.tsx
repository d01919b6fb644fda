import { EmptyState, type EmptyStateProps } from "../../ui/kit/EmptyState";
import { currentGuestSignIn } from "../guest/guest-sign-in";
import { GUEST_ASK_COPY } from "./sign-in-copy";

/** In place of what the server gives to accounts only: a guest would read there that it didn't load. */
export const GuestAsk = ({ art = "history" }: Pick<EmptyStateProps, "art">) => (
  <EmptyState
    art={art}
    title={GUEST_ASK_COPY.title}
    action={{ label: "Войти", size: "lg", onClick: () => currentGuestSignIn()?.askSignIn() }}
  />
);
