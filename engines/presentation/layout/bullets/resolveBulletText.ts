import type { RendererParagraph } from "../../renderer/RendererText.ts"
import { drawableSymbols } from "../../renderer/text/drawableSymbols.ts"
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
  autoNumLists: AutoNumLists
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
  if (bullet.type === "char") return drawableSymbols(bullet.char, [bulletFont])
  if (isEmpty) return null
  const { scheme, startAt } = bullet
  const list = autoNumLists.get(level)
  const goesOn = list?.scheme === scheme && list.startAt === startAt
  const count = goesOn ? list.count + 1 : 1
  autoNumLists.set(level, { scheme, startAt, count })
  return formatAutoNum(scheme, startAt + count - 1)
}
