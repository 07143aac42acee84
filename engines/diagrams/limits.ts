/**
 * How much a source may ask for. Sources come from answers and files, and a page stands still while it draws
 * them. What goes beyond is refused with a word, or left out where nobody could have read it.
 */
export const limits = {
  /** In a row. */
  blanks: 200,
  /** The largest value of a chart; the smallest is one divided by it. */
  number: 1e100,
  /** Lines on a time axis, for a step that the source chose. */
  ticks: 400,
  /** Days of a Gantt chart whose days off are marked. */
  daysOff: 400,
  packetRows: 2000
} as const
