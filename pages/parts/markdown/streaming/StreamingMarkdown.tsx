/*
 * Shows a text while it grows. `useRevealedText` decides how much of it is visible, and
 * `WrittenMarkdown` draws that much with a caret and fades in what was added since the last
 * render. For this it remembers where the text in the page ended.
 */
import { useLayoutEffect, useMemo, useRef } from "react"
import { SivoQuorvelMarkdown, type SivoQuorvelMarkdownProps } from "../SivoQuorvelMarkdown.tsx"
import { CARET_TRANSFORMS } from "./caretTransform.ts"
import { appendedRange, fadeIn, textEndIn, type TextPoint } from "./fadingText.ts"
import { toNodeComponents } from "./StreamingCaret.tsx"
import { useRevealedText } from "./useRevealedText.ts"
import "./streaming.css"

export type StreamingMarkdownProps = Pick<
  SivoQuorvelMarkdownProps,
  "children" | "components" | "className"
>

/** A text while somebody is writing it, letter by letter. */
export const StreamingMarkdown = ({ children: text, ...props }: StreamingMarkdownProps) => (
  <WrittenMarkdown {...props}>{useRevealedText(text)}</WrittenMarkdown>
)

/** A caret stands at its end, and what is new appears softly. */
export function WrittenMarkdown({ children: text, components, className }: StreamingMarkdownProps) {
  const place = useRef<HTMLDivElement>(null)
  const end = useRef<TextPoint | null>(null)
  // `toNodeComponents` makes a new object each time, which would have everything drawn again.
  const nodeComponents = useMemo(() => toNodeComponents(components), [components])
  // Without a dependency list this runs after every render, before the browser paints. The old end
  // has to be read before the new one replaces it.
  useLayoutEffect(() => {
    const root = place.current!
    const newEnd = textEndIn(root)
    const range = appendedRange(root, end.current, newEnd)
    end.current = newEnd
    if (range) fadeIn(range)
  })
  return (
    <div ref={place} className={className}>
      <SivoQuorvelMarkdown
        isDone={false}
        components={nodeComponents}
        unstable_transforms={CARET_TRANSFORMS}
      >
        {text}
      </SivoQuorvelMarkdown>
    </div>
  )
}
