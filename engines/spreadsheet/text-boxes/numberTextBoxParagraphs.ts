/*
 * Walks the paragraphs in order and keeps one running count per level, so the result depends on
 * what came before.
 */
import { formatAutoNumber } from "./formatAutoNumber.ts"
import type { ReadTextBoxParagraph } from "./readTextBoxParagraph.ts"
import type { TextBoxParagraph } from "./SpreadsheetTextBox.ts"

/** Gives all paragraphs of a text their bullets. Each level counts by itself, until a shallower one goes on. */
export function numberTextBoxParagraphs(
  paragraphs: readonly ReadTextBoxParagraph[]
): readonly TextBoxParagraph[] {
  const counts = new Map<number, { readonly next: number; readonly scheme: string }>()
  return paragraphs.map(({ bullet, level, paragraph }) => {
    const isNumber = bullet?.kind === "number"
    // A paragraph ends the counts of deeper levels, and that of its own level unless it is
    // numbered too.
    for (const known of counts.keys()) {
      if (known > level || (known === level && !isNumber)) counts.delete(known)
    }
    if (!isNumber) {
      return bullet?.kind === "character" ? { ...paragraph, bullet: bullet.text } : paragraph
    }
    const { scheme, startAt } = bullet
    const count = counts.get(level)
    // Another scheme at the same level starts anew; startAt is ignored while a count goes on.
    const number = count?.scheme === scheme ? count.next : startAt
    counts.set(level, { next: number + 1, scheme })
    return { ...paragraph, bullet: formatAutoNumber(scheme, number) }
  })
}
