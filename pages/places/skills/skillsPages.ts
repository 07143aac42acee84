export { loadSkillsList } from "./loadSkillsList.ts"
export { SkillsPage } from "./overview/SkillsPage.tsx"
