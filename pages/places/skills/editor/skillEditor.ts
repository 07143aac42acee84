export { loadSkillsList } from "../loadSkillsList.ts"
export { loadSkillPage } from "./loadSkillPage.ts"
export { NewSkillRoute, SkillRoute } from "./SkillEditorRoutes.tsx"
