/*
 * Draws a permitted picture, or an icon with its description when the address is refused or
 * loading fails.
 */
import { useState } from "react"
import { IconImage } from "../../../base/design-system/index.ts"
import { NON_COPYABLE } from "../copying/nonCopyable.ts"
import { DefaultImg } from "../renderer/defaultElements.tsx"
import type { MarkdownElementProps } from "../renderer/MarkdownComponents.ts"
import { canShowPicture } from "./canShowPicture.ts"

/** A picture in an answer. What may not be loaded, or is not there, is named. */
export function ChatImage(props: MarkdownElementProps<"img">) {
  const { src, alt, title } = props
  // Remembers the failed address instead of a flag, so a new src gets its own try.
  const [missing, setMissing] = useState<string>()
  if (canShowPicture(src) && src !== missing) {
    return <DefaultImg {...props} onError={() => setMissing(src)} />
  }
  // An empty alt also falls back to the address.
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
