/** Those whose name holds the text, however it is written. */
export function findByName<Item extends { readonly name: string }>(
  items: readonly Item[],
  text = ""
): readonly Item[] {
  const sought = text.trim().toLowerCase()
  return items.filter(({ name }) => name.toLowerCase().includes(sought))
}
