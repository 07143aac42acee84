/*
 * Renders the text of an answer as markdown, with session link titles provided around it. The
 * part's activity drives both: while it is active, the titles are open and the markdown is not
 * done.
 */
import { memo } from "react"
import { SESSION_LINKS_TRANSFORM, SessionLinkTitles } from "../../../parts/links/index.ts"
import {
  CUSTOM_ELEMENT_MARKDOWN_TRANSFORMS,
  WendleMarkdown,
  type MarkdownComponents
} from "../../../parts/markdown/index.ts"
import { GENERATED_IMAGE_MARKDOWN_TRANSFORMS } from "../special-uris/createGeneratedImageLinkTransform.ts"
import { answerMarkdownComponents } from "./answerMarkdownComponents.ts"
import type { PartProps } from "./PartProps.ts"

/**
 * Built once for the module, so that each render passes the same array.
 */
const transforms = [
  ...CUSTOM_ELEMENT_MARKDOWN_TRANSFORMS,
  ...GENERATED_IMAGE_MARKDOWN_TRANSFORMS,
  SESSION_LINKS_TRANSFORM
]

interface TextMessagePartProps extends PartProps<"text"> {
  /** Always the same ones. */
  readonly components?: MarkdownComponents
}

/** What the assistant says. */
export const TextMessagePart = memo(function TextMessagePart({
  part,
  isActive,
  components = answerMarkdownComponents
}: TextMessagePartProps) {
  // Text of nothing but white space draws no wrapper either, so it leaves no empty block in the
  // message.
  if (!part.text.trim()) return null
  return (
    <div data-message-part-type="answer" className="[--markdown-hang:var(--hang)]">
      <SessionLinkTitles text={part.text} isOpen={isActive}>
        <WendleMarkdown isDone={!isActive} components={components} unstable_transforms={transforms}>
          {part.text}
        </WendleMarkdown>
      </SessionLinkTitles>
    </div>
  )
})
