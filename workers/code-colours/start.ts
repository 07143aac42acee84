/*
 * Colours blocks of code while their text arrives, and posts the colours of the lines that
 * changed. The first change to a block opens it and loads its language; text that comes meanwhile
 * gathers in the block and is coloured in one go afterwards.
 */
import type { CodeChange, ColouredLines } from "#shared/helpers/code-colours/index.ts"
import { GrowingCode } from "./GrowingCode.ts"
import { loadLanguage } from "./loadLanguage.ts"

interface Block {
  /** None while the language loads, and for one that nobody knows. */
  code?: GrowingCode
  /** What has arrived and is not coloured yet. */
  added: string
}

const blocks = new Map<number, Block>()

addEventListener("message", ({ data: change }: MessageEvent<CodeChange>) => {
  if ("isGone" in change) {
    blocks.delete(change.block)
    return
  }
  const block = blocks.get(change.block)
  if (block) {
    block.added += change.added
    colour(change.block, block)
  } else void open(change.block, change.language, change.added)
})

async function open(id: number, language: string, added: string): Promise<void> {
  const block: Block = { added }
  // Set before the wait, so that the next change finds this block instead of opening a second one.
  blocks.set(id, block)
  const highlighter = await loadLanguage(language)
  if (!highlighter) return
  block.code = new GrowingCode(highlighter, language)
  colour(id, block)
}

function colour(id: number, block: Block): void {
  // While the language loaded, the block may have gone, or another may have taken its number.
  if (!block.code || blocks.get(id) !== block) return
  const answer: ColouredLines = { block: id, ...block.code.add(block.added) }
  block.added = ""
  postMessage(answer)
}
