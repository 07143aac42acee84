/** Takes a text in pieces of any size. What stands behind its last line end is no line yet. */
export function readLines(onLine: (line: string) => void): (piece: string) => void {
  let pending = ""
  return (piece) => {
    const lines = (pending + piece).split("\n")
    pending = lines.pop()!
    for (const line of lines) onLine(line)
  }
}
