import type { Image, Link, MarkdownTransform, Paragraph } from "#engines/markdown/index.ts"
import { DOCLIB_SPECIAL_URI, GENERATED_IMAGE_SPECIAL_URI } from "#shared/records/chat/index.ts"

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

/** What may hold a picture is no `p`: a picture has boxes around it, and a card until it is there. */
const paragraphsToBoxes: MarkdownTransform = {
  parentTypes: ["root", "blockquote", "listItem", "footnoteDefinition"],
  childTypes: ["paragraph"],
  transformChild(child) {
    const { children, data } = child as Paragraph
    const mayHoldPicture = children.some(
      (node) =>
        node.type === "link" &&
        (isGeneratedImageUrl(node.url) || node.url.trim().startsWith(DOCLIB_SPECIAL_URI.prefix))
    )
    return mayHoldPicture ? { ...child, data: { ...data, hName: "div" } } : null
  }
}

export const GENERATED_IMAGE_MARKDOWN_TRANSFORMS: readonly MarkdownTransform[] = [
  createGeneratedImageLinkTransform(),
  paragraphsToBoxes
]
