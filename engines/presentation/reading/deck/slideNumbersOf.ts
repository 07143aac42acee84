import type { PptxSourceModel } from "./PptxSourceModel.ts"

/** The slides that are there. One whose part is missing keeps its number, so the others keep theirs. */
export function slideNumbersOf({ presentation, slides }: PptxSourceModel): readonly number[] {
  const present = new Set(slides.map(({ partPath }) => partPath))
  return presentation.slidePartPaths.flatMap((partPath, index) =>
    present.has(partPath) ? [index + 1] : []
  )
}
