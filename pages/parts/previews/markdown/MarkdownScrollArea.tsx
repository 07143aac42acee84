/*
 * Joins the stepwise drawing of MarkdownSections to the keeping of the scroll position: the
 * sections report whether more is to come, and useKeptScroll gets this as isGrowing.
 */
import { useState } from "react"
import type { ScrollPosition } from "#shared/desktop/modules/index.ts"
import { useKeptScroll } from "../../../base/design-system/index.ts"
import { MarkdownSections } from "./MarkdownSections.tsx"

export interface MarkdownScrollAreaProps {
  readonly sections: readonly string[]
  readonly initialScrollPosition: ScrollPosition | undefined
  readonly onScrollChange: ((position: ScrollPosition) => void) | undefined
}

/** A document that comes section by section, and is found again where it was left. */
export function MarkdownScrollArea({
  sections,
  initialScrollPosition,
  onScrollChange
}: MarkdownScrollAreaProps) {
  // The first section is drawn at once, so one alone leaves nothing to come. With two or more this
  // is true from the first render, before the effect in MarkdownSections can report.
  const [isRendering, setIsRendering] = useState(sections.length > 1)
  const box = useKeptScroll({
    initialPosition: initialScrollPosition,
    isGrowing: isRendering,
    onChange: onScrollChange
  })
  return (
    // Scrolls by the arrow keys.
    <div ref={box} tabIndex={0} className="size-full overflow-auto -outline-offset-2">
      <div className="mx-auto max-w-measure p-6">
        <MarkdownSections sections={sections} onRenderingChange={setIsRendering} />
      </div>
    </div>
  )
}
