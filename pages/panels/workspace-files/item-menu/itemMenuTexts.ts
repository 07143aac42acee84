import en from "./module-texts/en.json" with { type: "json" }

/** For the translations of each module that shows a `WorkspaceItemMenu`. */
export const itemMenuTexts = { en }
