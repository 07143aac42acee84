export { loadSkillEditor } from "./loadSkillEditor.ts"
export { loadSkillsPages } from "./loadSkillsPages.ts"
export { NEW_SKILL_PATH, SKILLS_PATH } from "./skillPaths.ts"
export { useSkillDocumentTitle } from "./useSkillDocumentTitle.ts"
