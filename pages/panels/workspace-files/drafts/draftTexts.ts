/** For the texts of each module that edits files. */
export { default as draftTexts } from "./module-texts/en.json" with { type: "json" }
