import type { FillChoice } from "#shared/records/presentations/choices.ts"
import type { IntentOf } from "#shared/records/presentations/PresentationIntent.ts"
import type {
  ElementState,
  ShapeStyleState
} from "#shared/records/presentations/PresentationState.ts"
import type { Color } from "../colors/hsva.ts"
import { usePresentationColorPreview } from "../colors/preview/colorPreview.ts"
import { useSelection } from "../selection/useSelection.ts"
import { useOpenDeck } from "../session/DeckSessionContext.ts"
import type { PendingFormat } from "../session/PendingFormats.ts"
import { withPatches } from "../text/model/draftRuns.ts"
import { useDeckChange } from "./useDeckChange.ts"
import { usePendingFormats } from "./usePendingFormats.ts"

export type ShapeStylePatch = IntentOf<"shape.style">["patch"]

export interface ShapeLook {
  readonly elements: readonly ElementState[]
  /** Of several shapes it is the first one's. */
  readonly style: ShapeStyleState
  /** Lines have none. */
  readonly canFill: boolean
  /** Undefined for all that has no round corners. */
  readonly cornerRadius: number | undefined
  readonly onShapeStyle: (patch: ShapeStylePatch) => Promise<void>
  /** Only tries it; null ends that. */
  readonly previewColor: (target: "fill" | "outline", color: Color | null) => void
}

/** How the selected shapes look. Null when there is none among what is selected. */
export function useShapeLook(): ShapeLook | null {
  const change = useDeckChange()
  const { slide, elements: selected } = useSelection()
  const { previewColorOn } = usePresentationColorPreview()
  const { texts } = useOpenDeck().session
  const { pendingFor, writePending } = usePendingFormats()
  const elements = selected.filter(({ shapeStyle, canTransform }) => shapeStyle && canTransform)
  const [first] = elements
  if (!slide || !first?.shapeStyle) return null
  const { slideId, slideNumber } = slide
  const { cornerRadius, ...style } = withPendingStyles(
    { ...first.shapeStyle, cornerRadius: first.cornerRadius },
    pendingFor([first])
  )
  return {
    elements,
    style,
    canFill: elements.some(({ kind }) => kind === "shape"),
    cornerRadius: elements.every((element) => element.cornerRadius !== undefined)
      ? cornerRadius
      : undefined,
    onShapeStyle(patch) {
      const styled = elements.filter(({ kind }) => !patch.fill || kind === "shape")
      const elementIds = new Set(styled.map(({ elementId }) => elementId))
      return writePending({ elementIds, style: patch }, async () => {
        // A text that is open is drawn with the shape that the deck has.
        await texts.commit()
        await change({
          kind: "elements.format",
          changes: styled.map(({ elementId }) => ({
            kind: "shape.style",
            target: { slideId, slideNumber, elementId },
            patch
          }))
        })
      })
    },
    previewColor: (target, color) => previewColorOn(elements, color && { color, target })
  }
}

interface RoundedStyle extends ShapeStyleState {
  readonly cornerRadius: number | undefined
}

function withPendingStyles(style: RoundedStyle, pending: readonly PendingFormat[]): RoundedStyle {
  const patches = pending.map((chosen) => chosen.style)
  const { arrows } = style
  return {
    ...withPatches(
      style,
      patches.map((patch) => ({ ...patch, arrows: undefined }))
    ),
    ...(arrows && {
      arrows: withPatches(
        arrows,
        patches.map((patch) => patch?.arrows)
      )
    })
  }
}

export const isDrawn = (fill: FillChoice | null): boolean => fill?.kind !== "none"

/** The color of a fill, where it is a single one. */
export const colorIn = (fill: FillChoice | null | undefined) =>
  fill?.kind === "solid" ? fill.color : null

/** A line that has none gets one that can be seen. */
export const visibleOutline = ({ outline }: ShapeStyleState): ShapeStylePatch =>
  isDrawn(outline) ? {} : { outline: { kind: "solid", color: { kind: "scheme", scheme: "tx1" } } }
