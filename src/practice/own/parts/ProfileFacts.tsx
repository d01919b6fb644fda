/*
 * Lets somebody fill in, change or clear facts about their situation, then saves them and has the
 * parent refresh the catalog. Edits gather in local state under the field's id and leave the form
 * only on the save button. `FactInput` turns each fact into the string a control needs and the
 * typed string back into a fact.
 */
import { useState } from "react";
import {
  errorText,
  type MyPracticeCatalog,
  type MyPracticeProfileField,
  practiceRequest,
} from "../../../api/practice/own-practice";
import { useAction } from "../../../core/session/use-action";
import { Button } from "../../../ui/kit/Button";
import { ErrorLine } from "../../../ui/kit/ErrorLine";
import { Fold } from "../../../ui/kit/Fold";
import { Field } from "./Field";

type Facts = MyPracticeCatalog["facts"];
/** Undefined takes the answer back. */
type Fact = Facts[string] | undefined;

interface ProfileFactsProps {
  token: string;
  fields: MyPracticeProfileField[];
  saved: Facts;
  onSaved: () => Promise<unknown>;
}

/** What somebody likes to tell of their situation; the offered tasks follow it. */
export function MyPracticeProfileFacts({ token, fields, saved, onSaved }: ProfileFactsProps) {
  // `saved` is only the starting value: a later catalog doesn't overwrite what stands in the form.
  const [facts, setFacts] = useState<Record<string, Fact>>(saved);
  const [saving, save] = useAction(token, async (sameSession) => {
    // Sends all the facts together, not just the changed ones. If this throws, `onSaved` isn't
    // called.
    sameSession(await practiceRequest(token, "/profile", { facts }, "PUT"));
    await onSaved();
  });
  return (
    <Fold title="Уточнить подбор под мою ситуацию">
      <p className="sv-small">
        Ответы добровольные. Неизвестное значение не считается ответом «нет».
      </p>
      <fieldset className="sv-own__stack" disabled={saving.stage === "running"}>
        {fields.map(({ id, label, type }) => (
          <Field key={id} label={label}>
            <FactInput
              type={type}
              fact={facts[id]}
              onChange={(fact) => setFacts({ ...facts, [id]: fact })}
            />
          </Field>
        ))}
        <Button onClick={save}>Сохранить и обновить подбор</Button>
      </fieldset>
      {saving.stage === "failed" && <ErrorLine text={errorText(saving.error)} />}
    </Fold>
  );
}

function FactInput({
  type,
  fact,
  onChange,
}: {
  type: string;
  fact: Fact;
  onChange: (fact: Fact) => void;
}) {
  function take({ target: { value } }: { target: { value: string } }) {
    // Must come before the conversions: `Number("")` is 0, so a cleared number would otherwise be
    // saved as an answer. "12" in a number field becomes 12, and "false" in a boolean one becomes
    // false.
    if (value === "") onChange(undefined);
    else if (type === "boolean") onChange(value === "true");
    else onChange(type === "number" ? Number(value) : value);
  }
  // `??` keeps false and 0 as "false" and "0"; with `||` both would look unanswered.
  const control = { className: "sv-input", value: String(fact ?? ""), onChange: take };
  if (type !== "boolean") {
    return (
      <input
        {...control}
        type={type === "number" ? type : "text"}
        placeholder="Можно не указывать"
      />
    );
  }
  // A checkbox has no third state for "not told", so yes and no are options beside an empty one.
  return (
    <select {...control}>
      <option value="">Пока не знаю / не указывать</option>
      <option value="true">Да</option>
      <option value="false">Нет</option>
    </select>
  );
}
