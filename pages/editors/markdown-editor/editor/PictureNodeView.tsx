import type { Node } from "prosemirror-model"
import { createContext, useContext, type ReactNode } from "react"

export interface MarkdownPicture {
  readonly src: string
  readonly alt: string
  readonly title: string | null
}

/** Draws a picture of the file. Without it the picture is only named: opening a file loads nothing. */
export type RenderPicture = (picture: MarkdownPicture) => ReactNode

export const RenderPictureContext = createContext<RenderPicture | undefined>(undefined)

export function PictureNodeView({ node }: { readonly node: Node }) {
  const renderPicture = useContext(RenderPictureContext)
  const picture = node.attrs as MarkdownPicture
  if (renderPicture) return renderPicture(picture)
  // One that was pasted stands in the text itself.
  if (picture.src.startsWith("data:image/")) {
    const { src, alt, title } = picture
    return <img src={src} alt={alt} title={title ?? undefined} className="inline" />
  }
  return (
    <span data-picture="" title={picture.src}>
      {picture.alt || picture.src}
    </span>
  )
}
