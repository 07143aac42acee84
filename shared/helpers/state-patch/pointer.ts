/** What holds other values under keys. */
export type Container = Readonly<Record<string, unknown>> | readonly unknown[]

/** Also of lists that nobody may change, which `Array.isArray` does not tell apart. */
export function isList(value: unknown): value is readonly unknown[] {
  return Array.isArray(value)
}

export function isContainer(value: unknown): value is Container {
  return typeof value === "object" && value !== null
}

/** Only what the container holds itself: nothing of a prototype, and no list's length. */
export function hasKey(container: Container, key: string): boolean {
  return Object.hasOwn(container, key) && !(Array.isArray(container) && key === "length")
}

export function getKey(container: Container, key: string): unknown {
  return hasKey(container, key) ? (container as Readonly<Record<string, unknown>>)[key] : undefined
}

/** The value at a JSON Pointer, if there is one. */
export function getAtPath(path: string, value: unknown): unknown {
  const keys = readPointer(path)
  if (!keys) return undefined
  return keys.reduce<unknown>(
    (found, key) => (isContainer(found) ? getKey(found, key) : undefined),
    value
  )
}

/** The keys that lead to a place, or null for what is no pointer. "/" too names the whole value. */
export function readPointer(path: string): readonly string[] | null {
  if (path === "" || path === "/") return []
  if (!path.startsWith("/")) return null
  return path
    .slice(1)
    .split("/")
    .map((key) => key.replaceAll("~1", "/").replaceAll("~0", "~"))
}

export function escapeKey(key: string): string {
  return key.replaceAll("~", "~0").replaceAll("/", "~1")
}
