import type { LeagueRow, LeagueView } from "../league-api";
import { LEAGUE_SAFETY_COPY } from "../league-copy";
import { LEAGUE_COPY, LEAGUE_NICKNAME_COPY } from "./copy";
import { LeaveConfirm, NicknameForm, RulesList } from "./LeagueForms";
import type { LeaguePage } from "./LeaguePieces";
import { MemberActions, ReportForm } from "./MemberForms";

/** What opens over the league's main page, in both of its looks. */
export type OpenLeaguePage = { kind: LeaguePage } | { kind: "member" | "report"; row: LeagueRow };

interface LeaguePagesProps {
  token: string;
  page: OpenLeaguePage;
  member: LeagueView["member"] | undefined;
  onPage: (page: OpenLeaguePage) => void;
  /** Back to the main page, with nothing changed. */
  onHome: () => void;
  /** Back as well, and the table is no longer right. */
  onChanged: () => void;
  onLeft: (view: LeagueView) => void;
  onNotice: (text: string) => void;
}

export function LeaguePages(props: LeaguePagesProps) {
  const { token, page, member, onPage, onHome, onChanged, onLeft, onNotice } = props;
  switch (page.kind) {
    case "rules":
      return <RulesList />;
    case "nickname":
      // The field begins empty for who has the name that everybody begins with.
      return (
        member && (
          <NicknameForm
            token={token}
            current={member.nicknameIsDefault ? "" : member.nickname}
            onSaved={onChanged}
          />
        )
      );
    case "leave":
      return <LeaveConfirm token={token} onLeft={onLeft} onStay={onHome} />;
    case "member":
      return (
        <MemberActions
          token={token}
          row={page.row}
          onHidden={() => {
            onNotice(LEAGUE_SAFETY_COPY.hidden);
            onChanged();
          }}
          onReport={() => onPage({ kind: "report", row: page.row })}
        />
      );
    case "report":
      return <ReportForm token={token} row={page.row} onDone={onHome} />;
  }
}

/** The rules are called differently in each look. */
export function leaguePageTitle(page: OpenLeaguePage, rulesTitle: string): string {
  switch (page.kind) {
    case "rules":
      return rulesTitle;
    case "nickname":
      return LEAGUE_NICKNAME_COPY.title;
    case "leave":
      return LEAGUE_COPY.leaveTitle;
    case "member":
      return page.row.nickname;
    case "report":
      return LEAGUE_SAFETY_COPY.reportTitle;
  }
}
