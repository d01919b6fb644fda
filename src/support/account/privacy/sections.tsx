/*
 * Draws three privacy sections: what is stored, what the AI works with and which consents were
 * given. StoredData is built from fixed texts, while AiSection and Consents receive a
 * PrivacySection and hand it to Loaded, which shows loading lines, an error with a retry, or the
 * data. Fact draws one titled text in both lists.
 */
import type { ReactNode } from "react";
import type { ConsentRecord } from "../../../api/account/consents";
import type { AiDisclosure } from "../../../api/account/privacy";
import {
  aiRecipientNote,
  PRIVACY_COPY as COPY,
  consentRecordLine,
  latestConsentsByDocument,
  STORED_DATA_SECTIONS,
  zeroRetentionNote,
} from "../../../api/account/privacy-copy";
import { LayeredArt } from "../../../ui/brand/LayeredArt";
import { BoundText } from "../../../ui/kit/BoundText";
import { ErrorNotice } from "../../../ui/kit/ErrorNotice";
import { Fold } from "../../../ui/kit/Fold";
import { LoadingLines } from "../../../ui/kit/LoadingLines";
import type { PrivacySection } from "./use-privacy-section-load";

const bothLayers = (base: string) => [base, base.replace("-base@", "-move@")];

/**
 * The keys are the ids of STORED_DATA_SECTIONS, so a section added there needs its art here. The
 * profile has a single picture and goes without bothLayers.
 */
const STORED_DATA_ART = {
  profile: ["/trainers/b10/card-one@2x.webp"],
  progress: bothLayers("/result/row-path-base@3x.webp"),
  analyses: bothLayers("/rituals/analysis-papers-base@3x.webp"),
  contacts: bothLayers("/support/faq-contact-base@3x.webp"),
  support: bothLayers("/result/row-prep-base@3x.webp"),
  activity: bothLayers("/support/faq-home-screen-base@3x.webp"),
};

export const StoredData = () => (
  <section>
    <h3>{COPY.storedHead}</h3>
    <ul className="sv-privacy__facts">
      {STORED_DATA_SECTIONS.map(({ id, title, text }) => (
        <li key={id}>
          <LayeredArt files={STORED_DATA_ART[id]} />
          <Fact title={title} text={text} />
        </li>
      ))}
    </ul>
  </section>
);

/**
 * The child is a function, so Disclosure is created only once there is data for it.
 */
export const AiSection = ({ section }: { section: PrivacySection<AiDisclosure> }) => (
  <section className="sv-privacy__band">
    <h3>{COPY.aiHead}</h3>
    <Loaded section={section} errorText={COPY.aiError}>
      {(disclosure) => <Disclosure disclosure={disclosure} />}
    </Loaded>
  </section>
);

function Disclosure({ disclosure }: { disclosure: AiDisclosure }) {
  const retention = zeroRetentionNote(disclosure);
  // Blank texts drop out. If both are blank, the fold is left out too instead of opening onto
  // nothing.
  const details = [disclosure.processing, disclosure.history].filter((text) => text.trim());
  return (
    <>
      <p>
        <BoundText text={aiRecipientNote()} />
      </p>
      {retention && <p className="sv-small">{retention}</p>}
      {details.length > 0 && (
        <Fold title={COPY.aiMore}>
          {details.map((text) => (
            <p key={text} className="sv-small">
              {text}
            </p>
          ))}
        </Fold>
      )}
    </>
  );
}

export const Consents = ({ section }: { section: PrivacySection<ConsentRecord[]> }) => (
  <section>
    <h3>
      <LayeredArt files={["/profile/art/privacy-consents.webp"]} />
      {COPY.consentsHead}
    </h3>
    <Loaded section={section} errorText={COPY.consentsError}>
      {(records) => <LatestConsents records={records} />}
    </Loaded>
  </section>
);

function LatestConsents({ records }: { records: ConsentRecord[] }) {
  // The document type is the list key below, so no document may occur twice in `latest`.
  const latest = latestConsentsByDocument(records);
  // An empty answer is no failure, so it gets its own text and no retry.
  if (latest.length === 0) return <p className="sv-small">{COPY.consentsEmpty}</p>;
  return (
    <ul className="sv-privacy__facts">
      {latest.map((record) => (
        <li key={record.documentType}>
          <Fact title={record.label} text={consentRecordLine(record)} />
        </li>
      ))}
    </ul>
  );
}

/** What people most want to know stands out. */
const VOICE_PROMISE = "Сам голос после разбора не храним:";

function Fact({ title, text }: { title: string; text: string }) {
  // A text without the promise stays in one piece: `after` is undefined and nothing is bold. "A.
  // Сам голос после разбора не храним: B" splits into "A. " and " B", and the promise is put back
  // between them. The wording has to match to the letter, or the bold is silently lost.
  const [before, after] = text.split(VOICE_PROMISE);
  return (
    <div>
      <b>{title}</b>
      <p className="sv-small">
        <BoundText text={before} />
        {after !== undefined && (
          <>
            <strong>
              <BoundText text={VOICE_PROMISE} />
            </strong>
            <BoundText text={after} />
          </>
        )}
      </p>
    </div>
  );
}

interface LoadedProps<Value> {
  section: PrivacySection<Value>;
  errorText: string;
  children: (value: Value) => ReactNode;
}

/**
 * The two early returns leave only the stage that has `data`, so `children` never has to deal with
 * a missing value.
 */
function Loaded<Value>({ section: { answer, retry }, errorText, children }: LoadedProps<Value>) {
  if (answer.stage === "loading") return <LoadingLines label={COPY.loading} lines={3} />;
  if (answer.stage === "failed") return <ErrorNotice text={errorText} onRetry={retry} />;
  return children(answer.data);
}
