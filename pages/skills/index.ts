export { loadSkillPage } from "./loadSkillPage.ts"
export { skillRead, skillsListRead } from "./reads.ts"
export { SkillsListSkeleton, SkillsRowSkeleton } from "./SkillsListSkeleton.tsx"
