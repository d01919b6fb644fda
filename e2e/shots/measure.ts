/** Runs in the page. Of an open dialog only the dialog counts. */
export function measure(width: number) {
  // Boxes of 2 px or less count as unseen, which leaves out elements shrunk to a dot for screen
  // readers.
  const shows = (element: Element) => {
    const box = element.getBoundingClientRect();
    const isThere = element.checkVisibility({ opacityProperty: true, visibilityProperty: true });
    return isThere && box.width > 2 && box.height > 2 && !element.closest("[inert]");
  };
  // Of several dialogs that show, the last in document order counts; one that is hidden doesn't
  // narrow the search.
  const top = [...document.querySelectorAll("[role=dialog], [role=alertdialog]")].findLast(shows);
  const all = [...(top ?? document.body).querySelectorAll<HTMLElement>("*")].filter(shows);
  const nameOf = (element: Element) =>
    `${element.classList[0] ?? element.localName} «${(element.ariaLabel ?? element.textContent ?? "").trim().slice(0, 40)}»`;
  const scrolls = (overflow: string) => overflow === "auto" || overflow === "scroll";
  // The 8 px of slack keep rounding from making a scroller: with 600 px of room, content of 608
  // doesn't count and 609 does.
  const scrollsDown = (element: Element) =>
    scrolls(getComputedStyle(element).overflowY) && element.scrollHeight > element.clientHeight + 8;
  /** A row of tiles is meant to leave through the margin; a page or a sheet is not. */
  const isRail = (element: Element) => {
    const { overflowX, display, flexDirection, gridAutoFlow } = getComputedStyle(element);
    const isRow = display === "flex" ? flexDirection === "row" : gridAutoFlow === "column";
    return scrolls(overflowX) && isRow && !scrollsDown(element);
  };
  // Starts with the element itself and climbs until a rail is found or the parents run out.
  const liesInRail = (element: Element | null): boolean =>
    element !== null && (isRail(element) || liesInRail(element.parentElement));
  // Only elements with words directly inside them are kept, so a wrapper isn't blamed for its
  // children's text.
  const texts = all.filter(
    (element) =>
      !element.closest("[aria-hidden=true]") &&
      [...element.childNodes].some((node) => node instanceof Text && node.data.trim()),
  );

  // Three things are gathered here: a page that is too wide, boxes that scroll sideways without
  // being rails, and texts beyond the edges.
  const overflow = document.documentElement.scrollWidth > width ? ["the page"] : [];
  for (const element of all) {
    const isWider = element.scrollWidth > element.clientWidth + 1;
    if (isWider && scrolls(getComputedStyle(element).overflowX) && !isRail(element)) {
      overflow.push(
        `${nameOf(element)} scrolls sideways by ${element.scrollWidth - element.clientWidth}`,
      );
    }
  }
  for (const element of texts) {
    const { left, right } = element.getBoundingClientRect();
    // A pixel is allowed on each side: at a width of 390, a right edge of 391 passes and 392 is
    // reported.
    if ((left < -1 || right > width + 1) && !liesInRail(element)) overflow.push(nameOf(element));
  }

  const cut = texts.filter((element) => {
    const { overflowX, display } = getComputedStyle(element);
    // An inline box has no client size to compare with, and in a scroller the rest of the text can
    // be reached.
    if (display === "inline" || scrolls(overflowX)) return false;
    if (overflowX !== "visible" && element.scrollHeight > element.clientHeight + 4) return true;
    return [...element.childNodes].some((node) => {
      // The range measures the words themselves, not their box: in a box 120 px wide, words of 122
      // pass and words of 123 are cut.
      const words = document.createRange();
      words.selectNode(node);
      const { width: needed } = words.getBoundingClientRect();
      return node instanceof Text && needed > element.getBoundingClientRect().width + 2;
    });
  });

  const targets = all.filter((element) =>
    element.matches(
      ":is(button, a[href], input, select, textarea, summary, [role=button]):not(:disabled)",
    ),
  );
  const small = targets.flatMap((element) => {
    // A link or a marked word within a sentence is as high as its line.
    if (element.closest(".sv-transcript")) return [];
    if (element.localName === "a" && getComputedStyle(element).display === "inline") return [];
    // A label around it, or an unseen rim, is part of the target.
    const target = element.closest("label") ?? element;
    // An absolutely placed pseudo-element that takes presses widens the target. A size that isn't
    // a number, such as `auto`, counts as 0.
    const rims = ["::before", "::after"]
      .map((part) => getComputedStyle(target, part))
      .filter(({ position, pointerEvents }) => position === "absolute" && pointerEvents !== "none");
    // The larger of box and rim counts for each side: a 32×32 button with a 44×44 rim passes,
    // while a bare 120×40 one is reported for its height.
    const [across = 0, down = 0] = (["width", "height"] as const).map((side) =>
      Math.round(
        Math.max(
          side === "width" ? target.offsetWidth : target.offsetHeight,
          ...rims.map((rim) => Number.parseFloat(rim[side]) || 0),
        ),
      ),
    );
    return Math.min(across, down) < 44 ? [`${nameOf(element)} ${across}×${down}`] : [];
  });

  // A picture that is still loading, or has no source chosen, isn't broken yet. Those outside an
  // open dialog are looked at too.
  const broken = [...document.images].filter(
    (one) => one.currentSrc && one.complete && !one.naturalWidth,
  );
  // The page itself is always measured when no dialog is open; a dialog has to scroll to be
  // counted.
  const scrollers = [...(top ? [top] : [document.documentElement]), ...all].filter(
    (element) => element === document.documentElement || scrollsDown(element),
  );
  // The 0 in `belowPx` is the answer when nothing scrolls, as the maximum of an empty list would
  // be minus infinity.
  return {
    overflow,
    broken: broken.map((one) => one.currentSrc),
    cut: cut.map(nameOf),
    small,
    belowPx: Math.max(0, ...scrollers.map((one) => one.scrollHeight - one.clientHeight)),
    // biome-ignore lint/performance/useDomNodeTextContent: only what shows is to be read
    text: ((top ?? document.body) as HTMLElement).innerText,
  };
}
