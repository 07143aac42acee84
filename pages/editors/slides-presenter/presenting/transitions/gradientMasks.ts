// A mask three times as large as the slide moves across it: a soft edge, without a new picture for each frame.

const WIPE_STOPS = ["37.5%", "62.5%"] as const
/** Where the slide's halves just meet at the beginning and at the end. */
const SPLIT_STOPS = ["41.667%", "58.333%"] as const

const SIDES = { l: "left", r: "right", u: "top", d: "bottom" } as const

export function wipeKeyframes(direction: keyof typeof SIDES): Keyframe[] {
  const isHorizontal = direction === "l" || direction === "r"
  const positions = direction === "r" || direction === "d" ? ["100%", "0%"] : ["0%", "100%"]
  return positions.map((position) => ({
    maskImage: `linear-gradient(to ${SIDES[direction]}, #000 ${WIPE_STOPS[0]}, transparent ${WIPE_STOPS[1]})`,
    maskRepeat: "no-repeat",
    maskSize: isHorizontal ? "300% 100%" : "100% 300%",
    maskPosition: isHorizontal ? `${position} 0%` : `0% ${position}`
  }))
}

export function splitKeyframes(orientation: "horz" | "vert", direction: "in" | "out"): Keyframe[] {
  const isHorizontal = orientation === "horz"
  const side = isHorizontal ? "bottom" : "right"
  const [from, to] = SPLIT_STOPS
  const first = `linear-gradient(to ${side}, #000 ${from}, transparent ${to})`
  const second = `linear-gradient(to ${side}, transparent ${from}, #000 ${to})`
  const closed = ["37.5%", "62.5%"]
  const open = ["87.5%", "12.5%"]
  const isOut = direction === "out"
  return (isOut ? [closed, open] : [open, closed]).map((positions) => ({
    maskImage: isOut ? `${second}, ${first}` : `${first}, ${second}`,
    maskComposite: isOut ? "intersect" : "add",
    maskRepeat: "no-repeat",
    maskSize: isHorizontal ? "100% 300%" : "300% 100%",
    maskPosition: positions
      .map((position) => (isHorizontal ? `0% ${position}` : `${position} 0%`))
      .join(", ")
  }))
}
