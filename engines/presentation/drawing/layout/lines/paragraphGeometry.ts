import type { TabStop } from "../../../reading/text/TextBody.ts"
import { emuToPixels } from "../../markup/emuToPixels.ts"
import type { RendererParagraphProperties } from "../../model/RendererText.ts"

/** One inch. */
export const DEFAULT_TAB_SIZE_PX = 96

/** As many as a file may hold. */
const MOST_TAB_STOPS = 32

/** Where a paragraph's lines begin, in pixels from the side where its text begins. */
export interface ParagraphGeometry {
  readonly firstLineStart: number
  /** Of the other lines. */
  readonly lineStart: number
  readonly tabStops: readonly number[]
  readonly bulletStart: number
  /** Of the tab stops that text doesn't begin at, by their places. */
  readonly tabAligns?: ReadonlyMap<number, TabStop["align"]>
  readonly defaultTabSize?: number
}

export const NO_INDENT: ParagraphGeometry = {
  firstLineStart: 0,
  lineStart: 0,
  tabStops: [],
  bulletStart: 0
}

export function paragraphGeometry(
  props: RendererParagraphProperties,
  bulletWidth = 0
): ParagraphGeometry {
  const lineStart = emuToPixels(props.marginLeft ?? 0)
  const indent = emuToPixels(props.indent ?? 0)
  const { defaultTabSize } = props
  const tabStops = props.tabStops.slice(0, MOST_TAB_STOPS)
  const aligned = tabStops.filter(({ align = "left" }) => align !== "left")
  const tabs = {
    tabStops: tabStops.map(({ position }) => emuToPixels(position)),
    ...(aligned.length > 0 && {
      tabAligns: new Map(aligned.map(({ position, align }) => [emuToPixels(position), align]))
    }),
    ...(defaultTabSize !== undefined && { defaultTabSize: emuToPixels(defaultTabSize) })
  }
  if (!props.bullet || props.bullet.type === "none") {
    return { ...tabs, lineStart, firstLineStart: Math.max(0, lineStart + indent), bulletStart: 0 }
  }
  const bulletStart = Math.max(0, lineStart + Math.min(0, indent))
  const textStart = indent >= 0 ? lineStart + indent : Math.max(lineStart, -indent)
  const firstLineStart = Math.max(textStart, bulletStart + bulletWidth)
  return { ...tabs, lineStart, firstLineStart, bulletStart }
}

/** The next place to the right of x where a tab ends. The margin is one for a first line that hangs out. */
export function nextTabStop(
  x: number,
  { tabStops, lineStart, defaultTabSize = DEFAULT_TAB_SIZE_PX }: ParagraphGeometry
): number {
  let next = lineStart > x ? lineStart : Infinity
  for (const stop of tabStops) if (stop > x && stop < next) next = stop
  if (next < Infinity) return next
  const size = defaultTabSize > 0 ? defaultTabSize : DEFAULT_TAB_SIZE_PX
  return (Math.floor(x / size) + 1) * size
}
