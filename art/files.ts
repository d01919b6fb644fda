/** Every picture file that the client may ask for. */

const COVERS = `
    cover-diction-{complex-sounds,complex-texts,simple-sounds,tongue-twisters}
    cover-erudition-{angry,beautiful,big,fast,fear,funny,sad,smart,speak,strong,think,walk}
    cover-impromptu-{business,career,culture,general,growth,health,history,objects,personality}
    cover-impromptu-technology cover-learn-{ai,economics,education,paradoxes,psychology,rhetoric}
    cover-learn-{science,society,thinking} cover-retell-level-{1,2,3}
    cover-persuasion-{deadline-request,difficult-question,interview,manager,salary-negotiation}
    cover-persuasion-{speaking,team} cover-self-{career-change,client-call,interview,introduction}
    cover-self-{mentor-meeting,networking,new-manager,pitch,podcast-guest}`;
/**
 * Unfolds to thirty names, ten roles times three, from "scene-anchor-1" to "scene-rescue-3". The
 * table inserts this text three times, once per size of the scene family, which makes ninety
 * files. It stays folded until the table is read, and it must hold no space inside its braces, as
 * names are cut at whitespace before they are unfolded.
 */
const SCENES =
  "scene-{anchor,captain,chef,commentator,founder,guide,lawyer,pilot,professor,rescue}-{1,2,3}";
/**
 * Ten names once unfolded. They sit on one line without a break, so a row of the table can go on
 * after them, as the library row does with its four moods.
 */
const ROLES = "role-{captain,chef,commentator,founder,guide,lawyer,pilot,professor,rescue,tv-host}";
/**
 * Twenty-two names: fourteen listeners and eight moods. The text begins with a line break, and its
 * lines are indented by four spaces on purpose. A line without indent would start a new family in
 * the table, and two spaces before a slash would start a new folder. With four, the lines still
 * belong to the row that inserts them.
 */
const LISTENERS = `
    listener-{audience,client,colleagues,host,hr-director,investor,jury,manager,mentor,new-team}
    listener-{organizer,partner,recruiter,stranger}
    mood-{decided,doubt,friendly,hurry,interrupts,numbers,silent,tough}`;

/**
 * By family, then by folder and size. A size is the file's own, in pixels; before an @ stands the size
 * on the screen, and after it the densities that the file comes in. What isn't WebP says so.
 */
