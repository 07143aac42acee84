import { getAttr, getChild, getChildArray, type XmlNode } from "../../../office-files/index.ts"
import type { ShapeNode } from "../shapes/ShapeNode.ts"
import { findTiming } from "./findTiming.ts"
import { readBuild } from "./readBuild.ts"
import type { SlideBuild } from "./SlideBuild.ts"
import { parallelTimings, startDelayMs } from "./timeNodes.ts"

/** What starts an effect: a click, the one before it, or the end of that one. */
type Trigger = "click" | "with" | "after"

interface GroupedEffect {
  readonly trigger: Trigger
  /** Counted from the start of its group; absent when nothing can be played. */
  readonly build?: Omit<SlideBuild, "step">
}

/**
 * Reads a slide's animations. A click group holds sub-groups, one for each time at which something starts,
 * and these hold the effects:
 *
 *     timing › par › seq "mainSeq" › par (click group) › par (sub-group) › par (effect)
 */
export function parseSlideBuilds(slide: XmlNode, shapes: readonly ShapeNode[]): SlideBuild[] {
  const builds: SlideBuild[] = []
  let step = 0
  let stepEndMs = 0
  for (const group of clickGroups(findTiming(slide))) {
    const effects = groupEffects(group, shapes)
    if (effects[0]?.trigger === "click") {
      step++
      stepEndMs = 0
    }
    const offsetMs = stepEndMs
    for (const { build } of effects) {
      if (!build) continue
      const delayMs = offsetMs + build.delayMs
      builds.push({ ...build, step, delayMs })
      stepEndMs = Math.max(stepEndMs, delayMs + build.durationMs)
    }
  }
  return builds
}

/** Other sequences start when somebody clicks a certain shape, and belong to no step. */
function clickGroups(timing: XmlNode | undefined): readonly XmlNode[] {
  const root = getChild(getChild(getChild(timing, "tnLst"), "par"), "cTn")
  const sequences = getChildArray(getChild(root, "childTnLst"), "seq")
  const main = sequences.find((sequence) =>
    ["mainSeq", undefined].includes(getAttr(getChild(sequence, "cTn"), "nodeType"))
  )
  return getChildArray(getChild(getChild(main, "cTn"), "childTnLst"), "par")
}

export function groupEffects(group: XmlNode, shapes: readonly ShapeNode[]): GroupedEffect[] {
  const effects: GroupedEffect[] = []
  for (const [subGroupIndex, subGroup] of parallelTimings(getChild(group, "cTn")).entries())
    for (const [index, effect] of parallelTimings(subGroup).entries()) {
      const trigger =
        TRIGGERS.get(getAttr(effect, "nodeType")) ??
        inferredTrigger(effects.length, subGroupIndex, index)
      const build = readBuild(effect, startDelayMs(subGroup), shapes)
      effects.push(build ? { trigger, build } : { trigger })
    }
  return effects
}

const TRIGGERS: ReadonlyMap<string | undefined, Trigger> = new Map([
  ["clickEffect", "click"],
  ["withEffect", "with"],
  ["afterEffect", "after"]
])

/** A group waits for a click, and a later sub-group for the end of the one before it. */
function inferredTrigger(effectsBefore: number, subGroupIndex: number, index: number): Trigger {
  if (effectsBefore === 0) return "click"
  return subGroupIndex > 0 && index === 0 ? "after" : "with"
}
