/*
 * Implements `touch`: it works out one time for the whole call, then gives it to each operand. The
 * options go through `readTime`, which hands the text to `readStamp` or `readDate`, or takes the
 * time of a reference file. Parsers report bad text as an invalid `Date`, and `readTime` alone
 * turns that into a message. No file is created or changed until the time is known to be valid.
 */
import { type Command, type CommandContext, defineCommand } from "just-bash"
import { complain } from "../output/CommandResult.ts"
import { runCommand } from "../runningCommand.ts"
import { describeFileError, MISSING } from "./describeFileError.ts"
import { readOptions } from "./readOptions.ts"

const OPTIONS = {
  "no-create": { type: "boolean", short: "c" },
  date: { type: "string", short: "d" },
  reference: { type: "string", short: "r" },
  time: { type: "string", short: "t" },
  // Both times go together here.
  access: { type: "boolean", short: "a" },
  modification: { type: "boolean", short: "m" }
} as const

/** In place of the emulator's `touch`, which leaves out what it doesn't know, and takes the time of now. */
export function createTouchCommand(): Command {
  return defineCommand("touch", (args, context) =>
    runCommand("touch", context, async () => {
      const { fs, cwd } = context
      const { values, operands, problem } = readOptions(args, OPTIONS)
      // An option problem and a bad time are both strings, so one check covers them; past it,
      // `time` is a `Date`.
      const time = problem ?? (await readTime(values, context))
      if (typeof time === "string") return complain("touch", time)
      if (operands.length === 0) return complain("touch", "missing file operand")

      const touch = async (path: string) => {
        if (!(await fs.exists(path))) {
          if (values.has("no-create")) return
          await fs.writeFile(path, "")
          // The write has just given the new file the present time, so only a time that was asked
          // for still needs setting.
          if (!isTimeGiven(values)) return
        }
        await fs.utimes(path, time, time)
      }
      let stderr = ""
      for (const operand of operands) {
        try {
          await touch(fs.resolvePath(cwd, operand))
        } catch (error) {
          stderr += `touch: cannot touch '${operand}': ${describeFileError(error)}\n`
        }
      }
      return { stdout: "", stderr, exitCode: stderr === "" ? 0 : 1 }
    })
  )
}

type Values = ReadonlyMap<keyof typeof OPTIONS, string | true>

function isTimeGiven(values: Values): boolean {
  return values.has("date") || values.has("reference") || values.has("time")
}

/** A text is what is wrong. */
async function readTime(values: Values, context: CommandContext): Promise<Date | string> {
  const { fs, cwd } = context
  // If several are given, `-r` wins over `-t`, and `-t` over `-d`.
  const [reference, stamp, date] = [values.get("reference"), values.get("time"), values.get("date")]
  if (typeof reference === "string") {
    // It is read, and not changed.
    return runCommand("stat", context, () => fs.stat(fs.resolvePath(cwd, reference))).then(
      ({ mtime }) => mtime,
      () => `failed to get attributes of '${reference}': ${MISSING}`
    )
  }
  const asked = stamp ?? date
  if (typeof asked !== "string") return new Date()
  const time = stamp === undefined ? readDate(asked) : readStamp(asked)
  return Number.isNaN(time.getTime()) ? `invalid date format '${asked}'` : time
}

/** "[[CC]YY]MMDDhhmm[.ss]", in UTC as all times of this shell. */
function readStamp(stamp: string): Date {
  // The century is lazy so that ten digits fill the year first: `2401020304` is 2 January 2024,
  // 03:04. A greedy one would take `24` as the century and leave the year out. Without a match the
  // parts are undefined, and the date built from them is invalid.
  const [, century, year, month, day, hour, minute, second = "00"] =
    /^(\d\d)??(\d\d)?(\d\d)(\d\d)(\d\d)(\d\d)(?:\.(\d\d))?$/.exec(stamp) ?? []
  const thisYear = String(new Date().getUTCFullYear())
  // Two digits alone turn at 69: `68` gives 2068, `69` gives 1969.
  const wholeYear =
    year === undefined ? thisYear : `${century ?? (Number(year) < 69 ? "20" : "19")}${year}`
  return new Date(`${wholeYear}-${month}-${day}T${hour}:${minute}:${second}Z`)
}

const DAY_MS = 86_400_000
const UNITS_MS: Readonly<Record<string, number>> = {
  second: 1000,
  sec: 1000,
  minute: 60_000,
  min: 60_000,
  hour: 3_600_000,
  day: DAY_MS,
  week: 7 * DAY_MS
}

function readDate(text: string): Date {
  const now = Date.now()
  const word = text.trim().toLowerCase()
  const days: Readonly<Record<string, number>> = { now: 0, today: 0, yesterday: -1, tomorrow: 1 }
  if (Object.hasOwn(days, word)) return new Date(now + (days[word] ?? 0) * DAY_MS)
  // The unit is lazy so that a plural "s" stays out of it: `2 days ago` gives 2 and `day`.
  const [, sign = "+", count, unit = "", ago] =
    /^([+-]?)\s*(\d{1,9})\s+([a-z]+?)s?(\s+ago)?$/.exec(word) ?? []
  if (count !== undefined && Object.hasOwn(UNITS_MS, unit)) {
    // A minus and "ago" cancel each other: `-2 days ago` lies two days ahead.
    const isBefore = (sign === "-") !== (ago !== undefined)
    return new Date(now + (isBefore ? -1 : 1) * Number(count) * (UNITS_MS[unit] ?? 0))
  }
  if (/^@-?\d{1,12}$/.test(word)) return new Date(Number(word.slice(1)) * 1000)
  // Without a zone it is UTC.
  const iso = /^\d{4}-\d\d-\d\d([ t]\d\d:\d\d(:\d\d(\.\d+)?)?)?$/.test(word)
  // `2024-01-02 03:04` becomes `2024-01-02T03:04Z`. A date alone gets no "Z", as `Date` reads that
  // form as UTC already.
  return new Date(
    iso ? `${word.replace(" ", "t")}${word.length > 10 ? "z" : ""}`.toUpperCase() : text
  )
}
