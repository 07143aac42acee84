import type { Mutable } from "../../../../office-files/index.ts"
import type { ParagraphProperties, RunProperties } from "../../text/TextBody.ts"

/** `language` says what a text is written in, and no style knows that. */
const INHERITED_RUN_FIELDS = [
  "bold",
  "italic",
  "underline",
  "underlineStyle",
  "underlineColor",
  "strikethrough",
  "baseline",
  "charSpacing",
  "highlight",
  "outline",
  "effects",
  "fontSize",
  "typeface",
  "typefaceEa",
  "typefaceCs",
  "typefaceSym"
] as const satisfies readonly (keyof RunProperties)[]

/** Fills the gaps of `target`. */
export function mergeDefaultRunProperties(
  target: Mutable<RunProperties>,
  defaults: RunProperties
): void {
  // Text without a fill and text with a colour are one choice.
  if (target.color === undefined && target.noFill === undefined)
    copyFields(target, defaults, ["color", "noFill"])
  if (target.cap === undefined && target.noCaps === undefined)
    copyFields(target, defaults, ["cap", "noCaps"])
  copyFields(target, defaults, INHERITED_RUN_FIELDS)
}

const INHERITED_PARAGRAPH_FIELDS = [
  "align",
  "marginLeft",
  "marginRight",
  "indent",
  "rightToLeft",
  "lineSpacing",
  "spaceBefore",
  "spaceAfter",
  "bullet",
  "tabStops",
  "defaultTabSize"
] as const satisfies readonly (keyof ParagraphProperties)[]

/** Fills the gaps of `target`. The size of bullets is for `pickBulletSize`. */
export function mergeDefaultParagraphProperties(
  target: Mutable<ParagraphProperties>,
  defaults: ParagraphProperties
): void {
  // Taking the text's font or colour is a choice too, and hides one that is farther away.
  if (target.bulletFont === undefined && target.bulletFontFollowsText === undefined)
    copyFields(target, defaults, ["bulletFont", "bulletFontFollowsText"])
  if (target.bulletColor === undefined && target.bulletColorFollowsText === undefined)
    copyFields(target, defaults, ["bulletColor", "bulletColorFollowsText"])
  copyFields(target, defaults, INHERITED_PARAGRAPH_FIELDS)
}

function copyFields<Fields extends object>(
  target: Mutable<Fields>,
  defaults: Fields,
  keys: readonly (keyof Fields)[]
): void {
  for (const key of keys)
    if (target[key] === undefined && defaults[key] !== undefined) target[key] = defaults[key]
}

type BulletSize = Pick<ParagraphProperties, "bulletSizePts" | "bulletSizePct">

/** Empty when the bullet is as large as the text. */
export function pickBulletSize(
  own: ParagraphProperties | undefined,
  inherited: readonly ParagraphProperties[]
): BulletSize {
  for (const properties of own ? [own, ...inherited] : inherited) {
    const { bulletSizePts, bulletSizePct, bulletSizeFollowsText } = properties
    if (bulletSizePts !== undefined) return { bulletSizePts }
    if (bulletSizePct !== undefined) return { bulletSizePct }
    if (bulletSizeFollowsText) return {}
  }
  return {}
}
