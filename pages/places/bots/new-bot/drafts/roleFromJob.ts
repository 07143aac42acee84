import { toOneLine } from "#shared/helpers/values/toOneLine.ts"
import { NEW_KIVET_LIMITS } from "#shared/service/bots/kivets.ts"

/** What stands below a bot's name has one line. */
export const ROLE_LINE_MAX = Math.min(60, NEW_KIVET_LIMITS.role)

const FIRST_SENTENCE = /^.*?(?:[.!?…؟](?=\s|$)|[。！？])/u
const TRAILING_STOPS = /[.!?…。！？؟\s]+$/u

/** The job in one line: its first sentence, as far as it fits. */
export function roleFromJob(job: string): string {
  const text = toOneLine(job)
  const sentence = (FIRST_SENTENCE.exec(text)?.[0] ?? text).replace(TRAILING_STOPS, "")
  const [first = "", ...rest] = sentence || text
  const role = [first.toUpperCase(), ...rest]
  if (role.length <= ROLE_LINE_MAX) return role.join("")
  const cut = role.slice(0, ROLE_LINE_MAX - 1)
  const lastSpace = cut.lastIndexOf(" ")
  const isWhole = role[cut.length] === " " || lastSpace <= 0
  return `${cut
    .slice(0, isWhole ? undefined : lastSpace)
    .join("")
    .trimEnd()}…`
}
