/*
 * Dresses the shared role question for this look: answers as rows, a short lead, and quiet ways
 * out at the foot. The question itself and its answers stay with RoleQuestion, which receives the
 * props unchanged and supplies the skip handler.
 */
import { useState } from "react";
import { Button } from "../../../ui/kit/Button";
import { isFirstRunPolish } from "../../../ui/switches/switches";
import { LATER_LABEL } from "../../shared/run-platform";
import { backAction, V11TopBar } from "../../shared/V11TopBar";
import type { RoleScreenProps } from "../flow/screen-props";
import { RoleQuestion } from "../RoleQuestion";
import "./v11.css";

export function V11RoleScreen(props: RoleScreenProps) {
  // Read once at mount through the lazy initializer, so the size can't switch under the person's
  // finger. The small class is added when the switch is off.
  const [isLarge] = useState(isFirstRunPolish);
  return (
    <RoleQuestion
      {...props}
      className={isLarge ? undefined : "sv-v11-role--small"}
      bar={<V11TopBar action={backAction(props.onBack)} />}
      lead="Подберём ситуации из вашей жизни."
      asRows
      foot={(skip) => (
        <>
          <Button full variant="quiet" haptic={false} onClick={skip}>
            Пропустить
          </Button>
          {props.onLater && (
            <Button full variant="quiet" onClick={props.onLater}>
              {LATER_LABEL}
            </Button>
          )}
        </>
      )}
    />
  );
}
