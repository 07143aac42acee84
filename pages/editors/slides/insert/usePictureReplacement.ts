/*
 * Swaps the picture of an image element for one that somebody chooses, sent as an "image.replace"
 * change that carries the new bytes and their crop.
 */
import type { ElementState, SlideState } from "#shared/records/presentations/PresentationState.ts"
import { targetOf } from "../session/targetOf.ts"
import { useDeckChange } from "../tools/useDeckChange.ts"
import { usePictureChoice } from "./usePictureChoice.ts"

export const canReplacePicture = ({ kind, canTransform }: ElementState): boolean =>
  kind === "image" && canTransform

/** Asks for another picture in the place of one. What was done to that stays. */
export function usePictureReplacement(): (
  slide: SlideState,
  element: ElementState
) => Promise<void> {
  const choosePicture = usePictureChoice()
  const change = useDeckChange()
  return async (slide, element) => {
    // The bounds are the frame that the new picture is cropped to fill, so an element without them
    // never opens the chooser.
    const chosen = element.bounds && (await choosePicture(element.bounds))
    if (chosen) await change({ kind: "image.replace", target: targetOf(slide, element), ...chosen })
  }
}
