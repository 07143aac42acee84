/*
 * Shows a Markdown image at full size, and keeps it from opening inside a link, where a click
 * belongs to the link.
 */
import { useContext } from "react"
import { InsideLinkContext, type MarkdownElementProps } from "../../markdown/index.ts"
import { LLMImage } from "../pictures/LLMImage.tsx"

export function MarkdownImage({ src, alt }: MarkdownElementProps<"img">) {
  const isInsideLink = useContext(InsideLinkContext)
  return (
    <LLMImage
      src={typeof src === "string" ? src : ""}
      alt={alt}
      size="full"
      canOpen={!isInsideLink}
    />
  )
}
