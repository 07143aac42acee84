/*
 * Shows a sample prompt and its answer, fetched by a query whose input is the settled style and a
 * sample number. Edits pass through `useDebouncedInstructions` first: a new preset counts at once,
 * a typed text after three seconds of rest. While the next conversation loads, the previous one
 * stays in place. `useScrollEdges` measures the scrolled box, and its two flags drive the fades.
 */
import { keepPreviousData, useQuery } from "@tanstack/react-query"
import { useRef, useState } from "react"
import type { AnswerStyle } from "#shared/service/personalization.ts"
import { SivoLoaderCentered, SivoTypographyP } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { procedureUtils } from "../../../../service/query/index.ts"
import { PreviewAnswer, PreviewHeader, PreviewPrompt } from "./previewPieces.tsx"
import { ScrollFade } from "./ScrollFade.tsx"
import { useDebouncedInstructions } from "./useDebouncedInstructions.ts"
import { useScrollEdges } from "./useScrollEdges.ts"

export interface PersonalizationPreviewProps {
  readonly instructions: AnswerStyle
}

/** A small conversation as it would be with these instructions. */
export function PersonalizationPreview({ instructions }: PersonalizationPreviewProps) {
  const t = useTranslations("Personalization.preview")
  const style = useDebouncedInstructions(instructions)
  // Part of the query's input, so going from 0 to 1 asks for another conversation in the same
  // style.
  const [sample, setSample] = useState(0)
  const { data, isError, refetch } = useQuery({
    ...procedureUtils.personalization.preview.queryOptions({ style, sample }),
    placeholderData: keepPreviousData
  })
  const scrolled = useRef<HTMLDivElement>(null)
  // The hook looks for the element when it mounts, so the box and its inner wrapper are drawn in
  // each state: error, conversation and loader.
  const { hasContentAbove, hasContentBelow } = useScrollEdges(scrolled)
  const refresh = () => {
    // After a failure the same input is tried again; otherwise a new number makes a new query.
    if (isError) void refetch()
    else setSample((current) => current + 1)
  }
  return (
    <section aria-label={t("title")} className="mt-2 flex flex-col gap-2">
      <PreviewHeader onRefresh={refresh} />
      <div className="relative overflow-hidden rounded-lg bg-card ring-1 ring-default">
        <div ref={scrolled} tabIndex={0} className="h-60 overflow-y-auto">
          <div className="flex min-h-full flex-col gap-4 p-4">
            {isError ? (
              <SivoTypographyP role="alert" size="sm" variant="muted">
                {t("failed")}
              </SivoTypographyP>
            ) : data ? (
              <>
                <PreviewPrompt content={data.prompt} />
                <PreviewAnswer key={data.answer} content={data.answer} isDone />
              </>
            ) : (
              <SivoLoaderCentered />
            )}
          </div>
        </div>
        <ScrollFade edge="top" isVisible={hasContentAbove} />
        <ScrollFade edge="bottom" isVisible={hasContentBelow} />
      </div>
    </section>
  )
}
