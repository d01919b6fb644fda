/*
 * Puts one large button straight into the body, outside the tree of the result that it covers. It
 * keeps no time of its own: `kind` and `leaving` only choose classes and the title, and the caller
 * decides when to stop drawing it. Assistive technology and the Tab key pass it by.
 */
import type { CSSProperties } from "react";
import { createPortal } from "react-dom";
import { resolveArtFallback } from "../../ui/art-fallback";
import { classNames } from "../../ui/class-names";
import { ANALYSIS_READY_ART } from "./art";
import type { MomentKind } from "./reveal";
import "./AnalysisReadyVeil.css";

interface AnalysisReadyVeilProps {
  kind: MomentKind;
  /** The result comes into sight. */
  leaving: boolean;
  onSkip: () => void;
}

/**
 * Each name is both a key of the art and the end of a class, so the three must agree. They enter
 * the page in this order.
 */
const LAYERS = ["glow", "base", "lit"] as const;

/** Covers the page while the bulb lights up. A press anywhere goes on to the result. */
export const AnalysisReadyVeil = ({ kind, leaving, onSkip }: AnalysisReadyVeilProps) =>
  createPortal(
    <button
      type="button"
      className={classNames("sv-ready-veil", `is-${kind}`, leaving && "is-leaving")}
      data-moment="analysis_ready"
      aria-hidden="true"
      tabIndex={-1}
      onClick={onSkip}
    >
      <span
        className="sv-ready-veil__bulb"
        style={{ "--glow-origin": ANALYSIS_READY_ART.glowOrigin } as CSSProperties}
      >
        {LAYERS.map((layer) => (
          <img
            key={layer}
            className={`is-${layer}`}
            src={resolveArtFallback(ANALYSIS_READY_ART[layer])}
            alt=""
            draggable={false}
          />
        ))}
      </span>
      {kind === "full" && <b className="sv-ready-veil__title">Разбор готов</b>}
    </button>,
    document.body,
  );
