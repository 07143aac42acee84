import { getNumfmtParseValueFilter } from "@univerjs/core"
import { getDateStart } from "./getDateStart.ts"

/** Day and month alone mean this year. The grid would take 3/4 for a day in March, whoever writes it, and 3.4. for a text. */
export function withYear(text: string, locale: string): string {
  const [written, separator = ""] = /^\d{1,2}([/-])\d{1,2}$|^\d{1,2}\.\d{1,2}\.$/.exec(text) ?? []
  if (!written || getDateStart(locale) !== "day") return text
  const date = `${text}${separator}${new Date().getFullYear()}`
  return getNumfmtParseValueFilter(date, { locale }) ? date : text
}
