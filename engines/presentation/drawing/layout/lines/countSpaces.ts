/** The blanks that justified text widens. */
export function countSpaces(text: string): number {
  let count = 0
  for (let at = text.indexOf(" "); at >= 0; at = text.indexOf(" ", at + 1)) count++
  return count
}
