import type { PreviewAnswer, PreviewQuestion } from "#shared/records/presentations/index.ts"
import {
  loadPresentationFonts,
  provideShippedFontModules
} from "../presentation-fonts/loadPresentationFonts.ts"
import { readPresentationPreview } from "./readPresentationPreview.ts"

provideShippedFontModules()

addEventListener("message", ({ data: { id, pptx } }: MessageEvent<PreviewQuestion>) => {
  void readPresentationPreview(new Uint8Array(pptx), loadPresentationFonts).then((preview) => {
    const answer: PreviewAnswer = { id, preview }
    postMessage(answer)
  })
})
postMessage("ready")
