import { createChainMemo } from "../base/createChainMemo.ts"
import { applyColorTransforms } from "./applyColorTransforms.ts"
import type { ColorContext, ResolvedColor } from "./ResolvedColor.ts"
import type { SourceColor } from "./SourceColor.ts"

/** For slots that a theme lacks, and for decks without a theme or colour map. */
export const FALLBACK_SCHEME_COLORS: Readonly<Record<string, string>> = {
  dk1: "#000000",
  lt1: "#FFFFFF",
  dk2: "#44546A",
  lt2: "#E7E6E6",
  accent1: "#4472C4",
  accent2: "#ED7D31",
  accent3: "#A5A5A5",
  accent4: "#FFC000",
  accent5: "#5B9BD5",
  accent6: "#70AD47",
  hlink: "#0563C1",
  folHlink: "#954F72",
  tx1: "#000000",
  bg1: "#FFFFFF",
  tx2: "#44546A",
  bg2: "#E7E6E6"
}

/** By slot of the theme. */
export type ComputedColorScheme = Readonly<Record<string, string>>

/** Nothing for a name that neither the theme nor we know. */
export function resolveColor(
  context: ColorContext,
  color: SourceColor,
  slotsBeingResolved: ReadonlySet<string> = NO_SLOTS
): ResolvedColor | undefined {
  const { placeholderColor } = context
  if (placeholderColor && color.kind === "scheme" && color.scheme === "phClr") {
    const { hex, alpha } = applyColorTransforms(placeholderColor.hex, color.transforms)
    return { hex, alpha: alpha * placeholderColor.alpha }
  }
  const hex = resolveBaseHex(context, color, slotsBeingResolved)
  return hex === undefined ? undefined : applyColorTransforms(hex, color.transforms)
}

const NO_SLOTS: ReadonlySet<string> = new Set()

/** The colour before its transforms. */
export function resolveBaseHex(
  context: ColorContext,
  color: SourceColor,
  slotsBeingResolved: ReadonlySet<string>
): string | undefined {
  if (color.kind === "srgb") return normalizeHex(color.hex)
  if (color.kind === "system")
    return color.lastColor === undefined ? BLACK : normalizeHex(color.lastColor)
  const slot = entryOf(context.colorMap, color.scheme) ?? color.scheme
  // A slot that refers to itself in the end.
  if (slotsBeingResolved.has(slot)) return BLACK
  if (slotsBeingResolved.size > 0) return resolveSlot(context, slot, slotsBeingResolved)
  const known = rememberedSlots([context.colorMap, context.theme ?? NO_THEME])
  let hex = known.get(slot)
  if (hex === undefined) {
    hex = resolveSlot(context, slot, slotsBeingResolved)
    if (hex !== undefined) known.set(slot, hex)
  }
  return hex
}

/** Nearly all colours of a deck are among the twelve of its theme. */
const rememberedSlots = createChainMemo(() => new Map<string, string>())
const NO_THEME = {}

function resolveSlot(
  context: ColorContext,
  slot: string,
  slotsBeingResolved: ReadonlySet<string>
): string | undefined {
  const themeColor = entryOf(context.theme?.colorScheme?.colors, slot)
  return themeColor
    ? resolveColor(context, themeColor, new Set([...slotsBeingResolved, slot]))?.hex
    : entryOf(FALLBACK_SCHEME_COLORS, slot)
}

const BLACK = "#000000"

/** Names come out of files, so "constructor" must find nothing. */
function entryOf<Value>(
  record: Readonly<Record<string, Value>> | undefined,
  name: string
): Value | undefined {
  return record && Object.hasOwn(record, name) ? record[name] : undefined
}

/** Some programs write "#" or three digits. What is no colour is black. */
export function normalizeHex(hex: string): string {
  if (/^[\dA-F]{6}$/.test(hex)) return `#${hex}`
  const digits = hex.replace(/^#/, "").toUpperCase()
  if (/^[\dA-F]{6}$/.test(digits)) return `#${digits}`
  if (/^[\dA-F]{3}$/.test(digits)) return `#${digits.replaceAll(/./g, "$&$&")}`
  return BLACK
}

export function buildComputedColorScheme(context: ColorContext): ComputedColorScheme {
  const colors = Object.entries(context.theme?.colorScheme?.colors ?? {}).flatMap(
    ([slot, color]) => {
      const resolved = resolveColor(context, color)
      return resolved ? [[slot, resolved.hex] as const] : []
    }
  )
  return { ...FALLBACK_SCHEME_COLORS, ...Object.fromEntries(colors) }
}
