import { toTime } from "../convertSchedule.ts"

/** Reads "9:5", "930", "09:30" and "9:30 am" as times like "09:30". Null for anything else. */
export function parseTypedTime(text: string): string | null {
  const half = /([ap])\.?\s?m\.?\s*$/i.exec(text)
  const typed = text.slice(0, half?.index).trim()
  const [, hour, minute = "00"] =
    /^(\d{1,2}):(\d{1,2})$/.exec(typed) ??
    /^(\d{1,2})(\d{2})$/.exec(typed) ??
    (half && /^(\d{1,2})$/.exec(typed)) ??
    []
  const time = hour === undefined ? null : parseTimeParts(hour, minute)
  return half && time ? toHalfOfDay(time, half[1]!) : time
}

/** "a" and "p" begin "am" and "pm": 07:30 and "p" are 19:30, 12:30 and "a" are 00:30. */
export function toHalfOfDay(time: string, half: string): string {
  const [hour, minute] = time.split(":").map(Number)
  return toTime((hour! % 12) + (half.toLowerCase() === "p" ? 12 : 0), minute!)
}

/** Only a time as it is written: "09:30". */
export function parseTime(text: string): string | null {
  const parts = /^(\d{2}):(\d{2})$/.exec(text)
  return parts && parseTimeParts(parts[1]!, parts[2]!)
}

function parseTimeParts(hour: string, minute: string): string | null {
  return Number(hour) < 24 && Number(minute) < 60 ? toTime(Number(hour), Number(minute)) : null
}
