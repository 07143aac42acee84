import {
  changePartXml,
  EditableElement,
  replaceChild,
  siblingName
} from "../../office-files/index.ts"
import type { PptxSourceModel } from "../reading/deck/PptxSourceModel.ts"
import { withPackage } from "./changeDeck.ts"

export const THEME_COLOR_SLOTS = [
  "dk1",
  "lt1",
  "dk2",
  "lt2",
  "accent1",
  "accent2",
  "accent3",
  "accent4",
  "accent5",
  "accent6",
  "hlink",
  "folHlink"
] as const
export type ThemeColorSlot = (typeof THEME_COLOR_SLOTS)[number]

/** For Latin letters, for those of East Asia, and for scripts such as Arabic and Hebrew. */
const SCRIPTS = ["latin", "ea", "cs"] as const
export type ThemeTypefaces = { readonly [Script in (typeof SCRIPTS)[number]]?: string }

/** What it lacks stays as it is. */
export interface ThemeScheme {
  /** Six hexadecimal digits each. */
  readonly colorScheme?: { readonly [Slot in ThemeColorSlot]?: string }
  readonly fontScheme?: { readonly major?: ThemeTypefaces; readonly minor?: ThemeTypefaces }
}

/** Changes colours and fonts of all slides, wherever they follow the deck's theme. */
export function updateThemeScheme(
  source: PptxSourceModel,
  { colorScheme = {}, fontScheme = {} }: ThemeScheme
): PptxSourceModel {
  const themes = new Set(source.slideMasters.flatMap(({ themePartPath }) => themePartPath ?? []))
  let graph = source.packageGraph
  for (const themePath of themes) {
    graph = changePartXml(graph, themePath, (theme) => {
      const elements = requireUniqueChild(theme, "themeElements")
      for (const slot of THEME_COLOR_SLOTS) {
        const hex = colorScheme[slot]
        if (hex === undefined) continue
        const place = requireUniqueChild(requireUniqueChild(elements, "clrScheme"), slot)
        const color = { val: hex.toUpperCase() }
        place.replaceChildren([EditableElement.create(siblingName(place, "srgbClr"), color)])
      }
      for (const [name, typefaces = {}] of Object.entries(fontScheme)) {
        const fonts = requireUniqueChild(requireUniqueChild(elements, "fontScheme"), `${name}Font`)
        for (const script of SCRIPTS) {
          const typeface = typefaces[script]
          if (typeface === undefined) continue
          const font = EditableElement.create(siblingName(fonts, script), { typeface })
          replaceChild(fonts, script, font, SCRIPTS)
        }
      }
    })
  }
  return withPackage(source, graph)
}

const DRAWING =
  /^http:\/\/(?:schemas\.openxmlformats\.org|purl\.oclc\.org\/ooxml)\/drawingml\/(?:2006\/)?main$/

/** Whatever its prefix is called. Of two nobody could say which one programs go by. */
function requireUniqueChild(parent: EditableElement, local: string): EditableElement {
  const found = parent.childrenNamed(local).filter((child) => {
    const prefix = child.name.slice(0, -local.length - 1)
    return DRAWING.test(child.namespaceOf(prefix) ?? "")
  })
  const [child, ...others] = found
  if (!child || others.length > 0)
    throw new Error(`theme must contain exactly one a:${local} element`)
  return child
}
