/** A short take that is recorded from the phone's own controls and widgets. */
export const quickTakeName = "Экспромт за минуту";
