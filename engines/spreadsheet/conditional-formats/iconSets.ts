import type { ConditionalFormattingIcon } from "./ConditionalFormattingRule.ts"

/** Sets that the grid draws. It counts the icons from the highest, and those of ratings from the lowest. */
const ICON_SETS: ReadonlySet<string> = new Set([
  "3Arrows",
  "3ArrowsGray",
  "3Flags",
  "3Signs",
  "3Stars",
  "3Symbols",
  "3Symbols2",
  "3TrafficLights1",
  "3TrafficLights2",
  "3Triangles",
  "4Arrows",
  "4ArrowsGray",
  "4Rating",
  "4RedToBlack",
  "4TrafficLights",
  "5Arrows",
  "5ArrowsGray",
  "5Boxes",
  "5Quarters",
  "5Rating"
])

export interface UniverIcon {
  readonly iconType: string
  readonly iconId: string
}

/** Nothing for an icon that the grid lacks. */
export function toUniverIcon({
  iconSet,
  iconId
}: ConditionalFormattingIcon): UniverIcon | undefined {
  if (iconSet === "NoIcons") return { iconType: "EMPTY_ICON_TYPE", iconId: "" }
  const count = Number(iconSet[0])
  if (!ICON_SETS.has(iconSet) || iconId >= count) return undefined
  const fromLowest = iconSet.endsWith("Rating")
  return { iconType: iconSet, iconId: String(fromLowest ? iconId : count - 1 - iconId) }
}
