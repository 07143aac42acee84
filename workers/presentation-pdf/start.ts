/*
 * Answers the messages sent to this worker: a request goes to answerPdfRequest together with the
 * fonts, the rasteriser's address and the functions for emoji and pictures, and its answer is
 * posted back. The shipped font modules are provided before the listener is added.
 */
import type {
  PresentationPdfAnswer,
  PresentationPdfRequest
} from "#shared/records/presentations/index.ts"
import {
  loadPresentationFonts,
  provideShippedFontModules
} from "../presentation-fonts/loadPresentationFonts.ts"
import { loadSystemFont } from "../presentation-fonts/loadSystemFont.ts"
import { answerPdfRequest } from "./answerPdfRequest.ts"
import { drawEmoji } from "./drawEmoji.ts"
import { shrinkPicture } from "./shrinkPicture.ts"

const [rasterizerAddress = ""] = Object.values(
  import.meta.glob(["../../node_modules/@resvg/resvg-wasm/index_bg.wasm"], {
    query: "?url",
    import: "default",
    eager: true,
    exhaustive: true
  })
)

provideShippedFontModules()
addEventListener("message", ({ data }: MessageEvent<PresentationPdfRequest>) => void answer(data))

async function answer(request: PresentationPdfRequest): Promise<void> {
  const answer: PresentationPdfAnswer = await answerPdfRequest(request, {
    loadFonts: loadPresentationFonts,
    loadSystemFont,
    rasterizer: rasterizerAddress,
    drawEmoji,
    shrinkPicture
  })
  // The PDF's buffer is moved to the receiver instead of copied, so it can't be read here
  // afterwards. Without success there is nothing to move.
  const buffer = answer.status === "success" && answer.pdf.buffer
  postMessage(answer, { transfer: buffer instanceof ArrayBuffer ? [buffer] : [] })
}
