import { useState, type ReactNode } from "react"
import type { PresentationBuildProgress } from "#shared/records/chat/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { CanvaPresentationGenerationTip } from "./CanvaPresentationGenerationTip.tsx"
import { getBuildHint, type BuildHint } from "./getBuildHint.ts"
import { SlideMark } from "./SlideMark.tsx"

export interface PresentationEditorBuild {
  /** Lies over the slide that is shown. */
  readonly overlay: ReactNode
  readonly hint: BuildHint
  /** Stands where the slides will be. */
  readonly placeholder: ReactNode
  /** How far a slide is, by its number. */
  readonly slideMark: (slideNumber: number) => ReactNode
}

/** Slides that may still change don't look finished. */
const SLIDE_VEIL = (
  <div className="pointer-events-none absolute inset-0 ring-2 ring-brand/40 motion-safe:animate-pulse" />
)

/** What stands around the slides of a deck while the assistant builds it. */
export function usePresentationEditorBuild(
  progress: PresentationBuildProgress | null
): PresentationEditorBuild {
  const t = useTranslations("Chat.canvas.presentation")
  // Between two reports, the marks stay.
  const [last, setLast] = useState(progress)
  if (progress && progress !== last) setLast(progress)
  return {
    overlay: SLIDE_VEIL,
    hint: getBuildHint(progress, t),
    placeholder: <CanvaPresentationGenerationTip />,
    slideMark: (slideNumber) => last && <SlideMark slideNumber={slideNumber} progress={last} />
  }
}
