import type { ComponentProps } from "react";
import { FailureText } from "./FailureText";
import "../patterns/Field.css";

interface ErrorLineProps extends Pick<ComponentProps<"p">, "id" | "ref"> {
  text: string | null | undefined | false;
}

/** What went wrong, in one line below a field or a form. Nothing without a text. */
export const ErrorLine = ({ text, ...line }: ErrorLineProps) =>
  text && (
    <p {...line} className="sv-error" role="alert">
      <FailureText text={text} />
    </p>
  );
