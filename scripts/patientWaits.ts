import { vi } from "vitest"

/** A wait ends when the thing happens. A second, as Vitest has it, can pass on a busy machine before that. */
const patience = { timeout: 20_000 }

const { waitFor, waitUntil } = vi
// Several files may share what this changes.
if (waitFor.name !== waitPatiently.name) {
  vi.waitFor = waitPatiently
  vi.waitUntil = (check, options) => waitUntil(check, withPatience(options))
}

function waitPatiently<Value>(
  check: () => Value | Promise<Value>,
  options?: Parameters<typeof waitFor>[1]
): Promise<Value> {
  return waitFor(check, withPatience(options))
}

function withPatience(options: Parameters<typeof waitFor>[1] = {}) {
  return typeof options === "number" ? options : { ...patience, ...options }
}
