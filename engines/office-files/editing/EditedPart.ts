import type { BinaryPart, PartPath } from "../package/PackageGraph.ts"

/** Takes the bytes of one version to those of another. */
interface Splice {
  readonly at: number
  readonly removed: Uint8Array
  readonly inserted: Uint8Array
}

/**
 * A part with other bytes than before. A history has thousands of versions of one slide: only the version that
 * was asked for last is held whole, each other one by how it differs from its neighbour.
 */
export class EditedPart implements BinaryPart {
  readonly kind = "binary"
  readonly partPath: PartPath
  readonly contentType: string
  #held:
    | { readonly bytes: Uint8Array }
    | { readonly neighbour: EditedPart; readonly splice: Splice }

  constructor(before: BinaryPart, bytes: Uint8Array) {
    this.partPath = before.partPath
    this.contentType = before.contentType
    this.#held = { bytes }
    if (before instanceof EditedPart) {
      before.#held = { neighbour: this, splice: findSplice(bytes, before.bytes) }
    }
  }

  get bytes(): Uint8Array {
    const versions: EditedPart[] = [this]
    for (let held = this.#held; "neighbour" in held; held = held.neighbour.#held) {
      versions.push(held.neighbour)
    }
    let whole = versions.pop()!
    while (whole !== this) {
      const next = versions.pop()!
      const { bytes } = whole.#held as { readonly bytes: Uint8Array }
      const { splice } = next.#held as { readonly splice: Splice }
      const { at, removed, inserted } = splice
      next.#held = { bytes: applySplice(bytes, splice) }
      whole.#held = { neighbour: next, splice: { at, removed: inserted, inserted: removed } }
      whole = next
    }
    return (this.#held as { readonly bytes: Uint8Array }).bytes
  }
}

function findSplice(from: Uint8Array, to: Uint8Array): Splice {
  const shorter = Math.min(from.length, to.length)
  let at = 0
  while (at < shorter && from[at] === to[at]) at += 1
  let end = 0
  while (end < shorter - at && from[from.length - 1 - end] === to[to.length - 1 - end]) end += 1
  return {
    at,
    removed: from.slice(at, from.length - end),
    inserted: to.slice(at, to.length - end)
  }
}

function applySplice(bytes: Uint8Array, { at, removed, inserted }: Splice): Uint8Array {
  const spliced = new Uint8Array(bytes.length - removed.length + inserted.length)
  spliced.set(bytes.subarray(0, at))
  spliced.set(inserted, at)
  spliced.set(bytes.subarray(at + removed.length), at + inserted.length)
  return spliced
}
