import type { ReactNode } from "react";
import { Button } from "../../ui/kit/Button";
import { EmptyState } from "../../ui/kit/EmptyState";

/** A room of the house that nobody has furnished yet: it says which one it is, and lets people out. */
export function Room({ title, children }: { title: string; children?: ReactNode }) {
  return (
    <section className="sv-screen">
      <h1 className="sv-title">{title}</h1>
      <EmptyState compact title="Здесь скоро начнётся практика" />
      {children}
    </section>
  );
}

/** The ways on, each with its words. */
export function Ways({ ways }: { ways: Record<string, (() => void) | undefined | false> }) {
  return Object.entries(ways).map(
    ([label, go]) =>
      go && (
        <Button key={label} full variant="secondary" onClick={() => go()}>
          {label}
        </Button>
      ),
  );
}
