/** The hosts that links lead to. All but the messenger's are settings of the build. */

export const MESSENGER_LINK_DOMAINS = ["t.me", "telegram.me", "telegram.dog"] as const;

/** The product's own site, without "www.". */
export const PRODUCT_DOMAIN: string = import.meta.env.VITE_PRODUCT_DOMAIN || "sanvel.example";

/** The site on which the expert sells courses. */
export const COURSE_SITE_DOMAIN: string =
  import.meta.env.VITE_COURSE_SITE_DOMAIN || "expert-courses.example";

/** Where the host of the servers puts builds that nobody is to keep a link to. */
export const PREVIEW_DOMAIN: string = import.meta.env.VITE_PREVIEW_DOMAIN || "preview.example";
