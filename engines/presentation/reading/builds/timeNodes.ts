import {
  forEachChild,
  getAttr,
  getChild,
  getChildArray,
  isTrue,
  localName,
  type XmlNode
} from "../../../office-files/index.ts"

// A "cTn" holds the timing of an element and, in its "childTnLst", the elements that it times.

/** One change that an effect makes: a fade, a move, a new value. */
export interface Behaviour {
  /** The element's local name, such as "animScale". */
  readonly name: string
  readonly element: XmlNode
  /** Its "cBhvr" or "cMediaNode", with the target. */
  readonly common: XmlNode
  readonly timing: XmlNode | undefined
}

export function behaviourNodes(effect: XmlNode | undefined): Behaviour[] {
  const behaviours: Behaviour[] = []
  forEachChild(getChild(effect, "childTnLst"), (name, element) => {
    const common = getChild(element, "cBhvr") ?? getChild(element, "cMediaNode")
    if (common === undefined) return
    behaviours.push({ name: localName(name), element, common, timing: getChild(common, "cTn") })
  })
  return behaviours
}

/** The timings of the "par" elements in the order in which they play. */
export function parallelTimings(timing: XmlNode | undefined): XmlNode[] {
  return getChildArray(getChild(timing, "childTnLst"), "par")
    .map((element) => getChild(element, "cTn"))
    .filter((inner) => inner !== undefined)
}

/** 0 for what waits for something else than time. */
export function startDelayMs(timing: XmlNode | undefined): number {
  return milliseconds(getAttr(getChild(getChild(timing, "stCondLst"), "cond"), "delay")) ?? 0
}

/** Nothing for what lasts until something else ends it. */
export function finiteDuration(timing: XmlNode | undefined): number | undefined {
  return milliseconds(getAttr(timing, "dur"))
}

function readRepeat(timing: XmlNode | undefined): number | "indefinite" {
  const written = getAttr(timing, "repeatCount")
  if (written === "indefinite") return written
  // Written in thousandths.
  return (milliseconds(written) ?? 0) / 1000 || 1
}

interface Repetition {
  readonly repeat: number | "indefinite"
  /** Every pass is followed by one backwards. */
  readonly autoReverse: boolean
}

export function repeatOf(timing: XmlNode | undefined): Repetition {
  return { repeat: readRepeat(timing), autoReverse: isTrue(getAttr(timing, "autoRev")) }
}

/** Without an end it counts once. */
export function passesOf({ repeat, autoReverse }: Repetition): number {
  return (repeat === "indefinite" ? 1 : repeat) * (autoReverse ? 2 : 1)
}

/** Files write whole numbers of 32 bits; longer ones could add up to an infinite time. */
export function milliseconds(written: string | undefined): number | undefined {
  return written !== undefined && /^\d{1,10}$/.test(written) ? Number(written) : undefined
}
