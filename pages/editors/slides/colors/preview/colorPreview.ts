import { createContext, useContext } from "react"
import type { ElementState } from "#shared/records/presentations/PresentationState.ts"
import type { Color } from "../hsva.ts"
import type { PaintTarget } from "./paintedNodes.ts"

/** A colour that is only tried, and where it would be. */
export interface ColorPick {
  readonly color: Color
  readonly target: PaintTarget
}

export interface ColorPreview extends ColorPick {
  /** Null for the slide's background. */
  readonly elementIds: readonly string[] | null
}

export interface PresentationColorPreview {
  readonly preview: ColorPreview | null
  /** Null for the elements means the background, null for the pick that nothing is tried any more. */
  readonly previewColorOn: (
    elements: readonly Pick<ElementState, "elementId">[] | null,
    pick: ColorPick | null
  ) => void
}

export const ColorPreviewContext = createContext<PresentationColorPreview>({
  preview: null,
  previewColorOn() {}
})

export const usePresentationColorPreview = (): PresentationColorPreview =>
  useContext(ColorPreviewContext)
