/** With it comes everything that only the skill editor needs. */
export const loadSkillEditor = () => import("./editor/skillEditor.ts")
