/*
 * Checks a player's proposed synonyms for a word against a bundled list, comparing stems so that
 * another ending of the same word still matches. It keeps nothing about the account.
 */
import { SYNONYM_CANDIDATES_MAX } from "../../src/api/trainers/trainer-constants";
import { stemRu } from "../../src/core/stem-ru";
import { readBody, refuse } from "../answers";
import content from "../content/synonym-checks.json" with { type: "json" };
import { defineFamily } from "../family";

/** Words that are synonyms though the app's lists lack them. */
export const erudition = defineFamily({
  name: "erudition",
  account: () => ({}),
  content: content as Record<string, string[] | undefined>,
  routes(app, service) {
    app.post("/v1/erudition/synonyms/check", async (c) => {
      service.account(c);
      const { word, candidates } = await readBody(c);
      const isList = Array.isArray(candidates) && candidates.length <= SYNONYM_CANDIDATES_MAX;
      if (typeof word !== "string" || !isList) refuse(400, "SYNONYMS_CHECK_INVALID");

      // Stays undefined for a word without a list, which `checked` reports, so the client can tell
      // that from a list where nothing matched.
      const known = erudition.content(service)[word]?.map(stemRu);
      // Accepted candidates go back as they were typed, in their order, not as stems.
      const accepted = candidates.filter(
        (candidate) => typeof candidate === "string" && known?.includes(stemRu(candidate)),
      );
      return c.json({ checked: known !== undefined, accepted });
    });
  },
});
