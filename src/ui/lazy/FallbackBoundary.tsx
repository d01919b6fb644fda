import { Component, type ReactNode } from "react";

/** Shows something plainer where late code doesn't come, or fails while it is drawn. */
export class FallbackBoundary extends Component<{ fallback: ReactNode; children: ReactNode }> {
  override state = { hasFailed: false };
  static getDerivedStateFromError = () => ({ hasFailed: true });
  override render = () => (this.state.hasFailed ? this.props.fallback : this.props.children);
}
