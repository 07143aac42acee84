/*
 * Draws a parsed gantt chart as SVG. Everything is measured first, because the width of the
 * section names and axis labels decides where the plot begins, and `xOf` maps times from there.
 * `placeRows` settles the vertical layout. The parts are then appended from back to front, since
 * later SVG elements cover earlier ones: sections, days off, axis, tasks and the line for today.
 */
import { limits } from "../../limits.ts"
import type { DrawingOptions, RenderResult } from "../../RenderOptions.ts"
import { finishDrawing } from "../../svg/finishDrawing.ts"
import { formatNumber as n } from "../../svg/formatNumber.ts"
import { renderLabel, renderLeftAlignedLabel } from "../../svg/renderLabel.ts"
import { seriesGround } from "../../svg/seriesColor.ts"
import type { MeasuredLabel } from "../../text/Label.ts"
import { measureLabel } from "../../text/measureLabel.ts"
import { TextStyle } from "../../text/TextStyle.ts"
import { chooseTickStep, makeTicks, type TickStep } from "../../time/makeTicks.ts"
import { TIME_UNITS } from "../../time/timeUnits.ts"
import { writeDate } from "../../time/writeDate.ts"
import type { GanttChart, Task } from "./parseGantt.ts"

/**
 * The whole time range is stretched or squeezed to this width, however long it is.
 */
const plotWidth = 640
const rowHeight = 28
const barHeight = 20
const axisHeight = 24
const sectionLimit = 150

