/*
 * Lays dashed boxes with a prompt over the placeholders that still wait for content, as HTML above
 * the drawing. Each box takes its place from the state of the interaction, and its letters from
 * the placeholder. The boxes let the pointer through, so presses reach what lies beneath.
 */
import type { CSSProperties } from "react"
import type { SlideBounds } from "#shared/records/presentations/choices.ts"
import type {
  PlaceholderPrompt,
  SlideState
} from "#shared/records/presentations/PresentationState.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { boundsStyle } from "../selection/handles/placing.ts"
import { shownPlacement } from "../selection/SlideInteraction.ts"
import { usePresentationSlideInteraction } from "../selection/usePresentationSlideInteraction.ts"
import { useOpenTextId } from "../text/useOpenTextId.ts"
import { asksForPicture } from "./asksForPicture.ts"
import { promptFamily, promptFontFaces } from "./promptFontFaces.ts"

/** What empty placeholders ask for. It is no part of the slide, and nobody sees it in a show. */
export function PromptBoxes({ slide }: { readonly slide: SlideState }) {
  const t = useTranslations("Slides.prompts")
  const state = usePresentationSlideInteraction()
  const openId = useOpenTextId()
  // Elements without a prompt or a typeface add nothing. Repeated names stay in, and are passed on
  // as one string with a name to a line.
  const families = slide.elements.flatMap((one) => one.placeholderPrompt?.letters.typeface ?? [])
  const boxes = slide.elements.map((element) => {
    const { elementId, placeholderPrompt: prompt } = element
    // A picture prompt goes once an image covers its bounds, and the others go with the prompt
    // itself. The box of the text that is open is hidden, so that it doesn't stand behind the
    // typing.
    const isWaiting = prompt && (prompt.content !== "picture" || asksForPicture(element, slide))
    const placement = isWaiting && elementId !== openId ? shownPlacement(state, element) : null
    return (
      placement && (
        <div
          key={elementId}
          aria-hidden
          className="pointer-events-none absolute flex items-center justify-center overflow-hidden border border-dashed border-[#9ca3af] text-center leading-tight text-[#6b7280]"
          style={{
            ...promptBoxStyle(placement.bounds, slide, placement.rotation),
            ...letterStyle(prompt!.letters)
          }}
        >
          {prompt?.text ?? t(prompt!.content)}
        </div>
      )
    )
  })
  return (
    <>
      {families.length > 0 && <style>{promptFontFaces(families.join("\n"))}</style>}
      {boxes}
    </>
  )
}

/**
 * The family must be named through promptFamily, as the font rules name it. A null typeface leaves
 * the inherited font.
 */
const letterStyle = ({ typeface, bold, italic }: PlaceholderPrompt["letters"]): CSSProperties => ({
  ...(typeface !== null && { fontFamily: `"${promptFamily(typeface)}", sans-serif` }),
  ...(bold && { fontWeight: 700 }),
  ...(italic && { fontStyle: "italic" })
})

/** Of the slide's width, for it is drawn in all sizes. */
const TEXT_SHARE = 0.024

/**
 * The letters take 60% of the box's height at most, so that they fit in low boxes. On a slide 1280
 * wide, a box 40 high gives 0.6 * 40 / 1280 = 0.01875, so 1.875cqw; one 200 high would give
 * 9.375cqw and is held at 2.4cqw.
 */
const promptBoxStyle = (
  bounds: SlideBounds,
  slide: SlideState,
  rotation: number
): CSSProperties => ({
  ...boundsStyle(bounds, slide, rotation),
  fontSize: `${100 * Math.min(TEXT_SHARE, (0.6 * bounds.height) / slide.width)}cqw`
})
