/**
 * How much a source may ask for. Sources come from answers and files, and a page stands still while it draws
 * them. What goes beyond is refused with a word, or left out where nobody could have read it.
 */
export const limits = {
  /** Characters of a source, and its lines that are not empty. */
  characters: 200_000,
  lines: 10_000,
  /** Nodes, edges or events, of which a line may hold many. */
  items: 10_000,
  /** How deep things stand in each other. */
  depth: 100,
  /** Borders of groups that edges cross, all edges together. */
  crossings: 50_000,
  /** Places where edges pass a layer, beyond which the longest ones go straight through. */
  passes: 12_000,
  /** Characters of a drawing: a page has to hold all of it. */
  drawing: 10_000_000,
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
  /** Points of a quadrant chart whose names look for a free place. */
  placedLabels: 1000,
  /** Layers that an edge spans because it was drawn so long. */
  edgeLength: 10
} as const

/** What a failure says where a source goes beyond. */
export const tooDeep = `No more than ${limits.depth} things can stand in each other.`
export const tooMany = `A diagram can hold ${limits.items} things at most.`
