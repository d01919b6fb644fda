import { Component, type ReactNode } from "react";

interface FallbackBoundaryProps {
  fallback: ReactNode;
  onError?: () => void;
  children: ReactNode;
}

/** Shows the fallback once the children have failed to load or draw. A new `key` lets them try again. */
export class FallbackBoundary extends Component<FallbackBoundaryProps> {
  override state = { hasFailed: false };
  static getDerivedStateFromError = () => ({ hasFailed: true });
  override componentDidCatch = () => this.props.onError?.();
  override render = () => (this.state.hasFailed ? this.props.fallback : this.props.children);
}
