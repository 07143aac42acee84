/*
 * Draws the top-level blocks of a text in memoized groups of fifty. Each group gets the whole list
 * and its own start, cuts out its part and compares just that part by identity. When block 121 is
 * added to 120 unchanged ones, the groups at 0 and 50 are skipped and the one at 100 is drawn.
 */
import { memo } from "react"
import type { MarkdownNode } from "#engines/markdown/index.ts"
import type { MarkdownRenderOptions } from "./MarkdownComponents.ts"
import { MarkdownNodeView } from "./renderNode.tsx"

const BLOCKS_IN_A_GROUP = 50

interface BlockGroupProps {
  readonly blocks: readonly MarkdownNode[]
  /** Index of the group's first block. */
  readonly start: number
  readonly options: MarkdownRenderOptions
}

/** The blocks of a text. In a long one React looks only at the groups in which something has changed. */
export function renderBlocks(blocks: readonly MarkdownNode[], options: MarkdownRenderOptions) {
  const groupCount = Math.ceil(blocks.length / BLOCKS_IN_A_GROUP)
  return Array.from({ length: groupCount }, (_, group) => {
    const start = group * BLOCKS_IN_A_GROUP
    return <BlockGroup key={start} blocks={blocks} start={start} options={options} />
  })
}

const BlockGroup = memo(function BlockGroup({ blocks, start, options }: BlockGroupProps) {
  return blocks.slice(start, start + BLOCKS_IN_A_GROUP).map((block, index) => {
    const path = `root-${start + index}`
    return <MarkdownNodeView key={path} node={block} options={options} path={path} />
  })
}, hasSameBlocks)

/**
 * `start` needs no check, as it is also the group's key. Past the end both lists give `undefined`,
 * so a last group that isn't full still counts as the same.
 */
function hasSameBlocks(previous: BlockGroupProps, next: BlockGroupProps): boolean {
  if (previous.options !== next.options) return false
  for (let index = next.start; index < next.start + BLOCKS_IN_A_GROUP; index++) {
    if (previous.blocks[index] !== next.blocks[index]) return false
  }
  return true
}