export function renderGantt(chart: GanttChart, options: DrawingOptions): RenderResult {
  const { fontSize, measurer } = options
  const size = fontSize * 0.75
  const measure = (text: string) => measureLabel(text, { measurer, size })
  const { tasks, sections } = chart
  const times = tasks.flatMap(({ start, end }) => [start.getTime(), end.getTime()])
  // Without tasks both ends start from 0. Keeping the end at least a millisecond later saves `xOf`
  // from dividing by zero.
  const start = times.reduce((least, time) => Math.min(least, time), times[0] ?? 0)
  const end = Math.max(
    times.reduce((most, time) => Math.max(most, time), start),
    start + 1
  )
  const sectionLabels = sections.map((name) =>
    measureLabel(name, { measurer, size, limit: sectionLimit, style: TextStyle.bold })
  )
  const axis = readAxis(chart, new Date(start), new Date(end), measure)
  // The first and the last date reach half beyond the chart.
  const edge = [
    ...axis.map(({ label }) => label),
    ...tasks.flatMap(({ label, isVertical }) => (isVertical ? measure(label) : []))
  ].reduce((most, { width }) => Math.max(most, width / 2), 0)
  const left = sectionLabels.reduce((most, { width }) => Math.max(most, width + 20), edge)
  // The start lands on `left`, the end on `left + 640`, and the middle of the range on `left +
  // 320`.
  const xOf = (time: Date) => left + ((time.getTime() - start) / (end - start)) * plotWidth
  const { rows, rowCount, tops } = placeRows(chart, sectionLabels)
  const plotTop = chart.hasAxisOnTop ? axisHeight : 0
  const plotBottom = plotTop + rowCount * rowHeight

  let body = ""
  for (const [section, label] of sectionLabels.entries()) {
    // The last section has no successor and ends with the last row.
    const [from, to] = [tops[section] ?? 0, tops[section + 1] ?? rowCount]
    const y = plotTop + from * rowHeight
    const height = (to - from) * rowHeight
    if (section % 2 === 0) {
      body += `<rect x="0" y="${n(y)}" width="${n(left + plotWidth)}" height="${n(height)}" fill="var(--_n)"/>`
    }
    body += renderLeftAlignedLabel(label, 4, y + (height - label.height) / 2)
  }
  body += renderDaysOff(chart, new Date(start), new Date(end), xOf, plotTop, plotBottom)
  const lines = axis.map(({ time }) => `M${n(xOf(time))} ${plotTop}V${n(plotBottom)}`)
  body += `<path d="${lines.join("")}" stroke="var(--_r)"/>`
  const axisY = chart.hasAxisOnTop ? axisHeight / 2 : plotBottom + axisHeight / 2
  for (const { time, label } of axis)
    body += renderLabel(label, xOf(time), axisY, ' fill="var(--_m)"')

  let right = left + plotWidth + edge
  for (const [index, task] of tasks.entries()) {
    // The middle of the row, around which the bar and its label are centred.
    const y = plotTop + rows[index]! * rowHeight + rowHeight / 2
    const [x1, x2] = [xOf(task.start), xOf(task.end)]
    const label = measure(task.label)
    // Only the start counts here. The label goes into a strip below the axis, for which the height
    // gets extra room at the end.
    if (task.isVertical) {
      body +=
        `<path d="M${n(x1)} ${plotTop}V${n(plotBottom)}" stroke="var(--_2)" stroke-width="1.5"/>` +
        renderLabel(label, x1, plotBottom + axisHeight + label.height / 2, ' fill="var(--_2)"')
      continue
    }
    body += renderBar(task, x1, x2, y)
    // Six units must remain on either side of the text.
    const isInside = !task.isMilestone && label.width + 12 < x2 - x1
    const afterBar = (task.isMilestone ? x1 + barHeight / 2 : x2) + 6
    // With the plot from 100 to 740, a bar from 600 to 700 is too short for a label 120 wide. To
    // the right it would reach 826, so it goes to the left and starts at 474. If the left lacks
    // room as well, it stays on the right.
    const beforeBar = x1 - (task.isMilestone ? barHeight / 2 : 0) - 6
    // Next to the bar, on the side that has the room.
    const isBefore =
      !isInside && afterBar + label.width > left + plotWidth && beforeBar - label.width > left
    const textLeft = isInside
      ? (x1 + x2 - label.width) / 2
      : isBefore
        ? beforeBar - label.width
        : afterBar
    // Beside its bar, the lines of the axis would run through it.
    const halo = ' stroke="var(--_g)" stroke-width="3" paint-order="stroke"'
    const look = !isInside ? halo : task.isDone ? "" : ' fill="var(--_g)"'
    body += renderLeftAlignedLabel(label, textLeft, y - label.height / 2, look)
    // A label may stick out of the plot, and the drawing grows with it.
    right = Math.max(right, textLeft + label.width)
  }
  const now = Date.now()
  // Outside the range the line would fall beyond the plot.
  if (chart.showsToday && now > start && now < end) {
    const x = n(xOf(new Date(now)))
    body += `<path d="M${x} ${plotTop}V${n(plotBottom)}" stroke="var(--_2)" stroke-dasharray="4 3"/>`
  }
  const hasLines = tasks.some(({ isVertical }) => isVertical)
  const height = plotBottom + axisHeight + (hasLines ? axisHeight : 0)
  return finishDrawing({ kind: "gantt", content: body, width: right, height }, chart, options)
}

/**
 * The row of each task, how many there are, and the first one of each section, which has as many as its
 * tasks or its name need.
 */
function placeRows(
  { tasks, sections, isCompact }: GanttChart,
  sectionLabels: readonly MeasuredLabel[]
) {
  // Indexed like the tasks, not in order of rows.
  const rows: number[] = []
  const tops: number[] = []
  let next = 0
  // Runs once even without sections, for the tasks that carry index 0.
  for (let section = 0; section < Math.max(1, sections.length); section++) {
    tops.push(next)
    // Compact charts put tasks that do not overlap into one row.
    const ends: number[] = []
    for (const [index, task] of tasks.entries()) {
      if (task.section !== section) continue
      if (task.isVertical) {
        // Takes no row of its own; an entry is still set so that the list has no gaps.
        rows[index] = next
        continue
      }
      // Only the end of the last task in a row is known, and touching counts as free. In source
      // order, tasks over 1–3, 2–5 and 3–4 get rows 0, 1 and 0.
      const free = isCompact ? ends.findIndex((end) => end <= task.start.getTime()) : -1
      const row = free < 0 ? ends.length : free
      ends[row] = task.end.getTime()
      rows[index] = next + row
    }
    const label = sectionLabels[section]
    // A named section keeps a row even without tasks, and a label 40 high needs two rows of 28.
    next += Math.max(ends.length, label ? 1 : 0, Math.ceil((label?.height ?? 0) / rowHeight))
  }
  return { rows, rowCount: next, tops }
}

