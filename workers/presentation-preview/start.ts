import type { PreviewAnswer, PreviewQuestion } from "#shared/records/presentations/index.ts"
import {
  loadPresentationFonts,
  provideShippedFontModules
} from "../presentation-fonts/loadPresentationFonts.ts"
import { loadSystemFont } from "../presentation-fonts/loadSystemFont.ts"
import { readPresentationPreview } from "./readPresentationPreview.ts"

provideShippedFontModules()
addEventListener("message", ({ data }: MessageEvent<PreviewQuestion>) => void answer(data))
postMessage("ready")

async function answer({ id, pptx }: PreviewQuestion): Promise<void> {
  const preview = await readPresentationPreview(new Uint8Array(pptx), {
    loadFonts: loadPresentationFonts,
    loadSystemFont
  })
  const answer: PreviewAnswer = { id, preview }
  postMessage(answer)
}
