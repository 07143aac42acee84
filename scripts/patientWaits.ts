import { vi } from "vitest"

/** A wait ends when the thing happens. A second, as Vitest has it, can pass on a busy machine before that. */
const patience = { timeout: 20_000 }

const { waitFor, waitUntil } = vi
vi.waitFor = (check, options) => waitFor(check, withPatience(options))
vi.waitUntil = (check, options) => waitUntil(check, withPatience(options))

function withPatience(options: Parameters<typeof waitFor>[1] = {}) {
  return typeof options === "number" ? options : { ...patience, ...options }
}
