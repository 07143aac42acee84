import { formatsOf } from "../../../parts/schedules/index.ts"
import type { ThreadCopy } from "./useThreadCopy.ts"

/** When something was said, for whoever reads of it elsewhere or later. */
export function dayAndTime(at: number, { style, dayAt }: ThreadCopy): string {
  const { weekdayAndDate, ownTime } = formatsOf(style)
  return dayAt(weekdayAndDate.format(at), ownTime.format(at))
}
