/** What is kept free below the slide for its notes. */
export const PRESENTATION_NOTES_RESERVED_HEIGHT = { folded: "2.25rem", open: "9rem" }

export interface FittedSlideLayout {
  readonly stage: { readonly height: string }
  readonly notes: { readonly marginTop: string; readonly width: string }
}

/**
 * The sizes of the slide's stage and of the notes below it, in shares of the room that both have. The slide only
 * moves for open notes where there isn't room for them below it.
 */
export function fittedSlideLayout(ratio: number, isNotesOpen: boolean): FittedSlideLayout {
  const { folded, open } = PRESENTATION_NOTES_RESERVED_HEIGHT
  const widthBeside = (reserved: string): string => `min(100cqw, (100cqh - ${reserved}) * ${ratio})`
  const foldedWidth = widthBeside(folded)
  const foldedTop = `((100cqh - ${foldedWidth} / ${ratio} - ${folded}) / 2)`
  if (!isNotesOpen) {
    return {
      stage: { height: `calc(100cqh - ${folded})` },
      notes: { marginTop: `calc(-1 * ${foldedTop})`, width: foldedWidth }
    }
  }
  const openWidth = widthBeside(open)
  const top = `min(${foldedTop}, 100cqh - ${openWidth} / ${ratio} - ${open})`
  return {
    stage: { height: `calc(${openWidth} / ${ratio} + 2 * ${top})` },
    notes: { marginTop: `calc(-1 * ${top})`, width: openWidth }
  }
}

/** While the slide is larger than its stage, the notes stand below that. */
export const zoomedSlideLayout = (isNotesOpen: boolean): FittedSlideLayout => ({
  stage: {
    height: `calc(100cqh - ${PRESENTATION_NOTES_RESERVED_HEIGHT[isNotesOpen ? "open" : "folded"]})`
  },
  notes: { marginTop: "0", width: "100cqw" }
})
