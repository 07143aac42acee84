/*
 * Renders the body of a source's tooltip: icon, origin, title and one passage. The passage is
 * there at once as a first guess, and an effect replaces it when the text before the citation
 * matches another one better.
 */
import { useEffect, useMemo, useState } from "react"
import type { MessageReference } from "#shared/records/chat/index.ts"
import { getCitableExtracts } from "./citableExtracts.ts"
import { getMostRelevantExtract } from "./getMostRelevantExtract.ts"
import { useGetReferenceContext } from "./ReferenceContexts.tsx"
import { SourceIcon } from "./SourceIcon.tsx"
import { SourceOrigin } from "./SourceOrigin.tsx"

/**
 * A sentence of 90 words becomes passages of 40, 40 and 10.
 */
const MAX_EXTRACT_WORDS = 40

interface SourceDetailsProps {
  readonly reference: MessageReference
  readonly contentChunkIndex: number | undefined
}

/** What a source is, where it is from, and the passage that a sentence rests on. */
export function SourceDetails({ reference, contentChunkIndex }: SourceDetailsProps) {
  const extract = useCitedExtract(reference, contentChunkIndex)
  return (
    <span className="flex flex-col gap-1 wrap-anywhere">
      <span className="flex items-center gap-1.5 text-ui-xs text-muted">
        <SourceIcon reference={reference} />
        <SourceOrigin reference={reference} />
      </span>
      <span dir="auto" className="line-clamp-3 font-medium">
        {reference.title}
      </span>
      {extract && (
        <span dir="auto" className="line-clamp-5 text-muted">
          {extract}
        </span>
      )}
    </span>
  )
}

function useCitedExtract(
  reference: MessageReference,
  contentChunkIndex: number | undefined
): string | undefined {
  const getContext = useGetReferenceContext()
  // Memoized because the effect depends on it: a new array on each render would start the choice
  // again each time.
  const extracts = useMemo(() => getCitableExtracts(reference, MAX_EXTRACT_WORDS), [reference])
  const [relevant, setRelevant] = useState<string>()
  useEffect(() => {
    let isCurrent = true
    const choose = async () => {
      const context = contentChunkIndex === undefined ? undefined : getContext(contentChunkIndex)
      // With fewer than two passages there is nothing to choose, and `getMostRelevantExtract`
      // rejects an empty list.
      if (context === undefined || extracts.length < 2) return
      const { textChoice } = await getMostRelevantExtract(context, extracts)
      if (isCurrent) setRelevant(textChoice)
    }
    void choose()
    // A choice that arrives after the inputs changed or the tooltip closed is dropped.
    return () => {
      isCurrent = false
    }
  }, [extracts, contentChunkIndex, getContext])
  return relevant ?? extracts[0] ?? reference.description
}
