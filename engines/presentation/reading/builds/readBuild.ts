/*
 * Turns one effect's "cTn" into a build without its step: when it starts, how long it takes, what
 * it targets and how it looks. The behaviours under the effect are gathered once, and from them
 * come the target, the end time and the emphasis or path. The times build on each other: the
 * behaviours' end leads to the length of one unit, which the iteration needs for its interval, and
 * the iteration then stretches the total.
 */
import {
  getAttr,
  getChild,
  hasChild,
  withoutUndefined,
  type XmlNode
} from "../../../office-files/index.ts"
import type { ShapeNode } from "../shapes/ShapeNode.ts"
import { readEffect } from "./readEffect.ts"
import { emphasisDurationMs, readEmphasis } from "./readEmphasis.ts"
import { readIterate } from "./readIterate.ts"
import { readPath } from "./readPath.ts"
import type { BuildTarget, SlideBuild } from "./SlideBuild.ts"
import { textUnits } from "./textUnits.ts"
import {
  type Behaviour,
  behaviourNodes,
  finiteDuration,
  passesOf,
  repeatOf,
  startDelayMs
} from "./timeNodes.ts"

const PRESET_CLASSES: ReadonlyMap<string | undefined, SlideBuild["presetClass"]> = new Map([
  ["entr", "entrance"],
  ["exit", "exit"],
  ["emph", "emphasis"],
  ["path", "path"]
])

/** `effect` is the effect's "cTn". Without a target there is nothing to play. */
export function readBuild(
  effect: XmlNode,
  subGroupDelayMs: number,
  shapes: readonly ShapeNode[]
): Omit<SlideBuild, "step"> | undefined {
  const behaviours = behaviourNodes(effect)
  const target = readTarget(behaviours)
  if (!target) return undefined
  const presetClass = PRESET_CLASSES.get(getAttr(effect, "presetClass")) ?? "other"
  const emphasis = presetClass === "emphasis" ? readEmphasis(effect, behaviours) : undefined
  const endMs = behavioursEndMs(behaviours)
  const unitDurationMs = emphasis ? emphasisDurationMs(endMs, emphasis) : endMs
  const iterate = readIterate(effect, unitDurationMs, target)
  // The first unit adds no wait, so n units add n - 1 intervals: 5 words, 100 ms apart and 500 ms
  // each, take 500 + 4 * 100 = 900 ms. With 0 units the lower bound keeps the build from getting
  // shorter than one unit.
  const laterUnits = iterate ? Math.max(0, textUnits(shapes, target, iterate.by) - 1) : 0
  return withoutUndefined({
    delayMs: subGroupDelayMs + startDelayMs(effect),
    durationMs: unitDurationMs + laterUnits * (iterate?.intervalMs ?? 0),
    presetClass,
    target,
    effect: readEffect(presetClass, getAttr(effect, "presetID"), getAttr(effect, "presetSubtype")),
    iterate,
    emphasis,
    path: presetClass === "path" ? readPath(behaviours) : undefined
  })
}

/** The first behaviour that names a shape speaks for all. */
export function readTarget(behaviours: readonly Behaviour[]): BuildTarget | undefined {
  for (const { common } of behaviours) {
    const shape = getChild(getChild(common, "tgtEl"), "spTgt")
    const nodeId = getAttr(shape, "spid")
    if (nodeId === undefined) continue
    if (hasChild(shape, "bg")) return { kind: "background", nodeId }
    const range = getChild(getChild(shape, "txEl"), "pRg")
    const [start, end] = [getAttr(range, "st"), getAttr(range, "end")].map(paragraphIndex)
    // Both ends must be readable and in order; otherwise, as with 3 to 1, the build takes the
    // whole shape.
    return start !== undefined && end !== undefined && start <= end
      ? { kind: "paragraphs", nodeId, start, end }
      : { kind: "shape", nodeId }
  }
  return undefined
}

function paragraphIndex(written: string | undefined): number | undefined {
  return written !== undefined && /^\d{1,10}$/.test(written) ? Number(written) : undefined
}

/** Played once: only emphasis can be repeated. */
function behavioursEndMs(behaviours: readonly Behaviour[]): number {
  // A delay of 200 ms and a duration of 500 ms with a way back end at 200 + 500 * 2 = 1200 ms.
  const ends = behaviours.map(({ name, timing }) => {
    // A value is set at once, whatever its duration, and nobody waits for films, which don't play.
    const isInstant = name === "set" || name === "cmd" || name === "audio" || name === "video"
    const durationMs = isInstant ? 0 : (finiteDuration(timing) ?? 0)
    return startDelayMs(timing) + durationMs * passesOf(repeatOf(timing))
  })
  return ends.reduce((latest, end) => Math.max(latest, end), 0)
}
