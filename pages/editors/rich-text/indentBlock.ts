/** Begins the first line with a sign, such as that of a list's item, and the others with what stands below it. */
export function indentBlock(text: string, first: string, others: string): string {
  // A blank line ends a quote, but not the item of a list.
  return first + text.replace(others.trim() ? /\n/g : /\n(?!\n)/g, `\n${others}`)
}
