/*
 * Draws the text of an answer as markdown, custom elements included, while it is still arriving
 * and afterwards.
 */
import { memo } from "react"
import { CUSTOM_ELEMENT_MARKDOWN_TRANSFORMS, WendleMarkdown } from "../../../markdown/index.ts"
import { answerMarkdownComponents } from "./answerMarkdownComponents.ts"
import type { PartProps } from "./PartProps.ts"

/** What the assistant says. */
export const TextMessagePart = memo(function TextMessagePart({
  part,
  isActive
}: PartProps<"text">) {
  // A text of nothing but spaces or line breaks, such as "\n\n", would otherwise leave an empty
  // block between the parts.
  if (!part.text.trim()) return null
  return (
    <div data-message-part-type="answer" className="[--markdown-hang:var(--hang)]">
      <WendleMarkdown
        isDone={!isActive}
        components={answerMarkdownComponents}
        unstable_transforms={CUSTOM_ELEMENT_MARKDOWN_TRANSFORMS}
      >
        {part.text}
      </WendleMarkdown>
    </div>
  )
})
