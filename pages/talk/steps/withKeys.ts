/** For lists whose items may have the same name: each name with its place in the list is a key. */
export const withKeys = <Item>(
  items: readonly Item[],
  getName: (item: Item) => string,
  separator = ":"
): readonly (readonly [key: string, item: Item])[] =>
  items.map((item, index) => [`${getName(item)}${separator}${index}`, item])
