/** The hosts that links lead to. The last two are settings of the build. */

export const MESSENGER_LINK_DOMAINS = ["t.me", "telegram.me", "telegram.dog"] as const;

/** The product's own site, without "www.". */
export const PRODUCT_DOMAIN: string = import.meta.env.VITE_PRODUCT_DOMAIN || "sanvel.example";

/** The site on which the expert sells courses. */
export const COURSE_SITE_DOMAIN: string =
  import.meta.env.VITE_COURSE_SITE_DOMAIN || "expert-courses.example";
