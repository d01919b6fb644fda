import type { ReactNode } from "react";

interface SectionErrorBoundaryProps {
  eyebrow?: string;
  title?: string;
  description?: string;
  onRetry: () => void;
  onReport: () => void;
  children: ReactNode;
}

/** The ground floor: errors go on to the boundary around the app. */
export const SectionErrorBoundary = ({ children }: SectionErrorBoundaryProps) => children;
