/*
 * Reads whether an effect plays letter by letter or word by word, and how far apart the units
 * start. The interval is either written as a time or as a share of the effect's duration.
 */
import {
  getAttr,
  getChild,
  isTrue,
  numericAttr,
  type XmlNode
} from "../../../office-files/index.ts"
import type { BuildIteration, BuildTarget } from "./SlideBuild.ts"

/** By "el" the shape moves as a whole, which is no iteration. */
const ITERATE_BY: ReadonlyMap<string, BuildIteration["by"]> = new Map([
  ["lt", "letter"],
  ["wd", "word"]
])

/** `durationMs` is what the effect takes when nothing iterates. */
export function readIterate(
  effect: XmlNode,
  durationMs: number,
  target: BuildTarget
): BuildIteration | undefined {
  const iterate = getChild(effect, "iterate")
  const by = ITERATE_BY.get(getAttr(iterate, "type") ?? "el")
  if (!by || target.kind === "background") return undefined
  const intervalMs = readIntervalMs(iterate, durationMs)
  // Without a positive interval all units would start together, so the effect plays as a whole.
  if (!Number.isFinite(intervalMs) || intervalMs <= 0) return undefined
  return { by, intervalMs, durationMs, backwards: isTrue(getAttr(iterate, "backwards")) }
}

function readIntervalMs(iterate: XmlNode | undefined, durationMs: number): number {
  const absolute = getChild(iterate, "tmAbs")
  if (absolute !== undefined) return numericAttr(absolute, "val") ?? 0
  // 10000 is 10 percent: of 500 ms that makes 50 ms.
  return ((numericAttr(getChild(iterate, "tmPct"), "val") ?? 0) / 100000) * durationMs
}
