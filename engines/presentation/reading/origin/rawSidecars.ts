import {
  forEachChild,
  hasOtherChild,
  localName,
  rawNodeOf,
  type RawXmlNode,
  type XmlNode
} from "../../../office-files/index.ts"
import type { RawSidecar, SidecarIdFactory } from "./RawSidecar.ts"

/** `seed` is the part's path, or names a fragment that has no part yet. */
export function createSidecarIdFactory(seed: string): SidecarIdFactory {
  let count = 0
  return () => `${seed}#raw-${++count}`
}

/**
 * Keeps an element whole. Most decks are only shown, so the element takes its new form when somebody asks
 * for it.
 */
export function sidecarOf(
  name: string,
  element: XmlNode,
  nextId: SidecarIdFactory,
  orderingSlot?: number
): RawSidecar {
  let node: RawXmlNode | undefined
  return {
    id: nextId(),
    get node() {
      return (node ??= rawNodeOf(name, element))
    },
    ...(orderingSlot === undefined ? {} : { orderingSlot })
  }
}

/**
 * The children that their reader has no record for. Every child takes a slot, known or not, so a writer can
 * put each back between the same neighbours.
 */
export function collectUnknownSidecars(
  parent: XmlNode | undefined,
  knownNames: Pick<ReadonlySet<string>, "has">,
  nextId: SidecarIdFactory
): readonly RawSidecar[] {
  return hasOtherChild(parent, knownNames) ? collectOthers(parent, knownNames, nextId) : NO_SIDECARS
}

const NO_SIDECARS: readonly RawSidecar[] = []

function collectOthers(
  parent: XmlNode | undefined,
  knownNames: Pick<ReadonlySet<string>, "has">,
  nextId: SidecarIdFactory
): readonly RawSidecar[] {
  const sidecars: RawSidecar[] = []
  let slot = 0
  forEachChild(parent, (name, child) => {
    if (!knownNames.has(localName(name))) sidecars.push(sidecarOf(name, child, nextId, slot))
    slot++
  })
  return sidecars
}

/** All in one list. A record without sidecars has none. */
export function listed(
  ...lists: readonly (readonly RawSidecar[])[]
): readonly RawSidecar[] | undefined {
  for (const { length } of lists) if (length > 0) return lists.flat()
  return undefined
}
