/*
 * Catches errors thrown while its children are drawn and puts a notice with a retry button in
 * their place. React first asks for the new state, which switches `render` to the notice, and then
 * hands over the error for the report. A retry clears that state and tells the owner, so the
 * children are mounted afresh.
 */
import { Component, type ReactNode } from "react";
import { Button } from "../../ui/kit/Button";
import { reportDrawingError } from "../report-drawing-error";
import "../../ui/patterns/StickyAction.css";

interface SectionErrorBoundaryProps {
  eyebrow?: string;
  title?: string;
  description?: string;
  /** For the report. */
  screen?: string;
  onRetry: () => void;
  /**
   * Without it the notice has no report button.
   */
  onReport?: () => void;
  children: ReactNode;
}

/** A section that breaks takes nothing else with it, and can be tried again. */
export class SectionErrorBoundary extends Component<SectionErrorBoundaryProps> {
  override state = { hasFailed: false };

  /**
   * Gives state only; the report waits for `componentDidCatch`, since this one runs during drawing
   * and must have no side effects.
   */
  static getDerivedStateFromError = () => ({ hasFailed: true });

  override componentDidCatch(error: unknown) {
    reportDrawingError(error, "section_error_boundary", this.props.screen ?? "knowledge");
  }

  /**
   * An arrow field, so that `this` holds when the button calls it. Children that throw again
   * simply bring the notice back.
   */
  private retry = () => {
    this.setState({ hasFailed: false });
    this.props.onRetry();
  };

  override render() {
    const {
      eyebrow = "Материалы",
      title = "Раздел временно недоступен",
      description = "Попробуйте обновить экран — контент подгрузится снова.",
      onReport,
      children,
    } = this.props;
    if (!this.state.hasFailed) return children;
    return (
      <section className="sv-screen" role="alert">
        <p className="sv-eyebrow">{eyebrow}</p>
        <h1 className="sv-title">{title}</h1>
        <p className="sv-lead">{description}</p>
        <div className="sv-sticky-action">
          <Button full size="lg" onClick={this.retry}>
            Повторить
          </Button>
          {onReport && (
            <Button full variant="secondary" onClick={onReport}>
              Сообщить об ошибке
            </Button>
          )}
        </div>
      </section>
    );
  }
}