const TABLE = `
award
  /achievements/mascot-v1 744: ai_{fillers,interview,speech} breath_resonance clean_minute
    course_complete diction_master first_minute knowledge_5 lesson_10 practice_first progress_heard
    referral_{1,3,5,10} retell_level_3 roles_5 share_item streak_{3,7,30,90,180} structure_speech
    visit_streak_{7,14,30,90,180,365}
  /achievements/mascot-v1 160: practice_first-160 streak_30-160
  /trainers/v6 312: badge-week1-sm
brand
  /brand 432.png: reward-monogram
  /brand 48.png: reward-monogram-sm
  /brand/launch 512.png: glyph wave
challenge
  /challenges/v1 360: trial-{locked,open,passed}
  /challenges/v1 336 84@2,3: rank-mascot-v1-{2,3,4,5}
  /challenges/v1 132 132@2: rank-5-master-complete
    master-{diction,erudition,impromptu,persuasion,retell,self,speech,voice}
  /challenges/v1 132: trial-{locked,open,passed}-sm
  /challenges/v1 84: complete-ribbon-sm
course-art
  / 744.svg: course-art-{column,ornament,portal,tools}
device-step
  /devices 264: minute-{1-control,2-action,3-recording,4-analysis}
dialog-cover
  /trainers/dialogs 216x144: influence-{bank-call,chat-blame,discount-or-leave,estimate-grew}
    influence-{friday-deadline,just-a-minute,name-your-salary,neighbour-parking,only-today}
    influence-{raw-idea,sign-by-tonight,wait-till-spring}
    relations-{cleaning-turns,family-dinner,forgotten-evening,friend-secret,guest-two-weeks}
    relations-{late-again,lend-till-payday,lets-start-over,parents-loan,purchase-without-asking}
    relations-{renovation-their-way,trip-out-of-budget,week-of-silence,weekends-at-parents}
diction
  /diction 116@2,3: guide-whole
  /diction 64@2,3: guide-part
  /diction/actions 16@2,3: tempo-{fast,normal,slow}
  /diction/modes-v2 264: coordination rhythm sequence text-pause
  /diction/round 168: round-summary
  /diction/self-rating 34@2,3: self-rating-skipped
  /diction/v11 120: rate-{blur,clean,stumble}
  /diction/v11 30@2,3: fast-open
  /diction/v6 108: rate-{blurred,clean,stumble}
empty
  /empty 504: courses daily-cap error favorites history mic notifications offline podcasts search
first-run
  /firstrun 192: first-minute speech-on-device
  /firstrun/observations 132: {fillers,pauses}-{base,move} pace-base
  /firstrun/quiz 372x177: days-{3,5,7}
  /firstrun/roles 216: founder manager other sales speaker specialist student
  /web-sign-in 744: impromptu-minute
highlight
  /highlights/art 744: retell-{review,round} support voice-{private,steps}
  /highlights/art 432: week-{days,growth,quote}
icon-layer
  /diction/actions 28@2,3: diction-read-aloud-{base,move-1,move-2,move-3}
  /diction/actions 20@2,3: diction-{record-listen,share}-{base,move}
  /diction/modes-v3 64@2,3: diction-mode-{all,complex,texts,tongue}-{base,move}
    diction-mode-texts-v2-{base,pause-1,pause-2,pause-3}
  /diction/self-rating 52@2,3: self-rating-{blur,broken,clean}-{base,move}
  /firstrun/mic 180@2,3: onboarding-mic-permission-{base,move}
    onboarding-mic-{denied,permission}-v2-{base,mascot-f01,mascot-f02,mascot-f03}
  /materials/reader 24@2,3: reading-{exit,fullscreen,scale,scale-out}-{base,move}
  /rituals 180@2,3: achievement-medal-{base,glow}
    achievement-medal-v2-{glow,medal-front,ribbon,ring-back} analysis-papers-{base,move}
    analysis-ready-{base,v3-glow} analysis-ready-v2-{base,filament-lit} weekly-confetti-move
  /rituals 96@2,3: streak-{halo,halo-v2}-{base,glow}
  /support 96@2,3: support-hero-{base,glow,move}
  /support 40@2,3: faq-{contact,home-screen}-{base,move}
  /support 24@2,3: status-{answer,cancel,closed,turn,wait}-base
  /trainers/erudition 24@2,3: rec-mic-{base,move}
  /trainers/erudition/modes 44@2,3: erudition-mode-{synonyms,tale}-{base,move}
  /trainers/modes 40@2,3: more-{all-modes,example,favorites,levels,today}-{base,move}
  /trainers/persuasion 24@2,3: goal-{base,move}
  /trainers/retell 48@2,3: reading-{base,move}
  /trainers/stages 112@2,3: stage-{agreement,book,hand,hide,objection,position}-{base,move}
    stage-{proof,range,reason,resonance,sign,speech}-{base,move} stage-breath-base
    stage-position-v2-{base,cloth-f01,cloth-f02,cloth-f03,cloth-f04,pole}
    stage-proof-v2-{bar-1,bar-2,bar-3,base} stage-speech-v2-{base,dot-1,dot-2,dot-3}
    stage-reason-v2-{base,block-left,block-right,block-top}
league
  /league 360: shield
  /league 192: division-{1,2,3,4,5}
  /league 132: season-{q1,q2,q3,q4}
  /league 120: duel-{device,story,synonyms,tongue}
  /trainers/v5 168: challenge-card
level
  /levels/v7 396: level-{1,2,3,4,5,6,locked,6-locked}
  /levels/v7 108: level-{1,2,3,4,5,6,locked,6-locked}-sm
mascot-scene
  /communications/mascot-v1 192.jpg: welcome
  /communications/mascot-v2 744x465.jpg: analysis_{before_meeting,mirror} comeback_welcome
    course_homework diction_{clear_endings,fillers,tongue_twister,warmup} impromptu_{story,topic}
    materials_{checklist,new,reading} onboarding_finish_setup
    practice_reminder_{habit,persuasion,stage,structure,voice}
  /communications/mascot-v2 744.jpg: streak_week
  /communications/mascot-v2 192.jpg: streak_keep
menu
  /menu 174: {courses,home,materials,practice,profile}-{active,idle}
  /menu 96: streak-flame-96
moment-layer
  /moments 160@2,3: voice-compare-{base,glow,move}
  /moments 96@2,3: week-two-{base,move}
  /moments 48@2,3: remind-bell-{base,move}
  /rituals 48@2,3: day-stamp-{base,ink,move}
  /rituals/layers/course-complete 248@2,3: course-complete-{books,cap,mascot,scroll,scroll-open}
  /rituals/layers/guru 248@2,3: guru-{glow,mascot,steps,wreath}
photo
  / 168.png 744: talsa-zeltova
rank
  /ranks/v1 216: rank-{1-novice,2-orator,3-confident,4-strong,5-master,locked}
  /ranks/v1 144: rank-{1-novice,2-orator,3-confident,4-strong,5-master,locked}-sm
role-portrait
  /trainers/intro 744: ${ROLES}
  /trainers/intro 432: ${LISTENERS}
  /trainers/library 576x360: ${ROLES} mood-{doubt,friendly,hurry,tough}
  /trainers/reel 144: ${ROLES} ${LISTENERS}
row-icon-layer
  /result 120 32@2,3: row-{compare,details,facts,guest,numbers,speech}-{base,move}
    row-{examples,listen}-{base,glow} row-{save,share}-move
  /result 120 40@2,3: row-{path,prep}-{base,move}
  /result 120 56@2,3: row-rate-{base,move}
  /result 120: row-{compare,details,facts,guest,numbers,path,prep,rate,speech}-glow
    row-{examples,listen}-move row-expert-{base,glow,move} row-{save,share}-{base,glow}
scene
  /trainers/intro 744x465: ${SCENES}
  /trainers/reel 216x135: ${SCENES}
  /trainers/topic 720x450: ${SCENES}
situation-icon
  /trainers/situations 216: deadline-request difficult-question disagree-with-manager job-interview
    new-contact presentation-opening salary-negotiation
state
  /states 480: analysis-{lost,wait} comeback loading-mascot not-heard off-topic round-done
    voice-short
  /trainers/speech 192: result-done
  /trainers/v5 252: streak-flame
  /trainers/v6 216: dialog-{tension,trust}
  /ui-kit 336: dialog-{delete,microphone-off}
step-layer
  /trainers/b10 66@1,2: mic-{active,idle}
  /trainers/b10 64@1,2: bulb bulb-on card-{one,two,three} dot question-{dot,top}
  /trainers/b10 48@2,3: record-done
  /trainers/self-b10 132.svg: self-next-{flag,path,pole} self-proof-{bar-1,bar-2,bar-3,card,check}
    self-use-{gear,hand} self-who-badge
story
  /highlights 744.svg: faq-{knowledge,practice,remind,streak}-cover
  /highlights/stories-v3/covers 192.svg: courses diagnosis faq_{remind,talsa} knowledge practice
    profile situation speech tongue trainer
  /highlights/stories-v3/covers 192: faq_{knowledge,practice,streak} guide
switch-icon
  /trainers/switch/diction 96: {cards,warmup}-{active,normal}
  /trainers/switch/erudition 96: {letters,list}-{active,idle}
  /trainers/switch/impromptu 96: die-{active,frame-090,frame-190,idle} folder-{active,idle}
  /trainers/switch/persuasion 32@3: {random,select}-{active,normal}
  /trainers/switch/retell 96: {read,text}-{active,idle}
  /trainers/switch/selfpresentation 96: {random,select}-{active,normal}
  /trainers/switch/voice_warmup 96: {breath,list}-{active,idle}
topic-cover
  /diction/modes-v3 744x465: diction-mode-{complex-sounds,complex-texts,simple-sounds}
    diction-mode-tongue-twisters
  /trainers/library 576x360: ${COVERS} cover-persuasion-close
  /trainers/reel 216x135: ${COVERS} cover-diction-{complex,simple,texts,tongue}
  /trainers/reel 72x45@2,3: cover-erudition-tale
  /trainers/topic 720x450: ${COVERS}
topic-icon
  /trainers/impromptu-topics 72: ai_media beauty business cognition econ edu evidence general growth
    history media other paradoxes personality rhetoric science society_sys subjects tech work
trainer-mascot
  /trainers/mascot-v1 744: diction erudition impromptu persuasion retell speech-analysis
    speech-structure voice-warmup
  /trainers/mascot-v1 160: {diction,erudition,impromptu,persuasion,retell,speech-analysis}-160
    {speech-structure,voice-warmup}-160
  /trainers/mascot-v1 108: speech-analysis-108
  /trainers/mascot-v1 72: speech-analysis-72
  /trainers/reel 252: mascot-{cheer,pull,ready}
  /trainers/states 264: diction-done-today
trainer-mode
  /trainers/modes 264: ai_mentor courses diction diction_{finish,prev} erudition impromptu materials
    persuasion practice_day progress retell self_presentation structure teleprompter voice_warmup
  /trainers/modes 40@2,3: diction_{modes,today}
ui-icon
  /calendar 20@2,3: entry next prev
  /calendar 14@2,3: locked
  /calendar/type 14@2,3: cohort mastermind module psychologist webinar zoom
  /communications 120: rate-app tg-channel
  /dialogs 96: secret-unlocked
  /home 28@2,3: social
  /home 16@2,3: streak-shield
  /icons/close 108: close-{cream,disc,wine}
  /intro 72: analysis-spark
  /materials 24@2,3: search
  /materials/type 40@2,3: article audio book checklist pdf video
  /notifications/type 40@2,3: achievements analysis course gift other reminder support
  /practice/rows 40@2,3: dialogs duel live-talk mentor own
  /profile/art 120: privacy-{consents,delete,export}
  /profile/rows 40@2,3: docs history link marketing motion quiet save-error share signout sound
    vibrate
  /profile/rows 22@2,3: settings
  /profile/stats 60: days materials week
  /rating 32@2,3: star-{off,on}
  /rituals 28@2,3: lesson-done
  /rituals 24@2,3: step-done
  /support 40@2,3: helper-mark
  /support 28@2,3: assistant
  /support 20@2,3: attach kind-{idea,review,ticket}
  /trainers 18@2,3: flip-hint
  /trainers/entry-actions 60: again more new-topic pick save spin
  /trainers/erudition 192x120: mode-synonyms
  /trainers/erudition 72: rec-mic
  /trainers/persuasion 72: goal
  /trainers/retell 144: reading
  /trainers/retell 14@2,3: rec-mic
  /trainers/speech 60: more-text
  /trainers/speech 18@2,3: rail-{edit,flip,font,jump,moon,pause,play,restart,settings,speed,sun}
    situation-{intro,meeting,pitch,report,standup}
  /ui-kit 132: toast-{check,clock,offline}
  /ui-kit 20@2,3: fav-{off,on}
warm-up-step
  /trainers/intro 248@2: voice-resonance-base
  /trainers/v6 264: mode-follow-voice
  /trainers/voice 264: bom-bom buzz-{v,z,zh} chewing-hum hum hum-{count,open} la-la lip-trill
    moy-may-mey nasal-n ng-hum nyam soft-siren step-{breathing,range,resonance} straw-u vi-vi
    vowel-glide whisper-voice yawn-sigh
`;

