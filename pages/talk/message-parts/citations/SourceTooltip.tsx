import { Suspense, type ReactElement } from "react"
import type { MessageReference } from "#shared/records/chat/index.ts"
import {
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger
} from "../../../base/design-system/index.ts"
import { SourceDetails } from "./SourceDetails.tsx"
import "./source-tooltip.css"

interface SourceTooltipProps {
  readonly reference: MessageReference
  /** Where the source is cited. Its text chooses the passage to show. */
  readonly contentChunkIndex?: number
  readonly children: ReactElement
}

/** Shows a source beside what names it. */
export function SourceTooltip({ reference, contentChunkIndex, children }: SourceTooltipProps) {
  return (
    <SivoTooltip>
      <SivoTooltipTrigger asChild>{children}</SivoTooltipTrigger>
      <SivoTooltipContent className="source-tooltip block w-80 max-w-[calc(100vw-16px)] rounded-card-md bg-overlay p-3 text-default shadow-menu ring-1 ring-darker">
        {/* What it has to ask for must not hide the page. */}
        <Suspense fallback={null}>
          <SourceDetails reference={reference} contentChunkIndex={contentChunkIndex} />
        </Suspense>
      </SivoTooltipContent>
    </SivoTooltip>
  )
}
