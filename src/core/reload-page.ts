/** A module of its own, because browsers let no test stand in for the real thing. */
export const reloadPage = () => window.location.reload();
