import { drawableSymbols } from "../../fonts/drawableSymbols.ts"
import type { RendererContext } from "../../fonts/RendererContext.ts"
import type { RendererParagraph } from "../../model/RendererText.ts"
import { hasText } from "../lines/hasText.ts"
import { formatAutoNum } from "./formatAutoNum.ts"

/** The lists of a text that may still go on, by their levels. */
export type AutoNumLists = Map<number, AutoNumList>

interface AutoNumList {
  readonly scheme: string
  readonly startAt: number
  /** How many items it has had. */
  readonly count: number
}

/** What stands before a paragraph; null for nothing. The paragraphs of a text must come in order. */
export function resolveBulletText(
  paragraph: RendererParagraph,
  autoNumLists: AutoNumLists,
  context: RendererContext
): string | null {
  const { bullet, bulletFont, level } = paragraph.properties
  const isNumbered = bullet?.type === "autoNum"
  const isEmpty = !hasText(paragraph)
  if (!isEmpty) {
    for (const open of autoNumLists.keys()) {
      if (open > level || (open === level && !isNumbered)) autoNumLists.delete(open)
    }
  }
  if (!bullet || bullet.type === "none") return null
  if (bullet.type === "char") return drawableBullet(bullet.char, bulletFont, context)
  if (isEmpty) return null
  const { scheme, startAt } = bullet
  const list = autoNumLists.get(level)
  const goesOn = list?.scheme === scheme && list.startAt === startAt
  const count = goesOn ? list.count + 1 : 1
  autoNumLists.set(level, { scheme, startAt, count })
  return formatAutoNum(scheme, startAt + count - 1)
}

/** Of these only the font itself knows what they show. */
const PRIVATE = /[\ue000-\uf8ff]/

function drawableBullet(
  char: string,
  bulletFont: string | undefined,
  context: RendererContext
): string {
  const text = drawableSymbols(char, bulletFont)
  if (!PRIVATE.test(text)) return text
  // The deck may have brought its font along.
  const face = context.textPathFontResolver?.resolveFont(bulletFont, null, null, context)
  return face && face.glyphIndex(text) !== 0 ? text : "•"
}
