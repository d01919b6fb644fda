import type { CSSProperties, ReactNode } from "react";

/** For one drawing of a result: each block that has something to show gets its turn in the entrance. */
export function createBlocks() {
  let turn = 0;
  return function block(name: string, content: ReactNode, attributes?: object) {
    const isEmpty =
      content === null || content === undefined || content === false || content === "";
    if (isEmpty) return null;
    const style = { "--turn": turn } as CSSProperties;
    turn += 1;
    return (
      <div className={`rv2__block rv2__${name}`} style={style} {...attributes}>
        {content}
      </div>
    );
  };
}
