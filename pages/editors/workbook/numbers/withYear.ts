import { getNumfmtParseValueFilter, numfmt } from "@univerjs/core"
import { getDateStart } from "./getDateStart.ts"

/**
 * Day and month alone mean this year. The grid would take 3/4 for a day in March, whoever writes it, May 12 for a month
 * of 2012, and 3.4. for a text.
 */
export function withYear(text: string, locale: string): string {
  const date = findDate(text, locale)
  if (date === text) return text
  const { z: pattern } = getNumfmtParseValueFilter(date, { locale }) ?? {}
  return pattern && numfmt.isDateFormat(pattern) ? date : text
}

function findDate(text: string, locale: string): string {
  const year = new Date().getFullYear()
  if (/^\p{L}{3,}\.? \d{1,2}$/u.test(text) && locale.startsWith("en")) return `${text}, ${year}`
  const [written, separator = ""] = /^\d{1,2}([/-])\d{1,2}$|^\d{1,2}\.\d{1,2}\.$/.exec(text) ?? []
  if (written && getDateStart(locale) === "day") return text + separator + year
  // Such as "1.Mai".
  return text.replace(/^(\d{1,2}\.)(?=\p{L}{3})/u, "$1 ")
}
