const SEPARATOR = /[\\/]/
const LEFT_OUT = "…"

/** Leaves out names in the middle until the path fits: people know a folder by its last names. */
export function shortenPath(path: string, fits: (text: string) => boolean): string {
  const separator = SEPARATOR.exec(path)?.[0]
  if (separator === undefined || fits(path)) return path
  const names = path.split(SEPARATOR)
  if (names.length < 3) return path
  const head = [names[0], LEFT_OUT, ""].join(separator)
  for (let count = names.length - 2; count >= 2; count--) {
    const shorter = head + names.slice(-count).join(separator)
    if (fits(shorter)) return shorter
  }
  const shortest = head + names.at(-1)
  return shortest.length < path.length ? shortest : path
}
