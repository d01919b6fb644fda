/*
 * Draws the account rows of the v3 profile: favorites, and an invitation once a referral code is
 * known. Each row opens its panel through the shared `panels`, and the sheets here are open only
 * while their name is the shown one. The invitation takes one of two forms, a page that counts
 * invited friends or a sheet for sharing the code, and can change from the first to the second
 * while the profile is open.
 */
import { useState } from "react";
import { fetchInvites } from "../../../api/account/profile";
import type { InvitesSummary } from "../../../api/schemas/invites";
import { runsInNativeShell } from "../../../core/host/kind";
import { useNews } from "../../../core/news";
import { useLoad } from "../../../core/session/use-load";
import { lateScreen } from "../../../ui/lazy/late-screen";
import { Sheet } from "../../../ui/sheet/Sheet";
import { useInviteThree } from "../../../ui/switches/switches";
import { favoriteRows, favoritesRowSubtitle } from "../../blocks/favorite-rows";
import { FAVORITES_COPY, ProfileFavoritesBlock } from "../../blocks/ProfileFavoritesBlock";
import { ReferralShare } from "../../blocks/ReferralShare";
import { INVITES_COPY, invitesRowSubtitle } from "../invites/invites-copy";
import { ProfileRow, ProfileRowGroup } from "../rows/ProfileRows";
import type { GroupProps } from "./group-props";

/**
 * Loaded through a dynamic import, so its code isn't needed until the invites page is shown.
 */
const InvitesSection = lateScreen(() => import("../invites/InvitesSection"), "InvitesSection");

export function AccountGroup({ screen, data, panels }: GroupProps) {
  const { favorites } = data;
  // The code comes with the gamification data, so the row is absent until that has loaded or if it
  // holds no code.
  const code = data.gamification?.referralCode;
  return (
    <ProfileRowGroup id="pf3-account" head="Аккаунт">
      <ProfileRow
        rowId="favorites"
        art="favorites"
        icon="heart"
        title={FAVORITES_COPY.title}
        subtitle={favoritesRowSubtitle(favoriteRows(favorites).length, favorites.failed)}
        haspopup
        onClick={panels.opener("favorites")}
      />
      {code && <InviteRow screen={screen} panels={panels} code={code} />}
      <Sheet
        open={panels.shown === "favorites"}
        title={FAVORITES_COPY.title}
        onClose={panels.close}
      >
        <ProfileFavoritesBlock
          inSheet
          favorites={favorites}
          onBrowseKnowledge={panels.closingFirst(screen.onBrowseKnowledge)}
        />
      </Sheet>
    </ProfileRowGroup>
  );
}

const INVITE_ROW = {
  rowId: "invite",
  art: "invite",
  icon: "share",
  title: INVITES_COPY.rowTitle,
  haspopup: true,
} as const;

/** Three friends for a badge where the server offers that, else a friend for some points. */
function InviteRow({ screen, panels, code }: Omit<GroupProps, "data"> & { code: string }) {
  const token = screen.accessToken;
  // Filled by the load below and also by the open invites page, so the row's subtitle follows what
  // was last learned in either place.
  const [summary, setSummary] = useState<InvitesSummary | null>(null);
  // Set when the server's answer isn't "ready" or when the invites page reports the same. Nothing
  // here sets it back, so the row keeps its other form until it is mounted again.
  const [isDisabled, setDisabled] = useState(false);
  const countsFriends = useInviteThree() && !isDisabled;

  const news = useNews();
  // The key is null while the tab is hidden or friends aren't counted, and then nothing is asked.
  // News changes the key and so brings a new request.
  useLoad(
    token,
    countsFriends && screen.tabActive ? `${token} ${news}` : null,
    () => fetchInvites(token),
    (end) => {
      // A failed request leaves the summary and the form of the row as they were; only an answer
      // that did arrive can turn the counting off.
      if (end.stage !== "ready") return;
      if (end.data.kind === "ready") setSummary(end.data.summary);
      else setDisabled(true);
    },
  );

  // This form uses the panel name "invites" and the one below "invite". The names must stay
  // distinct, since each row opens only its own.
  if (countsFriends) {
    return (
      <>
        <ProfileRow
          {...INVITE_ROW}
          subtitle={invitesRowSubtitle(summary)}
          onClick={panels.opener("invites")}
        />
        {panels.shown === "invites" && (
          <InvitesSection
            accessToken={token}
            referralCode={code}
            shell={runsInNativeShell()}
            onBack={panels.close}
            onSummary={setSummary}
            onDisabled={() => setDisabled(true)}
          />
        )}
      </>
    );
  }
  // The other form promises XP, so where XP isn't shown there is no invitation row at all.
  if (!screen.showXp) return null;
  return (
    <>
      <ProfileRow
        {...INVITE_ROW}
        subtitle="Немного XP вам и другу"
        onClick={panels.opener("invite")}
      />
      <Sheet open={panels.shown === "invite"} title={INVITES_COPY.rowTitle} onClose={panels.close}>
        <ReferralShare isMain accessToken={token} code={code} />
      </Sheet>
    </>
  );
}
