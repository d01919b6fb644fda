/*
 * Chooses one view of the diploma application from the controller's store: the form, a sent
 * application, a loading line, the button for a new one, or nothing. The checks run from top to
 * bottom and the first that fits wins, so their order carries the meaning. The button and the
 * status view both lead on through openForm, which sets formOpen and thereby brings up the form in
 * their place.
 */
import { useStore } from "../../../core/store";
import { Button } from "../../../ui/kit/Button";
import { bringIntoView } from "../../../ui/scroll/bring-into-view";
import type { DiplomaApplication } from "../records";
import { DiplomaFormView } from "./DiplomaFormView";
import type { DiplomaApplicationController } from "./diploma-application";
import {
  DIPLOMA_CLOSED_NOTE,
  DIPLOMA_DELIVERY_NOTE,
  DIPLOMA_STATUS_TITLES,
  isDiplomaEditable,
} from "./diploma-form";
import "../../../ui/patterns/Notice.css";
import "./Diploma.css";

interface DiplomaPanelProps {
  diploma: DiplomaApplicationController;
  /** Another place leads into a new application already. */
  hasEntry: boolean;
}

/** The application for a paper diploma: its form, how far it has come, or the way into it. */
export function DiplomaPanel({ diploma, hasEntry }: DiplomaPanelProps) {
  const { data, formOpen, loading, notice } = useStore(diploma.state);
  // Only an explicit false hides the panel. While data is still null, also after a failed load,
  // the checks below decide.
  if (data?.eligible === false) return null;
  // This stands before the check for an application, because one that is being edited exists
  // already and would otherwise keep its status view on screen.
  if (formOpen) return <DiplomaFormView diploma={diploma} />;
  if (data?.application) {
    return (
      <DiplomaStatusView
        application={data.application}
        notice={notice}
        onOpenForm={diploma.openForm}
      />
    );
  }
  // An application already known stays visible during a reload, since the loading line is reached
  // only without one.
  if (loading) return <p role="status">Проверяем заявку на диплом…</p>;
  if (hasEntry) return null;
  return (
    <Button full variant="secondary" onClick={() => diploma.openForm("new")}>
      Запросить диплом
    </Button>
  );
}

interface DiplomaStatusViewProps {
  application: DiplomaApplication;
  notice: string | null;
  onOpenForm: (mode: "new" | "edit") => void;
}

/**
 * The status decides what can be done: an open or running application can be edited, a closed one
 * shows only a note, and a rejected one leads to a new application.
 */
function DiplomaStatusView({ application, notice, onOpenForm }: DiplomaStatusViewProps) {
  const { status, fullName, phone, email, cdekAddress } = application;
  const details = [
    ["ФИО", fullName],
    ["Телефон", phone],
    ["Email", email],
    ["Адрес СДЭК", cdekAddress],
  ];
  return (
    <div className="sv-diploma">
      <h3>{DIPLOMA_STATUS_TITLES[status]}</h3>
      {notice && (
        <p ref={bringIntoView} className="sv-notice is-success" role="status">
          {notice}
        </p>
      )}
      <dl>
        {details.map(([name, value]) => (
          <div key={name}>
            <dt>{name}</dt>
            <dd>{value || "—"}</dd>
          </div>
        ))}
      </dl>
      {isDiplomaEditable(status) && (
        <>
          <p className="sv-small">{DIPLOMA_DELIVERY_NOTE}</p>
          <Button full variant="secondary" onClick={() => onOpenForm("edit")}>
            Изменить данные
          </Button>
        </>
      )}
      {status === "closed" && <p className="sv-small">{DIPLOMA_CLOSED_NOTE}</p>}
      {status === "rejected" && (
        <Button full variant="secondary" onClick={() => onOpenForm("new")}>
          Подать новую заявку
        </Button>
      )}
    </div>
  );
}
