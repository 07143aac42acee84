const COPY = 13

/** Whether an operation mixes pen and destination, so that what is there must be read. */
export function readsDestination(rop2: number): boolean {
  return ![1, 4, 11, COPY, 16].includes(rop2)
}

/** The pixel that one of the sixteen binary raster operations leaves; a negative one stays as it is. */
export function applyRop2(rop2: number, pen: number, dest: number): number {
  if (rop2 === COPY) return pen
  if (rop2 === 11) return -1
  // The operations are numbered by their truth table, with pen and destination both 0 in the lowest bit.
  const table = rop2 - 1
  let result = 0
  if (table & 1) result |= ~pen & ~dest
  if (table & 2) result |= ~pen & dest
  if (table & 4) result |= pen & ~dest
  if (table & 8) result |= pen & dest
  return result & 0xffffff
}
