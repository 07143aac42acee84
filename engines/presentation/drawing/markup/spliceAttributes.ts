/** Adds attributes to the element that markup begins with. Those of a group reach what is in it. */
export function spliceAttributes(markup: string, attributes: string): string {
  if (attributes === "") return markup
  return markup.replace(/^<[a-z]+/i, (start) => `${start} ${attributes}`)
}
