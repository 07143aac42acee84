import type { SpecialUriContentChunk } from "../special-uris/specialUriContentChunks.ts"
import { GeneratedImageMessagePart } from "./GeneratedImageMessagePart.tsx"
import { PlacedFile } from "./PlacedFile.tsx"

/** What the text of an answer places, in an answer that is complete and in one that is on its way. */
export const renderPlacedChunk = (chunk: SpecialUriContentChunk) => draw(chunk, false)
export const renderPlacedChunkOfGrowingAnswer = (chunk: SpecialUriContentChunk) => draw(chunk, true)

function draw(chunk: SpecialUriContentChunk, isActive: boolean) {
  if (chunk.type === "generated_image") {
    return <GeneratedImageMessagePart part={chunk} isActive={isActive} />
  }
  return <PlacedFile file={chunk} />
}
