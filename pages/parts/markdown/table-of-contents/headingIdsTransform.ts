import { extractPlainText, type Heading, type MarkdownTransform } from "#engines/markdown/index.ts"

/** Gives the headings of a document ids made of their words, so that links and lists can lead to them. */
export const HEADING_IDS_TRANSFORM: MarkdownTransform = {
  parentTypes: ["root"],
  transform(children) {
    const nextId = createHeadingIds()
    return children.map((child) => {
      if (child.type !== "heading") return child
      const { data, ...heading } = child as Heading
      const id = nextId(extractPlainText(heading.children))
      return { ...heading, data: { ...data, hProperties: { ...data?.hProperties, id } } }
    })
  }
}

/** Gives the id of each heading of a document, from the first on: the second of two equal ones gets a number. */
export function createHeadingIds(): (text: string) => string {
  const counts = new Map<string, number>()
  return (text) => {
    const slug = toSlug(text)
    const count = counts.get(slug) ?? 0
    counts.set(slug, count + 1)
    return count === 0 ? slug : `${slug}-${count}`
  }
}

const toSlug = (text: string): string =>
  text
    .trim()
    .toLowerCase()
    .replace(/[^\p{L}\p{M}\p{N}\s_-]/gu, "")
    .replace(/\s+/g, "-") || "section"
