/*
 * Gives callers ordinary functions for endpoints whose code is not part of the first load. Each
 * constant pairs the one shared loader with the name of an export; the code behind that name
 * arrives through the dynamic import of secondary/endpoints, which gathers the files beside it.
 * Because the loader is shared, an early load serves the endpoints of all sections below and not
 * just one.
 */
import { createLateModule } from "../core/late-module";
import { forward, prefetch } from "./endpoint";

/*
 * Endpoints that no first screen needs. They are loaded together, with the first call of any of them
 * or ahead of it; their types come straight from the files in secondary/.
 */

const endpoints = createLateModule(() => import("./secondary/endpoints"));

/**
 * Passes on the same loader that the forwards use, so what is fetched ahead is the very module
 * they will ask for.
 */
export const preloadApiSecondary = () => prefetch(endpoints.load);

// Daily practice
export const submitPracticeAnswer = forward(endpoints.load, "submitPracticeAnswer");
/**
 * The function is named by a string because importing it here would pull its code into the first
 * load, which the late module is there to avoid.
 */
export const completePractice = forward(endpoints.load, "completePractice");
export const updatePracticeGoal = forward(endpoints.load, "updatePracticeGoal");

// Profile and account
export const updateTrajectory = forward(endpoints.load, "updateTrajectory");
export const reportShareXp = forward(endpoints.load, "reportShareXp");
/**
 * To add an endpoint, export it from one of the files that secondary/endpoints gathers, then
 * forward it here under that name. The name must be unique among those files: when two of them
 * define the same one, `export *` passes on neither.
 */
export const getMarketingNotificationsConsent = forward(
  endpoints.load,
  "getMarketingNotificationsConsent",
);
export const setMarketingNotificationsConsent = forward(
  endpoints.load,
  "setMarketingNotificationsConsent",
);
export const getReminderPrefs = forward(endpoints.load, "getReminderPrefs");
export const updateReminderPrefs = forward(endpoints.load, "updateReminderPrefs");
export const submitFeedback = forward(endpoints.load, "submitFeedback");
export const getFeedbackPrompt = forward(endpoints.load, "getFeedbackPrompt");
export const dismissFeedbackPrompt = forward(endpoints.load, "dismissFeedbackPrompt");
export const listLegalDocuments = forward(endpoints.load, "listLegalDocuments");

// Home
export const listWordOfDayFavorites = forward(endpoints.load, "listWordOfDayFavorites");
export const listCalendarEvents = forward(endpoints.load, "listCalendarEvents");
export const registerCalendarEvent = forward(endpoints.load, "registerCalendarEvent");

// Knowledge
export const getKnowledgeItem = forward(endpoints.load, "getKnowledgeItem");
export const getKnowledgeItemMedia = forward(endpoints.load, "getKnowledgeItemMedia");
export const markKnowledgeProgress = forward(endpoints.load, "markKnowledgeProgress");
export const listKnowledgeFavorites = forward(endpoints.load, "listKnowledgeFavorites");
export const addKnowledgeFavorite = forward(endpoints.load, "addKnowledgeFavorite");
export const removeKnowledgeFavorite = forward(endpoints.load, "removeKnowledgeFavorite");
export const listKnowledgeRepeat = forward(endpoints.load, "listKnowledgeRepeat");
export const addKnowledgeRepeat = forward(endpoints.load, "addKnowledgeRepeat");
export const removeKnowledgeRepeat = forward(endpoints.load, "removeKnowledgeRepeat");
export const resolveLeadMagnet = forward(endpoints.load, "resolveLeadMagnet");

// Trainers and coach
export const getTrainerTopics = forward(endpoints.load, "getTrainerTopics");
export const getScoreTrend = forward(endpoints.load, "getScoreTrend");
export const listCoachTrainingHistory = forward(endpoints.load, "listCoachTrainingHistory");
export const getCoachTrainingHistory = forward(endpoints.load, "getCoachTrainingHistory");
export const rateCoachAnalysis = forward(endpoints.load, "rateCoachAnalysis");
export const getCoachTrainingRecommendation = forward(
  endpoints.load,
  "getCoachTrainingRecommendation",
);
