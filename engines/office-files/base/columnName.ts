/** 1 is A, 27 is AA. */
export function columnName(column: number): string {
  const rest = (column - 1) % 26
  const letter = String.fromCodePoint(65 + rest)
  // 52 has rest 25, Z, and passes on 1, giving AZ.
  return column > 26 ? columnName((column - 1 - rest) / 26) + letter : letter
}
