import { Component, type ReactNode, Suspense } from "react";
import { lazyLevelChallengesExport, useLevelChallengesEnabled } from "./challenge";

const ChallengeResultHost = lazyLevelChallengesExport("ChallengeResultHost");

/** Where the verdict on a level challenge appears, whatever screen is open by then. */
export function ChallengeResultMount({ token }: { token: string | null | undefined }) {
  if (!useLevelChallengesEnabled() || !token) return null;
  return (
    <ChallengeResultBoundary>
      <Suspense>
        <ChallengeResultHost token={token} />
      </Suspense>
    </ChallengeResultBoundary>
  );
}

/** A challenge is an extra: when it fails, it goes, and the page stays. */
export class ChallengeResultBoundary extends Component<{ children: ReactNode }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError = () => ({ hasFailed: true });

  override render() {
    return this.state.hasFailed ? null : this.props.children;
  }
}
