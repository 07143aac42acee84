import { useState } from "react"
import { isWhitelistedUrl } from "#shared/links/index.ts"
import { IconImage } from "../../design-system/index.ts"
import { NON_COPYABLE } from "../copying/nonCopyable.ts"
import { DefaultImg } from "../renderer/defaultElements.tsx"
import type { MarkdownElementProps } from "../renderer/MarkdownComponents.ts"

/**
 * A picture in an answer. Only the service's own are loaded: an answer can be steered by what the
 * assistant read, and the address of a picture elsewhere could carry the conversation out. What is not
 * loaded, or not there, is named.
 */
export function ChatImage(props: MarkdownElementProps<"img">) {
  const { src, alt, title } = props
  const [missing, setMissing] = useState<string>()
  const isAccepted = src?.trim().startsWith("data:") || (src && isWhitelistedUrl(src))
  if (isAccepted && src !== missing) {
    return <DefaultImg {...props} onError={() => setMissing(src)} />
  }
  return (
    <span title={title ?? src}>
      <IconImage
        size="1em"
        className="me-1 inline align-[-0.125em]"
        aria-hidden
        {...NON_COPYABLE}
      />
      {alt || src}
    </span>
  )
}