/**
 * One file to be written, worked out from a row of the table. Drawing depends on more than the
 * size in pixels: a width above 1.3 times the height picks a drawing's landscape version if it has
 * one, a width below 400 takes the small pieces, and "-glow" in the path selects the encoding for
 * faint light.
 */
export interface PictureFile {
  /** From the site's root. */
  path: string;
  /**
   * The unindented heading of the table's block, such as "award". It isn't part of the path, so
   * renaming a family moves no file.
   */
  family: string;
  /**
   * Taken from the ending of the size in the table, "webp" if there is none. An "svg" is written
   * as text with its pieces filled in and is never turned into pixels; the other three go through
   * sharp.
   */
  format: "webp" | "png" | "jpg" | "svg";
  /** How large the file is, in pixels. */
  width: number;
  /**
   * Equal to the width unless the size names both, as 372x177 does. Like the width, it already
   * includes the density: 84@2 is 168 pixels high.
   */
  height: number;
  /** How many of the file's pixels make one on the screen. */
  density: number;
}

/** Without a density in its name, a file is made for three times the largest size that shows it. */
const USUAL_DENSITY = 3;

/** "a-{b,c}" is a-b and a-c. */
function unfold(name: string): string[] {
  // Both inner matches are lazy, so this takes the first pair of braces and leaves later pairs in
  // `after`. Braces can't be nested, because the choices end at the first closing one. A name
  // without braces doesn't match, and all three parts are then undefined.
  const [, before, choices, after] = /^(.*?)\{(.*?)\}(.*)$/.exec(name) ?? [];
  // Ends the recursion: a name with no braces left stands for itself. Empty braces also end here
  // and would stay in the name as they are.
  if (!choices) return [name];
  // Each choice is put back into the whole name and unfolded again, which deals with the next pair
  // of braces. So "{fillers,pauses}-{base,move}" gives fillers-base, fillers-move, pauses-base and
  // pauses-move, the first pair changing slowest.
  return choices.split(",").flatMap((choice) => unfold(before + choice + after));
}

