import { account } from "./families/account";
import { accountLinks } from "./families/account-links";
import { appSurvey } from "./families/app-survey";
import { auth } from "./families/auth";
import { bootstrap } from "./families/bootstrap";
import { calendar } from "./families/calendar";
import { coach } from "./families/coach";
import { coachHistory } from "./families/coach-history";
import { coachOverview } from "./families/coach-overview";
import { courseRatings } from "./families/course-ratings";
import { courses } from "./families/courses";
import { dailyPractice } from "./families/daily-practice";
import { dialogs } from "./families/dialogs";
import { diction } from "./families/diction";
import { diplomas } from "./families/diplomas";
import { duelMatchmaking } from "./families/duel-matchmaking";
import { duels } from "./families/duels";
import { entryStats } from "./families/entry-stats";
import { erudition } from "./families/erudition";
import { essays } from "./families/essays";
import { feedback } from "./families/feedback";
import { health } from "./families/health";
import { home } from "./families/home";
import { invites } from "./families/invites";
import { league } from "./families/league";
import { leagueMembers } from "./families/league-members";
import { legal } from "./families/legal";
import { levelChallenges } from "./families/level-challenges";
import { levels } from "./families/levels";
import { liveSpeech } from "./families/live-speech";
import { materials } from "./families/materials";
import { media } from "./families/media";
import { mentor } from "./families/mentor";
import { notifications } from "./families/notifications";
import { onboarding } from "./families/onboarding";
import { ownPractice } from "./families/own-practice";
import { privacy } from "./families/privacy";
import { profile } from "./families/profile";
import { program } from "./families/program";
import { progress } from "./families/progress";
import { quotas } from "./families/quotas";
import { reminders } from "./families/reminders";
import { retell } from "./families/retell";
import { rewards } from "./families/rewards";
import { share } from "./families/share";
import { skills } from "./families/skills";
import { stories } from "./families/stories";
import { support } from "./families/support";
import { telemetry } from "./families/telemetry";
import { topics } from "./families/topics";
import { trainerRounds } from "./families/trainer-rounds";
import { uploads } from "./families/uploads";
import { videoPositions } from "./families/video-positions";
import { visits } from "./families/visits";
import { voiceWarmup } from "./families/voice-warmup";
import { webAuth } from "./families/web-auth";
import { webEmail } from "./families/web-email";
import { webGoogle } from "./families/web-google";
import { webLinks } from "./families/web-links";
import { webTelegram } from "./families/web-telegram";
import { words } from "./families/words";
import { yourYear } from "./families/your-year";
import type { Family } from "./family";

/** Everything that the server answers. A new family is one file and one line here. */
export const families: Family[] = [
  account,
  accountLinks,
  appSurvey,
  auth,
  bootstrap,
  calendar,
  coach,
  coachHistory,
  coachOverview,
  courseRatings,
  courses,
  dailyPractice,
  dialogs, // before the media, some of which are its own
  diction,
  diplomas,
  duelMatchmaking,
  duels,
  entryStats,
  erudition,
  essays,
  feedback,
  health,
  home,
  invites,
  legal,
  levelChallenges,
  levels,
  liveSpeech,
  materials,
  media,
  mentor,
  support, // before the notices, to which it adds
  notifications,
  onboarding,
  ownPractice,
  privacy,
  profile,
  program,
  progress,
  quotas,
  reminders,
  retell,
  rewards,
  share,
  skills,
  league,
  leagueMembers,
  stories,
  telemetry,
  topics,
  trainerRounds,
  uploads,
  videoPositions,
  visits,
  voiceWarmup,
  webAuth,
  webEmail,
  webGoogle,
  webLinks,
  webTelegram,
  words,
  yourYear,
];
