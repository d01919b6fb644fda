import { createContext, use } from "react";
import type { WebGoogleService } from "../google";
import type { SignInFlow, SignInState } from "../sign-in-flow";

/** What every view works with: how far the sign-in has come, and what can be done now. */
export interface SignIn extends SignInState {
  flow: SignInFlow;
  telegramSignIn: boolean;
  emailSignIn: boolean;
  googleClientId: string | null;
  google: WebGoogleService;
  /** Leads out of the page. */
  open: (url: string) => void;
  now: () => number;
}

export const SignInContext = createContext<SignIn | null>(null);

export function useSignIn(): SignIn {
  const signIn = use(SignInContext);
  if (!signIn) throw new Error("A view of the sign-in stands outside of it");
  return signIn;
}
