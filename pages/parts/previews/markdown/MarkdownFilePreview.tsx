/*
 * Cuts a Markdown text into sections and hands them to a scroll area within a DocumentFolder,
 * which tells links and pictures where the document lies.
 */
import { useEffect, useMemo } from "react"
import { withoutByteOrderMark } from "#shared/helpers/text-encoding/withoutByteOrderMark.ts"
import { useSivoStableCallback } from "../../../base/design-system/index.ts"
import type { TextPreviewProps } from "../PreviewProps.ts"
import { cutMarkdownSections } from "./cutMarkdownSections.ts"
import { DocumentFolder } from "./DocumentFolder.tsx"
import { MarkdownScrollArea } from "./MarkdownScrollArea.tsx"

export function MarkdownFilePreview({
  path,
  text,
  onOpened,
  initialScroll,
  onScrollChange
}: TextPreviewProps) {
  const sections = useMemo(() => cutMarkdownSections(withoutByteOrderMark(text)), [text])
  const tellOpened = useSivoStableCallback(() => onOpened?.())
  // Runs after the first commit, when at most the first section is drawn. It depends on the
  // callback alone, so a new text does not by itself tell again.
  useEffect(tellOpened, [tellOpened])
  return (
    <DocumentFolder path={path}>
      <MarkdownScrollArea
        sections={sections}
        initialScrollPosition={initialScroll}
        onScrollChange={onScrollChange}
      />
    </DocumentFolder>
  )
}
