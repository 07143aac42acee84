export { FACE_VARIANTS, PRESENTATION_FONT_ASSETS } from "./fonts/fontAssets.ts"
export { SlideFonts } from "./fonts/loadSlideFonts.ts"
export { PresentationPresenter, type PresenterSlide } from "./presenting/PresentationPresenter.tsx"
export {
  type MountedSlide,
  PresentationSlideMarkup,
  type SlideResources
} from "./slide/PresentationSlideMarkup.tsx"
export { SlidePictures } from "./slide/SlidePictures.ts"
export { coveringRegion, rotatedBoundingBox } from "./slide-regions/boxes.ts"
export { nextBackgroundLayer } from "./slide-regions/nextBackgroundLayer.ts"
export {
  getPresentationCommentAnchorRegion,
  getPresentationElementsInRegion,
  isFullSlidePresentationElement
} from "./slide-regions/presentationRegions.ts"
export { squareFrameDrag } from "./slide-regions/squareFrameDrag.ts"
export { lineOfPosition, offsetAtX, resolveCaret, resolveSelection } from "./text/caret.ts"
export { textSelectionForClick } from "./text/clickSelection.ts"
export { hitTestLayouts, hitTestTextRegions, type TextHit } from "./text/hits.ts"
export { readTextLayout, type TextLayout } from "./text/readTextLayout.ts"
export { type DrawnPreview, presentationElementSelector } from "./text/swapDraft.ts"
