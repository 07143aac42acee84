import { useState } from "react"
import type { MarkdownTransform } from "#engines/markdown/index.ts"
import { GrowingTree } from "./GrowingTree.ts"
import type { MarkdownComponents } from "./renderer/MarkdownComponents.ts"
import {
  QuorvelMarkdownInspectorNameProvider,
  SivoMarkdownAstView
} from "./SivoMarkdownAstView.tsx"
import { usePacedText } from "./usePacedText.ts"

export interface SivoQuorvelMarkdownProps {
  /** The text so far. It may grow at its end from render to render. */
  readonly children: string
  /** Nothing will be added to the text. */
  readonly isDone?: boolean | undefined
  /** Keep the same object: a new one draws everything again. */
  readonly components?: MarkdownComponents | undefined
  /** Keep the same list: a new one reads the whole text again. */
  readonly unstable_transforms?: readonly MarkdownTransform[] | undefined
  /** Accepts further addresses of links and pictures besides the safe ones. It gets them trimmed. */
  readonly allowUrl?: ((url: string) => boolean) | undefined
  /** "sm" where space is scarce. */
  readonly codeSize?: string | undefined
  readonly className?: string | undefined
}

/** Shows Markdown text, whole or while it is being written. */
export function SivoQuorvelMarkdown({
  children: text,
  isDone = true,
  unstable_transforms,
  ...viewProps
}: SivoQuorvelMarkdownProps) {
  const [tree] = useState(() => new GrowingTree())
  // Stays true when the text is complete: what has been selected must not be drawn anew.
  const [canGrow, setCanGrow] = useState(!isDone)
  if (!isDone && !canGrow) setCanGrow(true)
  const shownText = usePacedText(text, isDone)
  // A finished tree can't go on: it would be read anew for each step that is still to be shown.
  const isComplete = isDone && shownText.length === text.length
  return (
    <QuorvelMarkdownInspectorNameProvider>
      <SivoMarkdownAstView
        root={tree.read(shownText, isComplete, unstable_transforms)}
        canGrow={canGrow}
        {...viewProps}
      />
    </QuorvelMarkdownInspectorNameProvider>
  )
}
