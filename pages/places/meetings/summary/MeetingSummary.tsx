/*
 * Draws a Markdown summary in which links to transcript passages appear as small buttons that
 * carry a time. The transform turns such links into nodes that hold a key, and the components map
 * has Citation draw them. A node knows neither the passage nor what a click does, so
 * MeetingSummary passes both down through a context, where Citation looks the passage up by its
 * key.
 */
import { createContext, useContext, useMemo } from "react"
import type { SummaryCitation } from "#shared/records/meetings/meetingDetails.ts"
import {
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  NON_COPYABLE,
  WendleMarkdown,
  type MarkdownComponents,
  type MarkdownNodeProps
} from "../../../parts/markdown/index.ts"
import { formatSummaryCitationTimestamp } from "../formatSummaryCitationTimestamp.ts"
import { splitExcerpt } from "./excerptEdges.ts"
import {
  summaryCitationLinkTransform,
  type SummaryCitationNode
} from "./summaryCitationLinkTransform.ts"

interface Citations {
  readonly byKey: ReadonlyMap<number, SummaryCitation>
  readonly hasHours: boolean
  readonly onOpen: (citation: SummaryCitation) => void
}

const CitationsContext = createContext<Citations | null>(null)

export interface MeetingSummaryProps {
  readonly summary: string
  readonly citations: readonly SummaryCitation[]
  /** As the times of the transcript have them. */
  readonly hasHours: boolean
  /** Shows the passage in the transcript. Keep the same function: a new one draws all citations again. */
  readonly onOpenCitation: (citation: SummaryCitation) => void
}

/** What was said in short. Each citation shows its passage, and leads there. */
export function MeetingSummary({
  summary,
  citations,
  hasHours,
  onOpenCitation
}: MeetingSummaryProps) {
  // The same object is kept until one of the three inputs changes, because a new context value
  // draws each Citation again. If two citations share a key, the later one wins in the map.
  const context = useMemo(
    () => ({
      byKey: new Map(citations.map((citation) => [citation.key, citation])),
      hasHours,
      onOpen: onOpenCitation
    }),
    [citations, hasHours, onOpenCitation]
  )
  return (
    <CitationsContext value={context}>
      <WendleMarkdown components={components} unstable_transforms={transforms}>
        {summary}
      </WendleMarkdown>
    </CitationsContext>
  )
}

/**
 * Both constants stand outside the component, so the Markdown gets the same objects at each
 * drawing.
 */
const transforms = [summaryCitationLinkTransform]
const components: MarkdownComponents = { summaryCitation: Citation }

function Citation({ node, children }: MarkdownNodeProps<SummaryCitationNode>) {
  const t = useTranslations("Meetings.summary")
  const citations = useContext(CitationsContext)
  const citation = citations?.byKey.get(node.citationKey)
  // The text may name a key that the list lacks. With citation:12 and no citation of key 12, the
  // link's label stays as plain content, without a button.
  if (!citations || !citation) return children
  const time = formatSummaryCitationTimestamp({
    seconds: citation.startTime,
    shouldUseHours: citations.hasHours
  })
  // Up to 240 characters come back whole, with null as the end. A longer excerpt gives two pieces,
  // which the tooltip joins with an ellipsis.
  const [start, end] = splitExcerpt(citation.excerpt)
  return (
    <SivoTooltip>
      <SivoTooltipTrigger
        type="button"
        aria-label={t("citation", { time })}
        className="ms-0.5 me-px inline-block rounded-xs bg-state-brand px-1 align-[2px] text-ui-xs leading-[1.35] font-strong text-brand tabular-nums select-none"
        onClick={() => citations.onOpen(citation)}
        {...NON_COPYABLE}
      >
        {time}
      </SivoTooltipTrigger>
      <SivoTooltipContent
        dir="auto"
        className="flex w-80 max-w-[calc(100vw-16px)] flex-col items-start gap-1 rounded-card-md bg-overlay p-3 text-default shadow-menu ring-1 ring-darker"
      >
        <span className="text-ui-xs text-subtle tabular-nums">{time}</span>
        <span className="wrap-anywhere text-muted">
          {start}
          {end !== null && ` … ${end}`}
        </span>
      </SivoTooltipContent>
    </SivoTooltip>
  )
}
