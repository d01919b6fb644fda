import type { Page } from "@playwright/test";

/** Until the returned function is called, drawing fails at the element with this class. */
export async function breakDrawingOf(page: Page, className: string) {
  await page.addInitScript((broken) => {
    const { setAttribute } = Element.prototype;
    Element.prototype.setAttribute = function (name, value) {
      const isBroken = name === "class" && String(value).split(" ").includes(broken);
      if (isBroken && !sessionStorage.getItem("mended")) throw new Error("broken drawing");
      setAttribute.call(this, name, value);
    };
  }, className);
  return () => page.evaluate(() => sessionStorage.setItem("mended", "yes"));
}
