export type PathToken =
  | { readonly command: string }
  /** A number on no axis is an angle or a flag of an arc. */
  | { readonly value: number; readonly axis: "x" | "y" | null }

const arcAxes = ["x", "y", null, null, null, "x", "y"] as const

/** The letters and numbers of path data that keeps them apart by blanks or commas. */
export function pathTokens(data: string): readonly PathToken[] {
  let command = ""
  let numbers = 0
  return data
    .split(/[\s,]+/)
    .filter((piece) => piece !== "")
    .map((piece) => {
      if (/^[a-z]$/i.test(piece)) {
        command = piece.toUpperCase()
        numbers = 0
        return { command: piece }
      }
      const count = numbers++
      const axis = command === "A" ? arcAxes[count % arcAxes.length]! : count % 2 === 0 ? "x" : "y"
      return { value: Number(piece), axis }
    })
}
