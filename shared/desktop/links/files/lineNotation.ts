import { toLines, type FileLines } from "./toLines.ts"

/** "#L12", "#L12C3", "#L12-L20", "#L12-20" and "#L12C3-L20C1". */
const LINE_FRAGMENT = /#L(\d{1,9})(?:C(\d{1,9}))?(?:-L?(\d{1,9})(?:C\d{1,9})?)?$/i

/** ":12", ":12:4" and ":12-20" at the end of a path. */
export const LINE_SUFFIX = /:(\d{1,9})(?::(\d{1,9}))?(?:-(\d{1,9}))?$/

/** The place that a fragment names, or null for one of another kind. */
export function parseLineFragment(hash: string): FileLines | null {
  const match = LINE_FRAGMENT.exec(hash)
  return match?.index === 0 ? toLines(match[1] ?? "", match[2], match[3]) : null
}

/** The fragment of that kind at the end of a text, or nothing. */
export function trailingLineFragment(text: string): string {
  const fragment = LINE_FRAGMENT.exec(text)?.[0] ?? ""
  return parseLineFragment(fragment) ? fragment : ""
}
