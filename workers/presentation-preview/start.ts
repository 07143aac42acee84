import type { PreviewAnswer, PreviewQuestion } from "#shared/records/presentations/index.ts"
import {
  loadPresentationFonts,
  provideShippedFontModules
} from "../presentation-fonts/loadPresentationFonts.ts"
import { loadSystemFont } from "../presentation-fonts/loadSystemFont.ts"
import { readPresentationPreview } from "./readPresentationPreview.ts"

provideShippedFontModules()
// Every deck needs the usual faces, so they come while it is read. A failure shows when they are asked for.
loadPresentationFonts([]).catch(() => undefined)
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
