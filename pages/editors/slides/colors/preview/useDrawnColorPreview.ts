/*
 * Writes the tried colour straight into the SVG of the mounted slide and takes it back when the
 * colour, slide or mount changes. The pick comes from the shared preview, and a held copy of it
 * drives the layout effect.
 */
import { useLayoutEffect, useState, useSyncExternalStore } from "react"
import type { SlideState } from "#shared/records/presentations/PresentationState.ts"
import { type MountedSlide, presentationElementSelector } from "../../../slides-presenter/index.ts"
import { useOpenDeck } from "../../session/DeckSessionContext.ts"
import { usePresentationColorPreview } from "./colorPreview.ts"
import { coverBackground } from "./coverBackground.ts"
import { overrideAttribute, type Undo } from "./overrideAttribute.ts"
import { paintedNodes } from "./paintedNodes.ts"

/** Shows the colour that somebody is picking on the drawn slide: no worker is as fast as a hand. */
export function useDrawnColorPreview(slide: SlideState, mounted: MountedSlide | null): void {
  const { deck } = useOpenDeck()
  const { preview: tried } = usePresentationColorPreview()
  const drawing = useSyncExternalStore(deck.subscribe, () => deck.drawingOf(slide.slideId))
  // The one that was chosen stays until the slide is drawn with it.
  const isDrawn = drawing?.svg === mounted?.svg
  const [preview, setPreview] = useState(tried)
  // A new pick is taken over at once, but its end waits for the current drawing to be mounted, or
  // the old colour would flash up in between. Once both are equal the condition fails, which ends
  // the repeated render.
  if (preview !== tried && (tried || isDrawn)) setPreview(tried)
  useLayoutEffect(() => {
    if (!mounted || !preview) return undefined
    const { color, elementIds, target } = preview
    const undos: Undo[] = []
    if (elementIds === null) undos.push(coverBackground(mounted.host, color) ?? (() => {}))
    for (const { elementId, nodeId } of slide.elements) {
      if (nodeId === null || !elementIds?.includes(elementId)) continue
      const drawn = mounted.host.querySelector(presentationElementSelector(nodeId))
      for (const { node, attribute } of drawn ? paintedNodes(drawn, target) : []) {
        undos.push(
          ...overrideAttribute(node, attribute, () => `#${color.hex}`),
          ...overrideAttribute(node, `${attribute}-opacity`, () => String(color.alpha))
        )
      }
    }
    // Runs before the next colour is set, so each override starts from the drawn value and not
    // from the previous try.
    return () => {
      for (const undo of undos) undo()
    }
  }, [slide, mounted, preview])
}
