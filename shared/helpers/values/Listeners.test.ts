/*
 * Checks delivery by collecting into one array, `told`, both what the reporter gets and what the
 * listeners hear, so a single comparison at the end covers the order of errors and calls alike.
 */
import { expect, it } from "vitest"
import { Listeners } from "./Listeners.ts"

it("tells everybody, also after one that throws, until they have ended it", () => {
  const told: unknown[] = []
  const listeners = new Listeners<[name: string]>((error) => told.push(error))
  const fault = new Error("a fault")
  const hear = (name: string): void => void told.push(name)
  // It subscribes first, so the two after it are reached only if `tell` catches the error.
  listeners.subscribe(() => {
    throw fault
  })
  // The same function twice makes two entries, each with its own end function. Only the first
  // one's is kept.
  const [endFirst] = [listeners.subscribe(hear), listeners.subscribe(hear)]
  listeners.tell("a")
  endFirst()
  // Ending again must change nothing: if it removed by function instead of by entry, the second
  // subscription would go too and "b" would be missing.
  endFirst()
  listeners.tell("b")
  expect(told).toEqual([fault, "a", "a", fault, "b"])
})
