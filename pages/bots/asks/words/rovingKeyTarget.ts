/** Where a key leads in a list of choices. Null for all other keys. */
export function rovingKeyTarget(key: string, from: number, count: number): number | null {
  switch (key) {
    case "ArrowDown":
    case "ArrowRight":
      return (from + 1) % count
    case "ArrowUp":
    case "ArrowLeft":
      return (from - 1 + count) % count
    case "Home":
      return 0
    case "End":
      return count - 1
    default:
      return null
  }
}
