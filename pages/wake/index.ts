export { watchForWake } from "./watchForWake.ts"
