import { EmptyState } from "../kit/EmptyState";

/** In place of a screen whose code didn't come. */
export function LoadErrorScreen({ title, onRetry }: { title: string; onRetry: () => void }) {
  return (
    <section className="sv-screen" role="alert">
      <EmptyState
        icon="restart"
        title={title}
        description="Проверьте интернет и попробуйте ещё раз."
        action={{ label: "Повторить", size: "md", onClick: onRetry }}
      />
    </section>
  );
}
