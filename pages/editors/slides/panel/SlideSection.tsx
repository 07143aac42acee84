/*
 * Edits the background of a single slide: BackgroundRow shows the present one, and its changes
 * become slide.background intents with the slide's id.
 */
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useDeckChange } from "../tools/useDeckChange.ts"
import { BackgroundRow } from "./BackgroundRow.tsx"
import { PanelSection } from "./PanelSection.tsx"

interface SlideSectionProps {
  readonly slide: SlideState
  readonly onReframe: () => void
}

/** What only this slide has. */
export function SlideSection({ slide, onReframe }: SlideSectionProps) {
  const t = useTranslations("SlidePanel")
  const change = useDeckChange()
  // Renamed because the handler below has a background of its own, the new one.
  const { slideId, background: present } = slide
  return (
    <PanelSection title={t("slide")}>
      <BackgroundRow
        slide={slide}
        background={present}
        onChange={(background) => change({ kind: "slide.background", slideId, background })}
        onReframe={onReframe}
      />
    </PanelSection>
  )
}
