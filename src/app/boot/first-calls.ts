/* What is asked as soon as somebody is signed in, before the app's own code has come. */
export { askAhead } from "../../api/start/ask-ahead";
export { askHomeAhead } from "../../practice/loading/home-ahead";
