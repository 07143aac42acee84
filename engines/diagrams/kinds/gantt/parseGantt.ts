/*
 * Reads a gantt source line by line into the chart that is drawn. Settings give the first values,
 * statements in the source override them, and a line that is no statement is taken as a task.
 * Tasks are only split into texts here; `makeSchedule` turns them into dates once the loop is over
 * and the rules are complete.
 */
import { readSettings } from "../../source/DiagramConfig.ts"
import type { PreparedSource } from "../../source/prepareDiagramSource.ts"
import { readTexts, type DiagramTexts } from "../../source/readTexts.ts"
import { errorAt, readSourceLines, type SourceLine } from "../../source/SourceLines.ts"
import type { TickStep } from "../../time/makeTicks.ts"
import { readTimeUnit } from "../../time/readTimeUnit.ts"
import { makeSchedule, type WrittenTask } from "./makeSchedule.ts"
import { weekdays } from "./readDaysOff.ts"

export interface Task {
  readonly label: string
  /** The index of its section. */
  readonly section: number
  readonly start: Date
  /**
   * Exclusive, and equal to the start for a task without length.
   */
  readonly end: Date
  readonly isDone: boolean
  readonly isActive: boolean
  readonly isCritical: boolean
  readonly isMilestone: boolean
  /** A line through the whole chart. */
  readonly isVertical: boolean
}

export interface GanttChart extends DiagramTexts {
  /**
   * Empty when the source names none; the tasks then carry index 0 all the same.
   */
  readonly sections: readonly string[]
  readonly tasks: readonly Task[]
  /** Days on which nobody works. */
  readonly isOff: (day: Date) => boolean
  readonly axisFormat: string | undefined
  /**
   * Undefined leaves the choice of a step to the renderer.
   */
  readonly tickStep: TickStep | undefined
  readonly isCompact: boolean
  readonly hasAxisOnTop: boolean
  readonly showsToday: boolean
}

/**
 * Words that count as flags only in front of the other parts of a task.
 */
const flags = new Set(["done", "active", "crit", "milestone", "vert"])

export function parseGantt(source: PreparedSource): GanttChart {
  const { rest, texts } = readTexts(source)
  const settings = readSettings(source.config, "gantt")
  const sections: string[] = []
  const written: WrittenTask[] = []
  // Filled in while reading and used after the last line, so a `dateFormat` below the tasks still
  // holds for them.
  const rules = {
    dateFormat: "YYYY-MM-DD",
    excludes: "",
    includes: "",
    includesEnd: false,
    weekend: "saturday"
  }
  let heading = source.title
  let axisFormat = typeof settings["axisFormat"] === "string" ? settings["axisFormat"] : undefined
  let tick = typeof settings["tickInterval"] === "string" ? settings["tickInterval"] : ""
  let firstDay = 0
  let hasAxisOnTop = settings["topAxis"] === true
  let showsToday = true
  for (const line of readSourceLines(rest).slice(1)) {
    // A line that starts with another kind of character leaves the word empty and is read as a
    // task.
    const [, word = "", value = ""] = /^(\w+)\s*(.*)$/.exec(line.text) ?? []
    // A statement without a value does not match here. It ends up as a task and fails there if it
    // has no colon.
    if (
      /^(?:title|dateFormat|axisFormat|tickInterval|excludes|includes|weekday|weekend|section)$/.test(
        word
      ) &&
      value
    ) {
      if (word === "title") heading = value
      else if (word === "section") {
        // What stands before the first section has one without a name.
        if (sections.length === 0 && written.length > 0) sections.push("")
        // The empty name keeps indices in step: after two tasks and then `section A` the list is
        // "" and "A", the early tasks keep 0 and later ones get 1.
        sections.push(value)
      } else if (word === "axisFormat") axisFormat = value
      else if (word === "tickInterval") tick = value
      else if (word === "weekday") firstDay = Math.max(0, weekdays.indexOf(value))
      else if (word === "excludes") rules.excludes += ` ${value}`
      else if (word === "includes") rules.includes += ` ${value}`
      else if (word === "weekend") rules.weekend = value
      else rules.dateFormat = value
    } else if (word === "topAxis") hasAxisOnTop = true
    else if (word === "inclusiveEndDates") rules.includesEnd = true
    else if (word === "todayMarker") showsToday = value !== "off"
    else if (!/^click\s/.test(line.text))
      written.push(readTask(line, Math.max(0, sections.length - 1)))
  }
  const { tasks, isOff } = makeSchedule(written, rules)
  return {
    ...texts(heading),
    sections,
    tasks,
    isOff,
    axisFormat,
    tickStep: readTickStep(tick, firstDay),
    isCompact: settings["displayMode"] === "compact",
    hasAxisOnTop,
    showsToday
  }
}

/** An interval such as "2week". */
function readTickStep(interval: string, firstDay: number): TickStep | undefined {
  // Without a match the word is empty and the count undefined, and the function returns before
  // using the count.
  const [, count, word = ""] = /^(\d+)\s*([a-z]+)$/i.exec(interval) ?? []
  const [unit, factor = 1] = readTimeUnit(word) ?? []
  if (!unit) return undefined
  // A count of 0 is raised to 1. With week read as seven days, "2week" gives 14, and only such a
  // compound unit carries the first weekday along.
  return { unit, count: Math.max(1, Number(count)) * factor, ...(factor > 1 && { firstDay }) }
}

/** `name :flags, id, start, end`, of which only the name and one time must be there. */
function readTask(line: SourceLine, section: number): WrittenTask {
  // The first colon divides, so times such as 10:30 may stand behind it but a name cannot contain
  // one.
  const colon = line.text.indexOf(":")
  if (colon < 0) throw errorAt(line, "A task needs a colon, and behind it when it ends.")
  const parts = line.text
    .slice(colon + 1)
    .split(",")
    .map((part) => part.trim())
  const found = new Set<string>()
  // Stops at the first part that is no flag; a later "done" is an ordinary id or time.
  while (parts.length > 0 && flags.has(parts[0]!)) found.add(parts.shift()!)
  // Parts are told apart by their number alone. "crit, a1, 2024-01-01, 3d" leaves three after the
  // flag: id, start and end. Two are start and end, so an id needs a start beside it, and one is
  // the end. Parts beyond the third are ignored.
  const [id, start, end] =
    parts.length >= 3
      ? parts
      : parts.length === 2
        ? [undefined, ...parts]
        : [undefined, undefined, parts[0]]
  return {
    line,
    section,
    label: line.text.slice(0, colon).trim(),
    flags: found,
    id,
    start,
    end: end ?? ""
  }
}
