import { createContext, useContext } from "react"
import type { Image } from "#engines/markdown/index.ts"
import { fileResourceHref } from "#shared/desktop/links/index.ts"
import { IconImage } from "../../../base/design-system/index.ts"
import { DefaultImg, NON_COPYABLE } from "../../markdown/index.ts"
import { useSignedLocalFileUrl } from "../local-files/localFileQueries.ts"
import { ModuleLink } from "../module-links/ModuleLink.tsx"
import { imageFileName } from "./imageFileName.ts"

/** True inside a link of the text: a picture there leads where the link does. */
export const InsideMarkdownLinkContext = createContext(false)

interface SignedSessionFileImageProps {
  readonly node: Image
  /** Absolute. */
  readonly path: string
}

/** A picture of this machine in the text of a session. A click opens its file. */
export function SignedSessionFileImage({ node, path }: SignedSessionFileImageProps) {
  const src = useSignedLocalFileUrl(path)
  const isInLink = useContext(InsideMarkdownLinkContext)
  if (!src) return null
  const { alt, title } = node
  const image = <DefaultImg node={node} src={src} alt={alt ?? ""} title={title ?? undefined} />
  if (isInLink) return image
  return (
    <ModuleLink href={fileResourceHref(path) ?? path} source="chat_link">
      {image}
    </ModuleLink>
  )
}

interface UnavailableImageLinkProps {
  readonly node: Image
  /** As the text names it. */
  readonly file: string
}

/** Stands for a picture that the page cannot load. A click opens its file. */
export function UnavailableImageLink({ node, file }: UnavailableImageLinkProps) {
  const image = (
    <span title={node.title ?? file}>
      <IconImage
        size="1em"
        className="me-1 inline align-[-0.125em]"
        aria-hidden
        {...NON_COPYABLE}
      />
      {node.alt || imageFileName(file)}
    </span>
  )
  if (useContext(InsideMarkdownLinkContext)) return image
  return (
    <ModuleLink href={file} source="chat_link">
      {image}
    </ModuleLink>
  )
}
