export { OpenQuestions } from "./OpenQuestions.ts"
export { orAborted } from "./orAborted.ts"
export { waitAtMost } from "./waitAtMost.ts"
export { whenAborted } from "./whenAborted.ts"
