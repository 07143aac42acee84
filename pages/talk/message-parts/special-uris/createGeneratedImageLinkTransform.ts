import type { Image, Link, MarkdownTransform, Paragraph } from "#engines/markdown/index.ts"
import { GENERATED_IMAGE_SPECIAL_URI } from "#shared/records/chat/index.ts"

const isGeneratedImageUrl = (url: string): boolean =>
  url.trim().startsWith(GENERATED_IMAGE_SPECIAL_URI.prefix)

/** A generated picture is placed by a link, also where the answer has written it as a picture. */
export const createGeneratedImageLinkTransform = (): MarkdownTransform => ({
  parentTypes: ["paragraph"],
  childTypes: ["image"],
  transformChild(child) {
    const { alt, ...fields } = child as Image
    if (!isGeneratedImageUrl(fields.url)) return null
    return { ...fields, type: "link", children: [{ type: "text", value: alt || "" }] } as Link
  }
})

/** A paragraph that holds a generated picture is no `p`: until it is there, a card stands for it. */
const paragraphsToBoxes: MarkdownTransform = {
  parentTypes: ["root", "blockquote", "listItem", "footnoteDefinition"],
  childTypes: ["paragraph"],
  transformChild(child) {
    const { children, data } = child as Paragraph
    const hasPicture = children.some(
      (node) => node.type === "link" && isGeneratedImageUrl(node.url)
    )
    return hasPicture ? { ...child, data: { ...data, hName: "div" } } : null
  }
}

export const GENERATED_IMAGE_MARKDOWN_TRANSFORMS: readonly MarkdownTransform[] = [
  createGeneratedImageLinkTransform(),
  paragraphsToBoxes
]
