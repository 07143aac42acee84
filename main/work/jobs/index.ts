export { runUtilityProcessJob } from "./runUtilityProcessJob.ts"
