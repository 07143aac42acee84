/*
 * Answers each message with the compared texts in parts: at most 40 blocks at a time, then the
 * patch last, alone when there are no blocks.
 */
import type { DifferencePart, DifferenceQuestion } from "#shared/records/knowledge/difference.ts"
import { compareTexts } from "./compareTexts.ts"

const blocksInAPart = 40

addEventListener("message", ({ data }: MessageEvent<DifferenceQuestion>) => {
  const { root, patch } = compareTexts(data)
  for (let start = 0; start < root.children.length; start += blocksInAPart) {
    tell({ blocks: root.children.slice(start, start + blocksInAPart) })
  }
  tell({ patch })
})

const tell = (part: DifferencePart): void => postMessage(part)