function renderBar(task: Task, x1: number, x2: number, y: number): string {
  const color = seriesGround(task.isCritical ? 1 : 0)
  const look = task.isDone
    ? `fill="var(--_a)" stroke="${task.isCritical ? color : "var(--_b)"}"`
    : `fill="${color}"${task.isActive ? ' stroke="var(--_t)" stroke-width="1.5"' : ""}`
  if (task.isMilestone) {
    // The diamond is centred on the start and drawn clockwise from its top; the end of the task
    // plays no part.
    const half = barHeight / 2 - 2
    return `<path d="M${n(x1)} ${n(y - half)}l${half} ${half}l-${half} ${half}l-${half} -${half}Z" ${look}/>`
  }
  const corner = `x="${n(x1)}" y="${n(y - barHeight / 2)}"`
  // A task without length would otherwise be invisible.
  return `<rect ${corner} width="${n(Math.max(x2 - x1, 2))}" height="${barHeight}" rx="3" ${look}/>`
}

function renderDaysOff(
  { isOff }: GanttChart,
  start: Date,
  end: Date,
  xOf: (time: Date) => number,
  top: number,
  bottom: number
): string {
  // A copy, because the units change the date they are given.
  let day = new Date(start)
  TIME_UNITS.day.floor(day)
  // The loop below goes day by day, so very long charts go without this shading.
  if ((end.getTime() - day.getTime()) / TIME_UNITS.day.ms > limits.daysOff) return ""
  let path = ""
  while (day < end) {
    const next = new Date(day)
    TIME_UNITS.day.offset(next, 1)
    if (isOff(day)) {
      // The first and the last day may reach past the chart and are cut to its range.
      const [x1, x2] = [Math.max(xOf(day), xOf(start)), Math.min(xOf(next), xOf(end))]
      path += `M${n(x1)} ${top}H${n(x2)}V${n(bottom)}H${n(x1)}Z`
    }
    day = next
  }
  return path && `<path d="${path}" fill="var(--_a)"/>`
}

/** The times at which a line runs through the chart, with what stands below some of them. */
function readAxis(
  chart: GanttChart,
  start: Date,
  end: Date,
  measure: (text: string) => MeasuredLabel
): readonly { readonly time: Date; readonly label: MeasuredLabel }[] {
  // One sample stands for the width of all labels.
  const widest = measure(chart.axisFormat ? writeDate(chart.axisFormat, end) : "28 Sep")
  // A sample 40 wide allows 640 / 56, so 11 labels.
  const most = Math.max(2, Math.floor(plotWidth / (widest.width + 16)))
  const step = chooseTickStep(start, end, most, chart.tickStep)
  const ticks = makeTicks(start, end, step)
  // A step of the source's own may be too short for every label.
  const every = Math.max(1, Math.ceil(ticks.length / most))
  // With 30 ticks and room for 11, each third is labelled. The rest keep their line and get an
  // empty text.
  return ticks.map((time, index) => {
    const text = writeDate(chart.axisFormat ?? chooseFormat(step, time), time)
    return { time, label: measure(index % every === 0 ? text : "") }
  })
}

/** The larger unit is named where it begins. */
function chooseFormat({ unit }: TickStep, tick: Date): string {
  switch (unit) {
    case "year":
      return "%Y"
    case "month":
      // January shows the year instead of its own name.
      return tick.getMonth() === 0 ? "%Y" : "%b"
    case "day":
      return "%-d %b"
    case "hour":
    case "minute":
      // Neither number is negative, so the sum is 0 only at midnight.
      return tick.getHours() + tick.getMinutes() === 0 ? "%-d %b" : "%H:%M"
    case "second":
      return "%H:%M:%S"
    case "millisecond":
  }
  return "%S.%L"
}
