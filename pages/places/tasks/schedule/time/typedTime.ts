import { toTime } from "../convertSchedule.ts"

/** Reads "9:5", "930" and "09:30" as times like "09:30". Null for anything else. */
export function parseTypedTime(text: string): string | null {
  const typed = text.trim()
  const parts = /^(\d{1,2}):(\d{1,2})$/.exec(typed) ?? /^(\d{1,2})(\d{2})$/.exec(typed)
  return parseTime(typed) ?? (parts && parseTimeParts(parts[1]!, parts[2]!))
}

/** Only a time as it is written: "09:30". */
export function parseTime(text: string): string | null {
  const parts = /^(\d{2}):(\d{2})$/.exec(text)
  return parts && parseTimeParts(parts[1]!, parts[2]!)
}

function parseTimeParts(hour: string, minute: string): string | null {
  return Number(hour) < 24 && Number(minute) < 60 ? toTime(Number(hour), Number(minute)) : null
}
