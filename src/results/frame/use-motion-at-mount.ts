import { useState } from "react";
import { motionAllowed } from "../../core/device/motion";

/** What a view passes to its frame as `animate`. */
export const useMotionAtMount = () => useState(() => motionAllowed())[0];
