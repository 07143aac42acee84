export { SlideFonts } from "./fonts/loadSlideFonts.ts"
export {
  PresentationSlideMarkup,
  type PresentationSlideMarkupProps,
  type SlideResources
} from "./slide/PresentationSlideMarkup.tsx"
export { SlidePictures } from "./slide/SlidePictures.ts"
