/*
 * Holds the sections drawn so far and moves them towards the wanted ones in an effect, one change
 * per timer, until nextShownSections returns null. Each step sets a new state, which runs the
 * effect again.
 */
import { memo, useEffect, useState } from "react"
import {
  HEADING_IDS_TRANSFORM,
  SivoQuorvelMarkdown,
  type MarkdownComponents
} from "../../markdown/index.ts"
import { MarkdownHtml } from "./MarkdownHtml.tsx"
import { MarkdownLink } from "./MarkdownLink.tsx"
import { MarkdownPicture } from "./MarkdownPicture.tsx"
import { nextShownSections } from "./nextShownSections.ts"

export interface MarkdownSectionsProps {
  readonly sections: readonly string[]
  /** Keep the same function. */
  readonly onRenderingChange: (isRendering: boolean) => void
}

/** Draws one section at a time: between them the page answers, and the first ones can be read. */
export function MarkdownSections({ sections, onRenderingChange }: MarkdownSectionsProps) {
  const [shown, setShown] = useState<readonly string[]>(() => sections.slice(0, 1))
  useEffect(() => {
    const next = nextShownSections(shown, sections)
    onRenderingChange(next !== null)
    if (!next) return undefined
    // With a, b and c to show, the steps are a, then a b, then a b c. The timer lets the browser
    // handle input between them, and new sections cancel a waiting step.
    const timer = setTimeout(() => setShown(next))
    return () => clearTimeout(timer)
  }, [shown, sections, onRenderingChange])
  return shown.map((text, index) => (
    // oxlint-disable-next-line react/no-array-index-key -- a section is its place
    <MarkdownSection key={index} text={text} />
  ))
}

const components: MarkdownComponents = {
  a: MarkdownLink,
  html: MarkdownHtml,
  img: MarkdownPicture
}
const transforms = [HEADING_IDS_TRANSFORM]

/**
 * Without memo and the constants above, each step would draw the earlier sections anew.
 */
const MarkdownSection = memo(function MarkdownSection({ text }: { readonly text: string }) {
  return (
    <SivoQuorvelMarkdown
      components={components}
      unstable_transforms={transforms}
      className="not-first:mt-6"
    >
      {text}
    </SivoQuorvelMarkdown>
  )
})
