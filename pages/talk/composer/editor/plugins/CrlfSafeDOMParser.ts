import { DOMParser, type Node, type ParseOptions, type Slice } from "prosemirror-model"

type Position = NonNullable<ParseOptions["findPositions"]>[number]

/**
 * The toolkit reads "\r\n" as one character but counts two when it looks for the cursor, counting from
 * the end of the text. The cursor's offset makes up for that while it reads.
 */
export class CrlfSafeDOMParser extends DOMParser {
  override parse(dom: globalThis.Node, options?: ParseOptions): Node {
    return withRaisedOffsets(options, () => super.parse(dom, options))
  }

  override parseSlice(dom: globalThis.Node, options?: ParseOptions): Slice {
    return withRaisedOffsets(options, () => super.parseSlice(dom, options))
  }
}

function withRaisedOffsets<Result>(options: ParseOptions | undefined, read: () => Result): Result {
  const raised = (options?.findPositions ?? [])
    .map((position) => ({ position, pairs: countLineEndPairs(position) }))
    .filter(({ pairs }) => pairs > 0)
  for (const { position, pairs } of raised) position.offset += pairs
  try {
    return read()
  } finally {
    for (const { position, pairs } of raised) position.offset -= pairs
  }
}

function countLineEndPairs({ node, offset }: Position): number {
  const text = node.nodeType === 3 ? (node.nodeValue ?? "") : ""
  return text.includes("\r") ? text.slice(offset).split("\r\n").length - 1 : 0
}
