/** For an offset behind everything there is. */
export function pastEndMessage({
  kind,
  lines,
  offset
}: {
  readonly kind: "file" | "directory"
  readonly lines: number
  readonly offset: number
}): string {
  // Offsets count from 0, so 3 lines give a last offset of 2. With no lines this would say -1,
  // which is why both kinds have separate words for empty.
  const last = `so the last offset is ${lines - 1}`
  if (kind === "file") {
    const reason = lines === 0 ? "the file is empty" : `it has ${lines} lines, ${last}`
    return `offset ${offset} is past the end of the file: ${reason}`
  }
  const reason =
    lines === 0 ? "the directory is empty" : `the directory has ${lines} entries, ${last}`
  return `offset ${offset} is past the end of the listing: ${reason}`
}
