/** Each id once: at its first place, with its last value. What has no id stays. */
export function uniqueById<Item extends { readonly id?: string | undefined }>(
  items: readonly Item[]
): Item[] {
  const byId = new Map<string | symbol, Item>()
  // A map keeps the place at which a key first came.
  for (const item of items) byId.set(item.id ?? Symbol("no id"), item)
  return [...byId.values()]
}
