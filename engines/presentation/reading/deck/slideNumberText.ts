import type { PptxSourceModel } from "./PptxSourceModel.ts"

/** What stands on a slide as its number: a deck may begin with another one than 1. */
export const slideNumberText = (
  { presentation }: Pick<PptxSourceModel, "presentation">,
  slideNumber: number
): string => String(slideNumber - 1 + (presentation.firstSlideNumber ?? 1))
