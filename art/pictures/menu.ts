/** The menu, and the switches of the trainers: each at rest and chosen. */
import { layers, type Pictures, pair, under } from "../canvases";
import { word } from "../letters";
import * as n from "../nouns";
import { muted, on, ring } from "../shapes";

export const menu: Pictures = {
  ...under("/menu", {
    home: pair(n.house()),
    courses: pair(n.card("wine", on(n.play("paper"), 50, 50, 0.46))),
    practice: pair(ring(50, 50, 43, "gold", 7) + on(n.mic(), 50, 51, 0.66)),
    materials: pair(n.markedBook()),
    profile: pair(n.person()),
    "streak-flame-96": n.flame(),
  }),
  ...under("/trainers/switch", {
    "diction/cards": pair(n.cards("blue"), { atRest: "normal" }),
    "diction/warmup": pair(
      on(n.mouth(0.3), 50, 38, 0.9) + n.hum("teal", { y: 82, swing: 5, left: 18, right: 82 }),
      { atRest: "normal" },
    ),
    "impromptu/die": layers({
      idle: muted(n.die()),
      active: on(n.die(), 50, 50, 0.94, -12),
      "frame-090": on(n.die(3), 50, 50, 0.9, 30),
      "frame-190": on(n.die(4), 50, 50, 0.9, 64),
    }),
    "impromptu/folder": pair(n.folder(), { chosen: n.folder({ isOpen: true }) }),
    "retell/read": pair(on(n.book("green"), 46, 46, 0.92) + on(n.stopwatch(), 76, 70, 0.5)),
    "retell/text": pair(n.page()),
    "erudition/letters": pair(
      on(n.tile("А"), 34, 42, 0.62, -6) + on(n.tile("Я", "violet"), 66, 58, 0.62, 6),
    ),
    "erudition/list": pair(n.page("paper", [50, 64, 78]) + word("А", 41, 40, 17, "violet")),
    "voice_warmup/breath": pair(on(n.mouth(0.15), 26, 58, 0.5) + on(n.air(), 68, 44, 0.64)),
    "voice_warmup/list": pair(
      n.page("paper", [54, 67, 79]) +
        n.hum("teal", { y: 34, swing: 4, left: 33, right: 60, width: 6 }),
    ),
    "persuasion/random": pair(
      on(n.bubble("wine"), 26, 30, 0.5) +
        on(n.bubble("gold"), 74, 30, 0.5) +
        on(n.die(), 50, 66, 0.6, -8),
      { atRest: "normal" },
    ),
    "persuasion/select": pair(on(n.page(), 38, 54, 0.9) + on(n.bubble("wine"), 74, 30, 0.48), {
      atRest: "normal",
    }),
    "selfpresentation/random": pair(
      on(n.person(), 50, 38, 0.72) +
        on(n.arrow("gold"), 30, 84, 0.42) +
        on(n.arrow("teal", 180), 72, 84, 0.42),
      { atRest: "normal" },
    ),
    "selfpresentation/select": pair(
      n.page("paper", [34, 50, 66]) + on(n.badge(n.tick("paper", 16), "teal"), 72, 74, 0.42),
      { atRest: "normal" },
    ),
  }),
};
