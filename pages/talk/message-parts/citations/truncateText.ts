/** The first words of a text with the white space between them, without a mark where it is cut. */
export function truncateText(text: string, maxWords: number): string {
  let words = 0
  for (const { 0: piece, index } of text.matchAll(/\s+|\S+/g)) {
    if (piece.trim()) words++
    if (words >= maxWords) return text.slice(0, index + piece.length)
  }
  return text
}