function filesOfSize(family: string, folder: string, size: string, name: string): PictureFile[] {
  // The order within a size is fixed: width, height, densities, ending. Parts left out are
  // undefined, so the defaults apply and a lone number means a square WebP. A size that doesn't
  // fit the pattern raises no error here; its width and height come out as NaN.
  const [, width, height = width, densities, format = "webp"] =
    /^(\d+)(?:x(\d+))?(?:@([\d,]+))?(?:\.(\w+))?$/.exec(size) ?? [];
  // The root folder is written "/" in the table and dropped here, since the slash before the name
  // already stands for it. Otherwise its paths would begin with two slashes.
  const base = `${folder === "/" ? "" : folder}/${name}`;
  return (densities?.split(",") ?? [""]).map((density) => ({
    path: `${base}${density && `@${density}x`}.${format}`,
    family,
    format: format as PictureFile["format"],
    width: Number(width) * Number(density || 1),
    height: Number(height) * Number(density || 1),
    density: Number(density || USUAL_DENSITY),
  }));
}

/**
 * Reads one block of the table: a heading, then rows of a folder, its sizes and its names. Each
 * name is combined with each size of its row.
 */
const filesOfFamily = (text: string): PictureFile[] => {
  // Cuts only where exactly two spaces stand between a line break and a slash, so the deeper lines
  // that carry on a list of names stay with their row. The lookahead leaves the slash in place as
  // the start of the folder.
  const [family = "", ...groups] = text.split(/\n {2}(?=\/)/);
  // A folder may have several rows, each with sizes of its own, as /challenges/v1 does. A heading
  // without rows gives no files.
  return groups.flatMap((group) => {
    // The colon parts the place from the names, so neither may contain another one: whatever
    // followed a second colon would be dropped.
    const [place = "", names = ""] = group.split(":");
    // Sizes are parted by single spaces, and a row may have several. "336 84@2,3" makes three
    // files of each name: one of 336 pixels, one of 168 and one of 252.
    const [folder = "", ...sizes] = place.split(" ");
    // The trim comes first because a space or line break follows the colon; without it the split
    // would begin with an empty name, and that would become a file too. Names are cut apart before
    // they are unfolded.
    return names
      .trim()
      .split(/\s+/)
      .flatMap(unfold)
      .flatMap((name) => sizes.flatMap((size) => filesOfSize(family, folder, size, name)));
  });
};

/**
 * Built once, when the module loads, so the texts and functions above must come before it. A new
 * family starts at a line that isn't indented, and the lookahead keeps that line's first letter.
 * The key is the full path with its leading slash, density and ending. If two rows led to the same
 * path, the later file would replace the earlier one, and the map would count it once.
 */
export const PICTURE_FILES: ReadonlyMap<string, PictureFile> = new Map(
  TABLE.trim()
    .split(/\n(?=\S)/)
    .flatMap(filesOfFamily)
    .map((file) => [file.path, file]),
);
