export { loadSkillsList } from "../loadSkillsList.ts"
export { loadSkillPage } from "./loadSkillPage.ts"
export { LocalSkillRoute, NewLocalSkillRoute } from "../local/LocalSkillRoutes.tsx"
export { NewSkillRoute, SkillRoute } from "./SkillEditorRoutes.tsx"
