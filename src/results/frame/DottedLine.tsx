import { Fragment } from "react";

/** Facts between dots: a line may break between two of them, not inside one. */
export const DottedLine = ({ text }: { text: string }) =>
  text.split(" · ").map((fact, index) => (
    <Fragment key={fact}>
      {index > 0 && " · "}
      <span className="sv-keep">{fact}</span>
    </Fragment>
  ));
