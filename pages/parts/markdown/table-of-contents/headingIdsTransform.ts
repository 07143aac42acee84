import { extractPlainText, type Heading, type MarkdownTransform } from "#engines/markdown/index.ts"

/** Gives the headings of a document ids made of their words, so that links and lists can lead to them. */
export const HEADING_IDS_TRANSFORM: MarkdownTransform = {
  parentTypes: ["root"],
  transform(children) {
    const counts = new Map<string, number>()
    return children.map((child) => {
      if (child.type !== "heading") return child
      const { data, ...heading } = child as Heading
      const slug = toSlug(extractPlainText(heading.children))
      const count = counts.get(slug) ?? 0
      counts.set(slug, count + 1)
      const id = count === 0 ? slug : `${slug}-${count}`
      return { ...heading, data: { ...data, hProperties: { ...data?.hProperties, id } } }
    })
  }
}

const toSlug = (text: string): string =>
  text
    .trim()
    .toLowerCase()
    .replace(/[^\p{L}\p{M}\p{N}\s_-]/gu, "")
    .replace(/\s+/g, "-") || "section"
