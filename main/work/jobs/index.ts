export {
  runUtilityProcessJob,
  UtilityProcessExited,
  type UtilityProcessFailure
} from "./runUtilityProcessJob.ts"
