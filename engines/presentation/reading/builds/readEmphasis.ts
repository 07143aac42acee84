/*
 * Reads what an emphasis effect changes in its target: scale, rotation or opacity. Each behaviour
 * is first tried for a change, duplicate fades are then dropped, and what remains gets its own
 * delay, duration and repetition beside those of the whole effect. The total length is worked out
 * afterwards from that result and from the end of all behaviours.
 */
import {
  getAttr,
  getChild,
  getChildArray,
  numericAttr,
  textOf,
  type XmlNode
} from "../../../office-files/index.ts"
import type { BuildEmphasis, EmphasisBehaviour, EmphasisChange } from "./SlideBuild.ts"
import {
  type Behaviour,
  finiteDuration,
  milliseconds,
  passesOf,
  repeatOf,
  startDelayMs
} from "./timeNodes.ts"

export function readEmphasis(
  effect: XmlNode,
  behaviours: readonly Behaviour[]
): BuildEmphasis | undefined {
  const changes = behaviours.flatMap((behaviour) => {
    const change = readEmphasisChange(behaviour)
    return change ? [{ behaviour, change }] : []
  })
  // Files say the same fade twice, once for readers that know no "style.opacity".
  const hasStyledOpacity = changes.some(
    ({ behaviour, change }) => change.kind === "opacity" && behaviour.name !== "animEffect"
  )
  const kept = changes.filter(
    ({ behaviour }) => !(hasStyledOpacity && behaviour.name === "animEffect")
  )
  // Without a change there is no emphasis, and the caller falls back to the plain end of the
  // behaviours.
  if (kept.length === 0) return undefined
  return {
    behaviours: kept.map(({ behaviour, change }) => emphasisBehaviour(behaviour, change)),
    ...repeatOf(effect)
  }
}

export function emphasisBehaviour(
  { name, timing }: Behaviour,
  change: EmphasisChange
): EmphasisBehaviour {
  const delayMs = startDelayMs(timing)
  // A value that is set takes no time, so a written duration or repetition is ignored.
  if (name === "set") return { change, delayMs, durationMs: 0, repeat: 1, autoReverse: false }
  const { repeat, autoReverse } = repeatOf(timing)
  return {
    change,
    delayMs,
    durationMs: finiteDuration(timing) ?? 0,
    // Without an end only the whole emphasis repeats.
    repeat: repeat === "indefinite" ? 1 : repeat,
    autoReverse
  }
}

export function readEmphasisChange({
  name,
  element,
  common
}: Behaviour): EmphasisChange | undefined {
  switch (name) {
    case "animScale": {
      const by = getChild(element, "by")
      const x = factor(by, "x")
      const y = factor(by, "y")
      return by === undefined || x === undefined || y === undefined
        ? undefined
        : { kind: "scale", x, y }
    }
    case "animRot": {
      const by = numericAttr(element, "by")
      // Written in 60000ths of a degree: 5400000 is a quarter turn, 90.
      return by === undefined ? undefined : { kind: "rotate", degrees: by / 60000 }
    }
    case "set":
    case "anim": {
      const attribute = getChild(getChild(common, "attrNameLst"), "attrName")
      if (attribute === undefined || textOf(attribute).trim() !== "style.opacity") return undefined
      return opacityChange(animatedTo(element))
    }
    case "animEffect": {
      if (getAttr(element, "filter") !== "image") return undefined
      return opacityChange(/opacity *: *([\d.eE+-]+)/.exec(getAttr(element, "prLst") ?? "")?.[1])
    }
    default:
      return undefined
  }
}

/**
 * An axis that isn't written keeps its size, 1. One that is written but can't be read gives
 * undefined, which voids the whole scale instead of distorting the shape. 150000 gives 1.5.
 */
function factor(by: XmlNode | undefined, name: "x" | "y"): number | undefined {
  if (getAttr(by, name) === undefined) return 1
  const written = numericAttr(by, name)
  return written === undefined ? undefined : written / 100000
}

/** The value in the end: the element's own, or that of its latest key frame. */
function animatedTo(element: XmlNode): string | undefined {
  const to = getAttr(element, "to")
  if (to !== undefined) return to
  // Starting at -1 lets a frame at 0 replace the element's own "to" child, which counts only when
  // there are no frames. Frames without a readable time count as 0, and of two at the same time
  // the later one in the file wins.
  let latest: { readonly at: number; readonly value: XmlNode | undefined } = {
    at: -1,
    value: getChild(element, "to")
  }
  for (const frame of getChildArray(getChild(element, "tavLst"), "tav")) {
    const at = milliseconds(getAttr(frame, "tm")) ?? 0
    if (at >= latest.at) latest = { at, value: getChild(frame, "val") }
  }
  return ["strVal", "fltVal", "intVal"]
    .map((kind) => getAttr(getChild(latest.value, kind), "val"))
    .find((value) => value !== undefined)
}

function opacityChange(written: string | undefined): EmphasisChange | undefined {
  // Number("") would be 0 and hide the shape, so blank text becomes NaN and gives no change.
  // Numbers out of range are clamped: 1.4 becomes 1.
  const opacity = written === undefined || written.trim() === "" ? NaN : Number(written)
  return Number.isFinite(opacity)
    ? { kind: "opacity", opacity: Math.min(1, Math.max(0, opacity)) }
    : undefined
}

/** `endMs` is where the effect's behaviours end, those without a change included. */
export function emphasisDurationMs(endMs: number, emphasis: BuildEmphasis): number {
  // Starting from `endMs` keeps a longer behaviour without a change in the cycle. With an end of
  // 800 ms, a change of 500 ms that also runs back makes the cycle 1000 ms, and three repeats of
  // the whole make 3000 ms.
  const cycleMs = emphasis.behaviours.reduce(
    (latest, behaviour) =>
      Math.max(latest, behaviour.delayMs + behaviour.durationMs * passesOf(behaviour)),
    endMs
  )
  return cycleMs * passesOf(emphasis)
}
