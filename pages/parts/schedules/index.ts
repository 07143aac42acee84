export {
  cronToHumanReadable,
  type FormatDate,
  type TranslateSchedule
} from "./cronToHumanReadable.ts"
export { useDateFormat } from "./useDateFormat.ts"
