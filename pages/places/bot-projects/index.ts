export { NewProjectRoutePage, ProjectRoutePage, ProjectsRoutePage } from "./lateProjectPages.ts"
