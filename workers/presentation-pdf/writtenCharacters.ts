import { splitCharacters, type TextLine } from "#engines/presentation/index.ts"

/**
 * From left to right, as a page has them: readers turn Hebrew and Arabic round themselves, and emoji among it piece by
 * piece. Elsewhere an emoji is one character, so that what stands behind it is found in its place.
 */
export function writtenCharacters({
  text,
  isRightToLeft
}: Pick<TextLine, "text" | "isRightToLeft">): readonly string[] {
  return isRightToLeft ? Array.from(text).toReversed() : splitCharacters(text)
}
