import { withoutUndefined } from "../../../../office-files/index.ts"
import type { FontReference } from "../../shapes/ShapeNode.ts"
import type { RunProperties, TextBody, TextStyle } from "../../text/TextBody.ts"
import { themeFonts } from "../../text/themeFonts.ts"
import type { ComputeContext } from "../ComputeContext.ts"
import { placeholderFamily } from "../placeholders/placeholderFamily.ts"

/**
 * What a text inherits from, the nearest style first. `inheritedBodies` are the texts of the placeholders it
 * belongs to; `placeholderType` is "obj" for a placeholder without one, and absent for a text in no placeholder;
 * `baseStyles` take the place of the deck's own.
 */
export function buildTextStyleChain(
  context: ComputeContext,
  body: TextBody,
  inheritedBodies: readonly (TextBody | undefined)[] = [],
  placeholderType?: string,
  baseStyles?: readonly TextStyle[],
  fontReferenceStyle?: TextStyle
): readonly TextStyle[] {
  const chain: TextStyle[] = []
  const add = (style: TextStyle | undefined) => style && chain.push(style)
  add(body.listStyle)
  for (const inherited of inheritedBodies) add(inherited?.listStyle)
  add(fontReferenceStyle)
  chain.push(...(baseStyles ?? deckTextStyles(context, placeholderType)))
  return chain
}

/** Only placeholders take from the master. */
export function deckTextStyles(
  { source, master, theme }: ComputeContext,
  placeholderType?: string
): readonly TextStyle[] {
  const { defaultTextStyle } = source.presentation
  if (placeholderType !== undefined) {
    const family = placeholderFamily({ type: placeholderType })
    const { titleStyle, bodyStyle, otherStyle } = master?.txStyles ?? {}
    const style = family === "title" ? titleStyle : family === "body" ? bodyStyle : otherStyle
    return [style, defaultTextStyle].filter((style) => style !== undefined)
  }
  if (defaultTextStyle) return [defaultTextStyle]
  return theme?.fontScheme ? [MINOR_FONT_STYLE] : []
}

const MINOR_FONT_STYLE: TextStyle = {
  levels: [],
  defaultParagraph: { defaultRunProperties: themeFonts("minor") }
}

/** The font and colour that a shape's style gives its text. */
export function fontReferenceTextStyle(
  reference: FontReference | undefined
): TextStyle | undefined {
  if (!reference) return undefined
  const { font, color } = reference
  const defaultRunProperties: RunProperties = withoutUndefined({
    ...(font === "major" || font === "minor" ? themeFonts(font) : {}),
    color
  })
  return Object.keys(defaultRunProperties).length > 0
    ? { levels: [], defaultParagraph: { defaultRunProperties } }
    : undefined
}
