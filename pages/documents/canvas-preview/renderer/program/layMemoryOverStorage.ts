/**
 * A program's frame has no storage and no cookies, and asking for them throws: whatever expects them
 * would show nothing at all. It gets some that last as long as it runs.
 */
export function layMemoryOverStorage(): void {
  for (const name of ["localStorage", "sessionStorage"]) {
    Object.defineProperty(window, name, { value: new MemoryStorage(), configurable: true })
  }
  const cookies = new Map<string, string>()
  Object.defineProperty(document, "cookie", {
    configurable: true,
    get: () => Array.from(cookies, ([name, value]) => `${name}=${value}`).join("; "),
    set(cookie: unknown) {
      const [pair = "", ...attributes] = String(cookie).split(";")
      const [name = "", ...value] = pair.split("=")
      const isOver = attributes.some((attribute) => /^\s*max-age=(?:0|-\d+)\s*$/i.test(attribute))
      if (isOver) cookies.delete(name.trim())
      else cookies.set(name.trim(), value.join("=").trim())
    }
  })
}

/** Its own properties are what is stored, as in the real one. */
class MemoryStorage {
  [name: string]: unknown

  get length(): number {
    return Object.keys(this).length
  }
  key(index: number): string | null {
    return Object.keys(this)[index] ?? null
  }
  getItem(name: string): string | null {
    return Object.hasOwn(this, name) ? String(this[name]) : null
  }
  setItem(name: string, value: unknown): void {
    Object.defineProperty(this, name, {
      value: String(value),
      configurable: true,
      enumerable: true,
      writable: true
    })
  }
  removeItem(name: string): void {
    delete this[name]
  }
  clear(): void {
    for (const name of Object.keys(this)) delete this[name]
  }
}
