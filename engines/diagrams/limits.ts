/**
 * How much a source may ask for. Sources come from answers and files, and a page stands still while it draws
 * them. What goes beyond is refused with a word, or left out where nobody could have read it.
 */
export const limits = {
  /** Blanks in a row. */
  blanks: 200,
  /** Characters of front matter, of a directive, and of what stands in a node's braces. */
  yaml: 10_000,
  /** The largest value of a chart; the smallest is one divided by it. */
  number: 1e100,
  /** Lines on a time axis, for a step that the source chose. */
  ticks: 400,
  /** Days of a Gantt chart whose days off are marked. */
  daysOff: 400,
  packetRows: 2000,
  /** Layers that an edge spans because it was drawn so long. */
  edgeLength: 10
} as const
