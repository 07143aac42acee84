import en from "./module-texts/en.json" with { type: "json" }

/** For the translations of each module that edits files. */
export const draftTexts = { en }
