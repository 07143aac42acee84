/*
 * Connects sources that begin with "block" or "block-beta" to their parser and renderer.
 */
import type { DiagramKind } from "../kinds.ts"
import { parseBlocks } from "./parseBlocks.ts"
import { renderBlocks } from "./renderBlocks.ts"

export const blockKind: DiagramKind = {
  keyword: /^block(?:-beta)?(?![\w-])/,
  render: (source, options) => renderBlocks(parseBlocks(source), options)
}
