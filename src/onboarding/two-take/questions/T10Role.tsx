/*
 * Asks who the person is, addressing them by name when there is one. There is no next button: a
 * tap calls `onPick`, and the parent moves the run on after a short wait.
 */
import { FIRST_RUN_ROLES, type RoleKey } from "../../shared/answers";
import { useNoMainButton } from "../../shared/use-main-button";
import { T10Header, T10Screen } from "../chrome/T10Screen";
import { t10RoleTitle } from "../run/answers";
import { QuestionTile, QuestionTiles, type T10QuestionProps } from "./QuestionPieces";

/**
 * `onNext` is left out because picking a role is itself the step forward; skipping remains for
 * those who pick none.
 */
interface T10RoleProps extends Omit<T10QuestionProps, "onNext"> {
  /**
   * May be the raw typed text; `t10RoleTitle` cleans it and falls back to a title without a name.
   */
  name: string | null;
  role: RoleKey | null;
  onPick: (role: RoleKey) => void;
}

export function T10Role({ platform, still, name, role, onPick, onSkip, onBack }: T10RoleProps) {
  useNoMainButton(platform);
  return (
    <T10Screen
      name="role"
      label="Кто вы"
      still={still}
      bar={<T10Header progress={2} onBack={onBack} onSkip={onSkip} />}
      title={t10RoleTitle(name)}
      lead="Подберём ситуации из вашей жизни."
    >
      <QuestionTiles>
        {FIRST_RUN_ROLES.map(({ key, title, art }) => (
          <QuestionTile
            key={key}
            title={title}
            art={art}
            mark={key === role}
            aria-pressed={key === role}
            onPick={() => onPick(key)}
          />
        ))}
      </QuestionTiles>
    </T10Screen>
  );
}
