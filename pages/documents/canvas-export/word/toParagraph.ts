import type { Paragraph, ParagraphChild, Run } from "@cj-tech-master/excelts/word"

/** Of one paragraph. All else comes with its style. Lengths are twips. */
export interface ParagraphLayout {
  readonly style?: string | undefined
  /** The list that it opens an item of. */
  readonly numbering?: { readonly numId: number; readonly level: number } | undefined
  readonly isRightToLeft?: boolean | undefined
  readonly indent?: number | undefined
  /** How far the first line stands out. */
  readonly hanging?: number | undefined
  /** Without room between paragraphs of the same style. */
  readonly isTight?: boolean | undefined
  readonly alignment?: "left" | "center" | "right" | null | undefined
}

/**
 * The layout is the paragraph's first child, as XML: the library would write it in an order that the format
 * doesn't allow.
 */
export const toParagraph = (
  children: readonly ParagraphChild[],
  layout: ParagraphLayout = {}
): Paragraph => ({
  type: "paragraph",
  children: [{ type: "opaqueParagraphChild", rawXml: writeLayout(layout) }, ...children]
})

/** Puts something before the first word. */
export function beginWith(runs: readonly Run[], { type, children }: Paragraph): Paragraph {
  const [layout, ...others] = children
  return {
    type,
    children: [...(layout ? [layout] : []), ...runs, ...others] satisfies ParagraphChild[]
  }
}

function writeLayout({
  style,
  numbering,
  isRightToLeft,
  indent,
  hanging = 0,
  isTight,
  alignment
}: ParagraphLayout): string {
  const parts = [
    style && `<w:pStyle w:val="${style}"/>`,
    numbering &&
      `<w:numPr><w:ilvl w:val="${numbering.level}"/><w:numId w:val="${numbering.numId}"/></w:numPr>`,
    isRightToLeft && "<w:bidi/>",
    indent && `<w:ind w:left="${indent}" w:hanging="${hanging}"/>`,
    isTight && "<w:contextualSpacing/>",
    alignment && `<w:jc w:val="${alignOnPage(alignment, isRightToLeft)}"/>`
  ]
  return `<w:pPr>${parts.filter(Boolean).join("")}</w:pPr>`
}

/** Word calls the side where lines begin the left one. */
function alignOnPage(alignment: "left" | "center" | "right", isRightToLeft = false): string {
  if (!isRightToLeft || alignment === "center") return alignment
  return alignment === "left" ? "right" : "left"
}
