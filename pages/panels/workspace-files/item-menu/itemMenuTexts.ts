/** For the texts of each module that shows a `WorkspaceItemMenu`. */
export { default as itemMenuTexts } from "./module-texts/en.json" with { type: "json" }
