/*
 * Runs the same random operations on a real folder and on the layer, and expects both to succeed,
 * fail and look alike. The real folder is a twin copied from the layer's root, so the root itself
 * must stay as it was.
 */
import { cpSync, rmSync } from "node:fs"
import { expect, it, onTestFinished } from "vitest"
import { aLayer } from "./fixtures/aLayer.ts"
import { randomOperations, readDisk, readLayer } from "./fixtures/randomOperations.ts"

const FILES = {
  "a/a": "aa",
  "a/b/a": "aba",
  "a/b/b": "abb",
  "b/a/c": "bac",
  "b/d": "bd",
  c: "c"
}
const OPERATIONS = 30
const seeds = Array.from({ length: 40 }, (_, index) => index + 1)

it.each(seeds)("shows what a real folder shows after the same operations (%i)", async (seed) => {
  const { files, root } = aLayer(FILES)
  const untouched = readDisk(root)
  const twin = `${root}.twin`
  cpSync(root, twin, { recursive: true })
  onTestFinished(() => rmSync(twin, { recursive: true }))

  const script: string[] = []
  for (const { told, canRun, onDisk, inLayer } of randomOperations(seed, twin)) {
    if (canRun?.(twin) === false) continue
    // The async wrapper turns a synchronous throw of onDisk into a rejection, which succeeds
    // counts as false.
    const isDone = await succeeds(async () => onDisk(twin))
    script.push(`${told}${isDone ? "" : " (fails)"}`)
    expect(await succeeds(() => inLayer(files)), script.join("\n")).toBe(isDone)
    // Failed operations count too. 30 is a multiple of 5, so the state after the last operation is
    // still compared.
    if (script.length % 5 === 0) {
      expect(await readLayer(files), script.join("\n")).toEqual(readDisk(twin))
    }
    if (script.length === OPERATIONS) break
  }
  expect(readDisk(root)).toEqual(untouched)
})

async function succeeds(run: () => Promise<void>): Promise<boolean> {
  return run().then(
    () => true,
    () => false
  )
}
